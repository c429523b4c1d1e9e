// Turns a turret's gun towards the target and fires balls that follow it; without one the gun sweeps round.
#pragma once

#include "ai/BehaveProject.h"

class ActorLogicTurret;

class BehaveTurretAttack : public BehaveProject {
public:
    static constexpr int ID = eBehaviourProject::TURRET_ATTACK;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;
    void OnUpdate() override;

private:
    // Whether it points there.
    bool AimAt(Vec3 direction);
    void FireCannon();

    float _timerFire = 0;  // seconds until it may fire
    Ref<ActorLogicTurret> _actorTurretOwner;
};
