#define AL_ALEXT_PROTOTYPES
#include "runtime/audio/AudioOutput.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <map>

#include "runtime/audio/Voice.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

namespace {

constexpr double SecondsBetweenSearches = 5;
constexpr double SecondsToFallSilent = 0.1;

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    SoundBuffers buffers;
    std::map<const AudioSource*, std::unique_ptr<Voice>> voices;
    std::vector<std::pair<std::unique_ptr<Voice>, double>> ending;  // until that real time
    std::optional<double> nextSearch;                               // for a card in the place of a lost one
};
State& Get() {
    static State& state = *new State();
    return state;
}

// The sound goes along when the player takes other headphones. The library reads this from a file only.
void AllowOtherCards() {
    constexpr std::string_view settings = "[pulse]\nallow-moves = true\n";
    if (getenv("ALSOFT_CONF")) return;
    const int file = memfd_create("sound", MFD_CLOEXEC);
    if (write(file, settings.data(), settings.size()) > 0)
        setenv("ALSOFT_CONF", ("/proc/self/fd/" + std::to_string(file)).c_str(), 0);
}

bool IsConnected() {
    ALCint answer = ALC_TRUE;
    alcGetIntegerv(Get().device, ALC_CONNECTED, 1, &answer);
    return answer == ALC_TRUE;
}

// Whoever pulls out his headphones may have no others, and plug them in again later.
void ReplaceLostCard() {
    const bool isLost = Get().context && !IsConnected();
    const bool isSearchDue = Get().nextSearch && Time::RealNow() >= *Get().nextSearch;
    if (!isLost && !isSearchDue) return;
    AudioOutput::Close();
    if (!AudioOutput::Open()) Get().nextSearch = Time::RealNow() + SecondsBetweenSearches;
}

// What is cut off in the middle of a wave cracks. So it falls silent first.
void EndVoices() {
    const double now = Time::RealNow();
    std::erase_if(Get().ending, [&](const auto& voice) { return now >= voice.second; });
    const auto& playing = AudioSource::Playing();
    for (auto& [source, voice] : Get().voices) {
        if (std::ranges::find(playing, source) != playing.end() && voice->IsOf(*source)) continue;
        voice->Silence();
        Get().ending.emplace_back(std::move(voice), now + SecondsToFallSilent);
    }
    std::erase_if(Get().voices, [](const auto& entry) { return !entry.second; });
}

void Update() {
    ReplaceLostCard();
    if (!Get().context) return;
    // The last frame before a pause and the first one behind it come here, those between do not.
    (Application::IsPaused() ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(Get().device);
    EndVoices();
    const AudioListener::Ear ear = AudioListener::Now();
    for (const AudioSource* source : AudioSource::Playing()) {
        if (!source->PlayingClip()) continue;
        auto& voice = Get().voices[source];
        if (!voice) voice = std::make_unique<Voice>(*source, Get().buffers);
        voice->Update(*source, ear);
    }
}
const int entered = (Game::InPhase(Phase::SOUND, &Update), 0);

}  // namespace

bool AudioOutput::Open() {
    AllowOtherCards();
    Get().device = alcOpenDevice(nullptr);
    if (Get().device) Get().context = alcCreateContext(Get().device, nullptr);
    if (!Get().context) {
        Log::Warning("There is no sound card: the game is silent");
        Close();
        return false;
    }
    alcMakeContextCurrent(Get().context);
    return true;
}

void AudioOutput::Close() {
    Get().nextSearch.reset();
    if (Get().context) {
        Get().voices.clear();
        Get().ending.clear();
        Get().buffers.Clear();
    }
    alcMakeContextCurrent(nullptr);
    if (Get().context) alcDestroyContext(std::exchange(Get().context, nullptr));
    if (Get().device) alcCloseDevice(std::exchange(Get().device, nullptr));
}
