/*
 * Gives each tentacle in a list a random playback speed between two bounds, so that tentacles with
 * the same clip drift apart. Empty entries are skipped.
 */
#include "hazards/Env_TentacleTrapAnimDesync.h"

#include "runtime/animation/StateMachine.h"
#include "runtime/core/Random.h"

DESCRIBE(Env_TentacleTrapAnimDesync, Component, OctoTentacles, _tentacleIdle_MinSpeed, _tentacleIdle_MaxSpeed)

void Env_TentacleTrapAnimDesync::Desync(const std::vector<Ref<StateMachine>>& tentacles, float minSpeed,
                                        float maxSpeed) {
    for (const Ref<StateMachine>& tentacle : tentacles)
        if (tentacle) tentacle->SetSpeed(LooksRandom::Float(minSpeed, maxSpeed));
}
