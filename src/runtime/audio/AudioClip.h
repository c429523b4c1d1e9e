// A sound in memory, from assets/sounds.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Resources.h"

// Packaged ones stay packed until they are played; see SoundReader.
class AudioClip : public Resource {
public:
    AudioClip(int channels, int rate, std::vector<int16_t> samples);
    // An Ogg Vorbis file; none when it is broken.
    static std::unique_ptr<AudioClip> FromFile(std::string bytes);

    float Length() const { return float(_moments) / float(_rate); }  // seconds
    int Channels() const { return _channels; }
    int Rate() const { return _rate; }  // moments a second, each with a sample for every channel
    bool IsPacked() const { return bool(_packed); }
    size_t MemoryBytes() const override { return _packed ? _packed->size() : _samples->size() * sizeof(int16_t); }

private:
    friend class SoundReader;
    AudioClip() = default;

    int _channels = 1, _rate = 1;
    size_t _moments = 0;
    // One of them. Readers go on when the clip is gone.
    std::shared_ptr<const std::vector<int16_t>> _samples;
    std::shared_ptr<const std::string> _packed;
};
