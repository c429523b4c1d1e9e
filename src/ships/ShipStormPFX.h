// The storm about the player's ship while it is outside the battle area.
#pragma once

#include "runtime/core/Component.h"

class ParticleSystem;

class ShipStormPFX : public Component {
    DESCRIBED(ShipStormPFX)
public:
    static constexpr float TIME_BEFORE_AUDIO = 4;  // seconds

    void Play();
    void Stop();

    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    Ref<ParticleSystem> _stormPFX;  // authored
    float _threshold = 5000;        // authored, square metres from the edge out to the ship

    bool _isPlaying = false;
    float _timerAudio = 0;
};
