// How a turret looks and sounds. It wears its ship's colours, and shows the player how far it shoots at him.
#pragma once

#include "actors/ActorVisualProject.h"
#include "runtime/core/Maths.h"

class ActorLogicTurret;
class DashedRing;
class MeshRenderer;
class Outline;
class ParticleSystem;

class ActorVisualTurret : public ActorVisualProject {
    DESCRIBED(ActorVisualTurret)
public:
    void OnFired();
    bool _pThreatensPlayer() const;  // it reaches him, or soon will

    void InitialiseActorVisual() override;
    void EachFrame() override;

private:
    void Wear(Colour colours);
    // Authored.
    Ref<ParticleSystem> _pfxFire;
    Ref<Outline> _outline;
    Ref<MeshRenderer> _gun;
    Ref<DashedRing> _reach;

    Ref<ActorLogicTurret> _turret;
    float _warning = 0;  // 0 to 1
};
