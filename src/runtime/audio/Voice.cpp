/*
 * Plays one source through OpenAL, in a way that the clip's length decides once, in Begin. A clip
 * of up to five seconds uses a whole buffer that SoundBuffers shares between voices; a longer one
 * is read in parts into buffers the voice owns. Each Update sets gain, pitch and direction, then
 * starts the short clip or has Refill top up the queue. OpenAL refuses to delete a buffer that a
 * source still holds, so voices of short clips must be gone before Clear.
 */
#include "runtime/audio/Voice.h"

namespace {

constexpr float LongestWhole = 5;  // seconds: what is longer is streamed
// A buffer holds an eighth of a second: all 32 make 4 s, the least of 12 makes 1.5 s, and 3 a
// frame add 0.375 s.
constexpr int StreamBuffers = 32, PartsASecond = 8;
// The music must not cost a frame, and outlasts a loading scene, also when it has only just begun.
constexpr size_t FilledInAFrame = 3, FilledAtLeast = 12;

// OpenAL copies the samples, so a temporary vector will do. The size is in bytes.
void Fill(ALuint buffer, const std::vector<int16_t>& samples, int channels, int rate) {
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof(int16_t)), rate);
}

}  // namespace

ALuint SoundBuffers::Of(const AudioClip& clip, bool isMixed) {
    Entry& entry = _entries[&clip];
    // A new entry passes here too: its Ref is empty and both buffers are 0, so nothing is deleted.
    if (!(entry.clip == &clip)) {  // another one stood there before
        const ALuint old[] = {entry.whole, entry.mixed};
        for (const ALuint buffer : old)
            if (buffer) alDeleteBuffers(1, &buffer);
        entry = {&clip};
    }
    // A clip that has one channel anyway shares the whole buffer, and isn't unpacked twice.
    ALuint& buffer = isMixed && clip.Channels() == 2 ? entry.mixed : entry.whole;
    if (buffer) return buffer;
    alGenBuffers(1, &buffer);
    SoundReader reader(clip, isMixed);
    // Rounded, since a float product such as 13229.999 would otherwise lose the last sample.
    Fill(buffer, reader.Read(size_t(clip.Length() * float(clip.Rate()) + 0.5f)), reader.Channels(), clip.Rate());
    return buffer;
}

void SoundBuffers::Clear() {
    for (const auto& [clip, entry] : _entries)
        for (const ALuint buffer : {entry.whole, entry.mixed})
            if (buffer) alDeleteBuffers(1, &buffer);
    _entries.clear();
}

Voice::Voice(const AudioSource& source, SoundBuffers& buffers) : _plays(source.Plays()), _clip(source.PlayingClip()) {
    alGenSources(1, &_source);
    // Relative to the listener and without rolloff, so that distance counts only through the gain
    // set in Update.
    alSourcei(_source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(_source, AL_ROLLOFF_FACTOR, 0);
    alSourcef(_source, AL_MAX_GAIN, 1000);
    Begin(source, buffers);
}
// The source goes first, as it may still hold queued buffers. Those of SoundBuffers are not
// deleted here.
Voice::~Voice() {
    alSourceStop(_source);
    alDeleteSources(1, &_source);
    if (!_all.empty()) alDeleteBuffers(ALsizei(_all.size()), _all.data());
}

void Voice::Begin(const AudioSource& source, SoundBuffers& buffers) {
    // OpenAL gives a direction only to sounds of one channel.
    const bool isMixed = source._spatialBlend > 0;
    if (_clip->Length() <= LongestWhole) {
        alSourcei(_source, AL_BUFFER, ALint(buffers.Of(*_clip, isMixed)));
        alSourcef(_source, AL_SEC_OFFSET, source.PlayPosition());
        // A loop begins in the middle of a wave. Whatever doesn't play from its first sample is faded in.
        if (source._loop && source.PlayPosition() == 0) alSourcei(_source, AL_SAMPLE_OFFSET, 1);
        return;
    }
    _stream.emplace(*_clip, isMixed);
    _stream->Seek(source.PlayPosition());
    _all.resize(StreamBuffers);
    alGenBuffers(StreamBuffers, _all.data());
    _free = _all;
}

void Voice::Update(const AudioSource& source, const AudioListener::Ear& ear) {
    const AudioSource::Heard heard = source.HeardFrom(ear.place, ear.facing);
    // Looping would repeat the queued buffers instead of the clip, so for streams FillNext does
    // it.
    alSourcei(_source, AL_LOOPING, source._loop && !_stream);
    alSourcef(_source, AL_GAIN, heard.gain);
    alSourcef(_source, AL_PITCH, heard.pitch);
    // OpenAL's listener looks along negative z by default: (0, 0, 1) becomes (0, 0, -1), straight
    // ahead.
    alSource3f(_source, AL_POSITION, heard.direction.x, heard.direction.y, -heard.direction.z);
    // Played once only: another alSourcePlay would start the clip over.
    if (_stream) Refill(source);
    else if (!std::exchange(_hasBegun, true)) alSourcePlay(_source);
}
void Voice::Silence() { alSourcef(_source, AL_GAIN, 0); }

void Voice::Refill(const AudioSource& source) {
    ALint played = 0, state = 0;
    alGetSourcei(_source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) alSourceUnqueueBuffers(_source, 1, &_free.emplace_back());
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    // True at the first call as well as after a stall. Seeking anew lets the sound catch up with
    // the source instead of lagging behind it.
    const bool hasRunDry = state != AL_PLAYING && _free.size() == _all.size();
    if (hasRunDry && !_isAtEnd) _stream->Seek(source.PlayPosition());
    const size_t filled = _all.size() - _free.size();
    // From 0 filled to 12, from 12 to 15, from 31 to 32. The upper bound also ensures that
    // FillNext finds a free buffer.
    const size_t wanted = std::min(std::max(filled + FilledInAFrame, FilledAtLeast), _all.size());
    while (_all.size() - _free.size() < wanted && !_isAtEnd) _isAtEnd = !FillNext(source._loop);
    if (state != AL_PLAYING && !_isAtEnd) alSourcePlay(_source);
}

bool Voice::FillNext(bool loops) {
    const auto part = size_t(_clip->Rate() / PartsASecond);
    std::vector<int16_t> samples = _stream->Read(part);
    // A short last part still gets queued; only an empty one is the end. A loop rewinds once, so a
    // clip without samples ends too.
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
