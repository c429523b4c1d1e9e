// A sound in memory, from assets/sounds.
#pragma once

#include <cstdint>
#include <vector>

#include "runtime/core/Resources.h"

class AudioClip : public Resource {
public:
    AudioClip(int channels, int rate, std::vector<int16_t> samples)
        : _channels(channels), _rate(rate), _samples(std::move(samples)) {}

    float Length() const { return float(_samples.size()) / float(_channels) / float(_rate); }  // seconds
    int Channels() const { return _channels; }
    int Rate() const { return _rate; }
    const std::vector<int16_t>& Samples() const { return _samples; }

private:
    int _channels, _rate;
    std::vector<int16_t> _samples;
};
