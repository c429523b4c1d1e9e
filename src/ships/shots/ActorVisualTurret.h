// How a turret looks and sounds.
#pragma once

#include "actors/ActorVisualProject.h"

class ParticleSystem;

class ActorVisualTurret : public ActorVisualProject {
    DESCRIBED(ActorVisualTurret)
public:
    void OnFired();

protected:
    void UpdateInCameraView() override;

private:
    Ref<ParticleSystem> _pfxFire;  // authored
};
