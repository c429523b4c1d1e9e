#include "runtime/audio/Voice.h"

namespace {

constexpr float LongestWhole = 5;  // seconds: what is longer is streamed
constexpr int StreamBuffers = 32, PartsASecond = 8;
constexpr int FilledInAFrame = 3;  // the music must not cost a frame, and outlasts a loading scene

void Fill(ALuint buffer, const std::vector<int16_t>& samples, int channels, int rate) {
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof(int16_t)), rate);
}

}  // namespace

ALuint SoundBuffers::Of(const AudioClip& clip, bool isMixed) {
    Entry& entry = _entries[&clip];
    if (!(entry.clip == &clip)) {  // another one stood there before
        const ALuint old[] = {entry.whole, entry.mixed};
        for (const ALuint buffer : old)
            if (buffer) alDeleteBuffers(1, &buffer);
        entry = {&clip};
    }
    ALuint& buffer = isMixed && clip.Channels() == 2 ? entry.mixed : entry.whole;
    if (buffer) return buffer;
    alGenBuffers(1, &buffer);
    SoundReader reader(clip, isMixed);
    Fill(buffer, reader.Read(size_t(clip.Length() * float(clip.Rate()) + 0.5f)), reader.Channels(), clip.Rate());
    return buffer;
}

void SoundBuffers::Clear() {
    for (const auto& [clip, entry] : _entries)
        for (const ALuint buffer : {entry.whole, entry.mixed})
            if (buffer) alDeleteBuffers(1, &buffer);
    _entries.clear();
}

Voice::Voice() {
    alGenSources(1, &_source);
    alSourcei(_source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(_source, AL_ROLLOFF_FACTOR, 0);
    alSourcef(_source, AL_MAX_GAIN, 1000);
}
Voice::~Voice() {
    alSourceStop(_source);
    alDeleteSources(1, &_source);
    if (!_all.empty()) alDeleteBuffers(ALsizei(_all.size()), _all.data());
}

void Voice::Update(const AudioSource& source, const AudioListener::Ear& ear, SoundBuffers& buffers) {
    const AudioClip& clip = *source.PlayingClip();
    const bool isNew = _plays != source.Plays() || !(_clip == &clip);
    if (isNew) Begin(source, clip, buffers);
    const AudioSource::Heard heard = source.HeardFrom(ear.place, ear.facing);
    alSourcei(_source, AL_LOOPING, source._loop && !_stream);
    alSourcef(_source, AL_GAIN, heard.gain);
    alSourcef(_source, AL_PITCH, heard.pitch);
    alSource3f(_source, AL_POSITION, heard.direction.x, heard.direction.y, -heard.direction.z);
    if (_stream) Refill(source);
    else if (isNew) alSourcePlay(_source);
}

void Voice::Begin(const AudioSource& source, const AudioClip& clip, SoundBuffers& buffers) {
    _plays = source.Plays(), _clip = &clip;
    const bool isMixed = source._spatialBlend > 0;
    alSourceStop(_source);
    alSourcei(_source, AL_BUFFER, 0);
    _free = _all;
    _stream.reset();
    _isAtEnd = false;
    if (clip.Length() <= LongestWhole) {
        alSourcei(_source, AL_BUFFER, ALint(buffers.Of(clip, isMixed)));
        alSourcef(_source, AL_SEC_OFFSET, source.PlayPosition());
        return;
    }
    _stream.emplace(clip, isMixed);
    _stream->Seek(source.PlayPosition());
    if (!_all.empty()) return;
    _all.resize(StreamBuffers);
    alGenBuffers(StreamBuffers, _all.data());
    _free = _all;
}

void Voice::Refill(const AudioSource& source) {
    ALint played = 0, state = 0;
    alGetSourcei(_source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) alSourceUnqueueBuffers(_source, 1, &_free.emplace_back());
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    const bool hasRunDry = state != AL_PLAYING && _free.size() == _all.size();
    if (hasRunDry && !_isAtEnd) _stream->Seek(source.PlayPosition());
    for (int i = 0; i < FilledInAFrame && !_free.empty() && !_isAtEnd; ++i) _isAtEnd = !FillNext(source._loop);
    if (state != AL_PLAYING && !_isAtEnd) alSourcePlay(_source);
}

bool Voice::FillNext(bool loops) {
    const auto part = size_t(_clip->Rate() / PartsASecond);
    std::vector<int16_t> samples = _stream->Read(part);
    if (samples.empty() && loops) {
        _stream->Seek(0);
        samples = _stream->Read(part);
    }
    if (samples.empty()) return false;
    Fill(_free.back(), samples, _stream->Channels(), _clip->Rate());
    alSourceQueueBuffers(_source, 1, &_free.back());
    _free.pop_back();
    return true;
}
