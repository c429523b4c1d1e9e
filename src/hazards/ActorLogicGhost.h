// The ghost ship: it sails and fires like any other, but nothing hurts it and nobody can aim at it.
#pragma once

#include "ships/ActorLogicVessel.h"

class ActorDataGhost;
class ActorVisualGhost;
class BrainGhost;

// Each machine has its own; they begin at the same place.
class ActorLogicGhost : public ActorLogicVessel {
    DESCRIBED(ActorLogicGhost)
public:
    ActorDataGhost* _pActorDataGhost() const { return _actorDataGhost.Get(); }
    ActorVisualGhost* _pActorVisGhost() const { return _actorVisGhost.Get(); }
    BrainGhost* _pBrainGhost() const { return _brainGhost.Get(); }

    bool _pIsLockedInPlace() const override;
    bool _pIsImmuneToDamage() const override { return true; }
    bool _pIsAllowedToFireCannons() const override { return !_pIsLockedInPlace(); }
    float _pTimeFireCool() const override;
    float _pTimeFireCharge() const override;

    void TakeDamage(float, Vec3, Vec3, int, bool, int) override {}
    void InitialiseActor() override;

    void OnCreation() override;
    void EachFrame() override;

protected:
    void CreateBrainForActorTypeClass() override;
    void Fire(const CannonFireRequest& due) override;

private:
    static constexpr float TIME_COLLISION_RESOLVE = 0.75f;  // seconds

    void UpdateMovement();
    void UpdateCollisions();
    void TouchIslands();

    Ref<ActorDataGhost> _actorDataGhost;
    Ref<ActorVisualGhost> _actorVisGhost;
    Ref<BrainGhost> _brainGhost;
};
