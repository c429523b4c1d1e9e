// How a turret looks and sounds. It wears its ship's colours.
#pragma once

#include "actors/ActorVisualProject.h"
#include "runtime/core/Maths.h"

class ActorLogicTurret;
class MeshRenderer;
class Outline;
class ParticleSystem;

class ActorVisualTurret : public ActorVisualProject {
    DESCRIBED(ActorVisualTurret)
public:
    void OnFired();

    void InitialiseActorVisual() override;
    void EachFrame() override;

private:
    void WearColoursOfShip();
    void Wear(Colour colours);

    // Authored.
    Ref<ParticleSystem> _pfxFire;
    Ref<Outline> _outline;
    Ref<MeshRenderer> _gun;

    Ref<ActorLogicTurret> _turret;
};
