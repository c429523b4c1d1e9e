// How the ghost ship looks and sounds.
#pragma once

#include "actors/ActorVisualProject.h"
#include "ships/DivingModel.h"

class ActorDataGhost;
class ActorLogicGhost;
class Cannon;
class ParticleSystem;
class Trail;
// Enough to pass the type by value, as a scoped enum has a known size without its values.
enum class eCannonBallType;

class ActorVisualGhost : public ActorVisualProject {
    DESCRIBED(ActorVisualGhost)
public:
    ActorLogicGhost* _pActorLogicGhost() const { return _actorLogicGhost.Get(); }
    ActorDataGhost* _pActorDataGhost() const { return _actorDataGhost.Get(); }
    const std::vector<Ref<Cannon>>& _pCannons() const { return _cannons; }  // may have gaps
    void FireCannon(int index, eCannonBallType type, bool audio);

    void InitialiseActorVisual() override;

    void OnCreation() override;
    void EachFrame() override;

protected:
    void OnTeleport() override;

private:
    // Also stops the trail emitting, which OnTeleport leaves alone so that a surfaced ship goes on
    // drawing it.
    void ClearTrail();

    // Authored; all but the guns may be missing.
    std::vector<Ref<Cannon>> _cannons;
    Ref<Trail> _trail;
    Ref<ParticleSystem> _pfxDiveStartEnd;
    Ref<SceneObject> _goModel;

    // Both are fetched in InitialiseActorVisual, not in OnCreation, so FireCannon and EachFrame
    // depend on that having run.
    Ref<ActorDataGhost> _actorDataGhost;
    Ref<ActorLogicGhost> _actorLogicGhost;
    DivingModel _divingModel;
    // The diving flag as the last frame saw it; only a difference from it sets off the splash.
    bool _wasDiving = true;
};
