// What the sound card plays of a source. For the output only.
#pragma once

#include <AL/al.h>

#include <map>
#include <optional>

#include "runtime/audio/AudioListener.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/audio/SoundReader.h"

// The buffers of short clips, unpacked at the first use: as they are, and mixed to one channel.
class SoundBuffers {
public:
    ALuint Of(const AudioClip& clip, bool isMixed);
    void Clear();

private:
    struct Entry {
        Ref<const AudioClip> clip;
        ALuint whole = 0, mixed = 0;
    };
    std::map<const AudioClip*, Entry> _entries;
};

// One play of a source. Long clips are unpacked meanwhile.
class Voice {
public:
    Voice(const AudioSource& source, SoundBuffers& buffers);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    bool IsOf(const AudioSource& source) const { return _plays == source.Plays() && _clip == source.PlayingClip(); }
    void Update(const AudioSource& source, const AudioListener::Ear& ear);
    void Silence();  // within some milliseconds

private:
    void Begin(const AudioSource& source, SoundBuffers& buffers);
    void Refill(const AudioSource& source);
    bool FillNext(bool loops);

    ALuint _source = 0;
    const uint32_t _plays;
    const Ref<const AudioClip> _clip;
    std::optional<SoundReader> _stream;
    bool _hasBegun = false, _isAtEnd = false;
    std::vector<ALuint> _free, _all;  // the stream's buffers
};
