// Calls up the ghost ship, with light and a whirl in the water; after a while it goes under again.
#pragma once

#include "hazards/BaseEnvironmentHazard.h"

class ActorLogicGhost;
class ParticleSystem;

// Between its visits the ghost ship is inactive.
class GhostHazardController : public BaseEnvironmentHazard {
    DESCRIBED(GhostHazardController)
public:
    void StartHazard(int indexSpawnPoint) override;

    void OnCreation() override;
    void EachFrame() override;

private:
    static constexpr float TIME_DIVE = 4;  // seconds until the water is calm again

    void ShowOrHideGhost();

    // Authored.
    float _lifeTime = 30;  // seconds at the surface
    Ref<ParticleSystem> _pfxOmen;
    Ref<SceneObject> _goShipActor;
    Ref<Transform> _transCentre;  // where it comes when no other place is chosen

    float _timerLife = 0;  // seconds until it goes under
    Ref<ActorLogicGhost> _actorGhost;
};
