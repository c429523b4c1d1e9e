// Keeps tentacles out of step.
#pragma once

#include <vector>

#include "runtime/core/Component.h"

class StateMachine;

class Env_TentacleTrapAnimDesync : public Component {
    DESCRIBED(Env_TentacleTrapAnimDesync)
public:
    // Each gets a speed of its own between the two.
    static void Desync(const std::vector<Ref<StateMachine>>& tentacles, float minSpeed, float maxSpeed);

    void OnCreation() override { Desync(OctoTentacles, _tentacleIdle_MinSpeed, _tentacleIdle_MaxSpeed); }

private:
    // Authored.
    std::vector<Ref<StateMachine>> OctoTentacles;
    float _tentacleIdle_MinSpeed = 0.5f, _tentacleIdle_MaxSpeed = 1;
};
