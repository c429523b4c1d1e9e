#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <cstring>
#include <map>

#include "runtime/audio/AudioSource.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"

namespace {

// What the library keeps of a source that plays.
struct Voice {
    ALuint source = 0;
    uint32_t plays = 0;
    const AudioClip* clip = nullptr;
};
struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::map<const AudioClip*, std::pair<ALuint, ALuint>> buffers;  // as it is, and mixed to one channel
    std::map<const AudioSource*, Voice> voices;
};
State& Get() {
    static State& state = *new State();
    return state;
}

ALuint BufferOf(const AudioClip& clip, bool isPlaced) {
    auto& [whole, mixed] = Get().buffers[&clip];
    ALuint& buffer = isPlaced && clip.Channels() == 2 ? mixed : whole;
    if (buffer) return buffer;
    alGenBuffers(1, &buffer);
    const auto fill = [&](ALenum format, const std::vector<int16_t>& samples) {
        alBufferData(buffer, format, samples.data(), ALsizei(samples.size() * sizeof(int16_t)), clip.Rate());
    };
    const std::vector<int16_t>& samples = clip.Samples();
    if (&buffer == &whole) fill(clip.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples);
    else {
        std::vector<int16_t> both(samples.size() / 2);
        for (size_t i = 0; i < both.size(); ++i) both[i] = int16_t((samples[2 * i] + samples[2 * i + 1]) / 2);
        fill(AL_FORMAT_MONO16, both);
    }
    return buffer;
}

void Silence(const Voice& voice) {
    alSourceStop(voice.source);
    alDeleteSources(1, &voice.source);
}

void Update() {
    if (!Get().context) return;
    // The last frame before a pause and the first one behind it come here, those between do not.
    (Application::IsPaused() ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(Get().device);
    const auto& playing = AudioSource::Playing();
    std::erase_if(Get().voices, [&](auto& entry) {
        const bool isOver = std::find(playing.begin(), playing.end(), entry.first) == playing.end();
        if (isOver) Silence(entry.second);
        return isOver;
    });
    const AudioListener::Ear ear = AudioListener::Now();
    for (const AudioSource* source : playing) {
        const AudioClip* clip = source->PlayingClip();
        if (!clip) continue;
        Voice& voice = Get().voices[source];
        const bool isNew = voice.plays != source->Plays() || voice.clip != clip;
        if (isNew) {
            if (!voice.source) alGenSources(1, &voice.source);
            voice.plays = source->Plays(), voice.clip = clip;
            alSourceStop(voice.source);
            alSourcei(voice.source, AL_BUFFER, ALint(BufferOf(*clip, source->_spatialBlend > 0)));
            alSourcef(voice.source, AL_SEC_OFFSET, source->PlayPosition());
            alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
            alSourcef(voice.source, AL_ROLLOFF_FACTOR, 0);
            alSourcef(voice.source, AL_MAX_GAIN, 1000);
        }
        const AudioSource::Heard heard = source->HeardFrom(ear.place, ear.facing);
        alSourcei(voice.source, AL_LOOPING, source->_loop);
        alSourcef(voice.source, AL_GAIN, heard.gain);
        alSourcef(voice.source, AL_PITCH, heard.pitch);
        alSource3f(voice.source, AL_POSITION, heard.direction.x, heard.direction.y, -heard.direction.z);
        if (isNew) alSourcePlay(voice.source);
    }
}

uint32_t Number(const std::string& bytes, size_t at, size_t size) {
    uint32_t value = 0;
    for (size_t i = 0; i < size && at + i < bytes.size(); ++i) value |= uint32_t(uint8_t(bytes[at + i])) << 8 * i;
    return value;
}

// Wave files of 16 bits; none, after an error, for anything else.
std::unique_ptr<AudioClip> ReadWave(const std::filesystem::path& file) {
    const std::string bytes = Resources::ReadBytes(file).value_or("");
    int channels = 0, rate = 0, bits = 0;
    for (size_t at = 12; bytes.starts_with("RIFF") && at + 8 <= bytes.size();) {
        const std::string name = bytes.substr(at, 4);
        const size_t length = std::min<size_t>(Number(bytes, at + 4, 4), bytes.size() - at - 8);
        if (name == "fmt ") {
            channels = int(Number(bytes, at + 10, 2));
            rate = int(Number(bytes, at + 12, 4));
            bits = int(Number(bytes, at + 22, 2));
        } else if (name == "data" && (channels == 1 || channels == 2) && rate > 0 && bits == 16) {
            std::vector<int16_t> samples(length / 2);
            std::memcpy(samples.data(), bytes.data() + at + 8, 2 * samples.size());  // as every machine keeps them
            return std::make_unique<AudioClip>(channels, rate, std::move(samples));
        }
        at += 8 + length + (length & 1);
    }
    Log::Error(file.string() + " is no sound that can be played");
    return nullptr;
}
const int entered =
    (Resources::AddKind<AudioClip>(
         "sounds", ".wav", [](const std::filesystem::path& file, const std::string&) { return ReadWave(file); }),
     Game::InPhase(Phase::SOUND, &Update), 0);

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
    for (auto& [source, voice] : Get().voices) Silence(voice);
    Get().voices.clear();
    alcMakeContextCurrent(nullptr);
    if (Get().context) alcDestroyContext(std::exchange(Get().context, nullptr));
    if (Get().device) alcCloseDevice(std::exchange(Get().device, nullptr));
    Get().buffers.clear();
}
