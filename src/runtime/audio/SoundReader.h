// Unpacks a clip bit by bit.
#pragma once

#include <memory>
#include <vector>

#include "runtime/audio/AudioClip.h"

class SoundReader {
public:
    // isMixed: two channels become one.
    SoundReader(const AudioClip& clip, bool isMixed);
    ~SoundReader();

    int Channels() const { return _isMixed ? 1 : _channels; }
    void Seek(float seconds);
    // The next samples, 16 bits each, those of a moment side by side. Fewer moments than wanted come only at the end.
    std::vector<int16_t> Read(size_t moments);

private:
    struct Unpacker;
    void ReadPlain(std::vector<int16_t>& samples);

    const int _channels, _rate;
    const bool _isMixed;
    std::shared_ptr<const std::vector<int16_t>> _samples;
    size_t _at = 0;  // in the samples
    std::unique_ptr<Unpacker> _unpacker;
};
