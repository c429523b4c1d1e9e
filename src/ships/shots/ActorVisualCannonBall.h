// A cannonball as one sees it: it flies in an arch, and ends in splinters or a splash.
#pragma once

#include "actors/ActorVisualProject.h"
#include "progression/GameDefines.h"

class ActorLogicCannonBall;
class Trail;

class ActorVisualCannonBall : public ActorVisualProject {
    DESCRIBED(ActorVisualCannonBall)
public:
    void InitialiseActorVisual() override;
    void OnDeath(bool quiet, int damageType, int killerId) override;
    void ReturnActor() override;

    void OnCreation() override;
    void EachFrame() override;

protected:
    void OnTeleport() override;
    void UpdateInCameraView() override;

private:
    void EmitTrail(bool emits);

    // Authored.
    Ref<SceneObject> _goVisuals, _goFireTrail;
    Ref<Trail> _trail;
    float _archHeight = 0;  // metres above the straight way, half way to where it falls
    ePooledTypeLocal _fxPoolHit = ePooledTypeLocal::NUM_TYPES, _fxPoolMiss = ePooledTypeLocal::NUM_TYPES;

    Ref<ActorLogicCannonBall> _actorLogicCannonBall;
};
