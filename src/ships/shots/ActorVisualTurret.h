// How a turret looks and sounds.
#pragma once

#include "actors/ActorVisualProject.h"

class ParticleSystem;

class ActorVisualTurret : public ActorVisualProject {
    DESCRIBED(ActorVisualTurret)
public:
    void OnFired();

private:
    Ref<ParticleSystem> _pfxFire;  // authored
};
