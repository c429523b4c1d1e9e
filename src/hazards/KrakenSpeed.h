// Stands beside a creature's clip player: how fast it moves, and when it darts.
#pragma once

#include "runtime/core/Component.h"

class SharkPath;

class KrakenSpeed : public Component {
    DESCRIBED(KrakenSpeed)
public:
    // By its clip.
    void SpeedUp();
    void SlowDown();

    void OnCreation() override;

private:
    float _animationSpeedScale = 1;  // authored
    Ref<SharkPath> parent;           // authored
};
