#define AL_ALEXT_PROTOTYPES
#include "runtime/audio/AudioOutput.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <map>

#include "runtime/audio/Voice.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"

namespace {

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    SoundBuffers buffers;
    std::map<const AudioSource*, Voice> voices;
};
State& Get() {
    static State& state = *new State();
    return state;
}

void Update() {
    if (!Get().context) return;
    // The last frame before a pause and the first one behind it come here, those between do not.
    (Application::IsPaused() ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(Get().device);
    const auto& playing = AudioSource::Playing();
    std::erase_if(Get().voices, [&](const auto& voice) {
        return std::find(playing.begin(), playing.end(), voice.first) == playing.end();
    });
    const AudioListener::Ear ear = AudioListener::Now();
    for (const AudioSource* source : playing)
        if (source->PlayingClip()) Get().voices[source].Update(*source, ear, Get().buffers);
}
const int entered = (Game::InPhase(Phase::SOUND, &Update), 0);

}  // namespace

bool AudioOutput::Open() {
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
    if (Get().context) {
        Get().voices.clear();
        Get().buffers.Clear();
    }
    alcMakeContextCurrent(nullptr);
    if (Get().context) alcDestroyContext(std::exchange(Get().context, nullptr));
    if (Get().device) alcCloseDevice(std::exchange(Get().device, nullptr));
}
