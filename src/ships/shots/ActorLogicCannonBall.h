// A ball of a broadside. Each machine has its own copies; a ship is hurt by the one on the machine that simulates it.
#pragma once

#include "ships/shots/ActorLogicProjectile.h"

class ActorDataCannonBall;
enum class eCannonBallType;

class ActorLogicCannonBall : public ActorLogicProjectile {
    DESCRIBED(ActorLogicCannonBall)
public:
    int _pIndexCannonFired() const { return _cannonIndexOnShip; }
    void _pIndexCannonFired(int value) { _cannonIndexOnShip = value; }
    void _pSpeedMultiplier(float value) { _speedMuliplier = value; }
    eCannonBallType _pType() const { return _type; }
    void _pType(eCannonBallType value);
    float _pSpeedMove() const override { return ActorLogicProjectile::_pSpeedMove() * _speedMuliplier; }

    // From the muzzle, flat; what the ship's own speed adds is in the inertia. It needs its owner first.
    void PlotTrajectoryInDirection(const Transform& trans, Vec3 inertia);

    void InitialiseActor() override;

    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;

protected:
    void MeetOnTheWay(Vec3 step) override;
    void Strike(ActorLogicBoat& ship, Vec3 normal, int damagerId) override;

private:
    int _cannonIndexOnShip = -1;
    float _speedMuliplier = 1;
    eCannonBallType _type{};
    Ref<ActorDataCannonBall> _actorDataCannonBall;
};
