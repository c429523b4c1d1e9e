// A ball from a ship's gun. Every machine flies its own; it hurts the ships that are at home there.
#pragma once

#include "actors/ActorLogicProject.h"
#include "ships/shots/Cannon.h"

class ActorDataCannonBall;
class ActorLogicBoat;

// From the pool: set it up, plot its way, activate it, and let it go.
class ActorLogicCannonBall : public ActorLogicProject {
    DESCRIBED(ActorLogicCannonBall)
public:
    ActorLogicBoat* _pOwner() const { return _actorProjectOwner.Get(); }
    void _pOwner(const Ref<ActorLogicBoat>& ship) { _actorProjectOwner = ship; }
    int _pIndexCannonFired() const { return _cannonIndexOnShip; }
    void _pIndexCannonFired(int index) { _cannonIndexOnShip = index; }
    eCannonBallType _pType() const { return _type; }
    void _pType(eCannonBallType type) { _type = type; }
    void _pDamage(float damage) { _damage = damage; }
    void _pSpeedMultiplier(float factor) { _speedMuliplier = factor; }
    // Level, wherever the muzzle points; the inertia bends its way.
    void PlotTrajectoryInDirection(const Transform& muzzle, Vec3 inertia);
    void _pGo(bool go);

    float _pDistTravelled() const { return _distTravelled; }  // metres
    bool _pHitTarget() const { return _hitTarget; }           // it ended in a ship, not in the sea

    using ActorLogicProject::_pAllegiance;
    int _pAllegiance() const override;  // that of its ship
    void InitialiseActor() override;

    void OnCreation() override;
    void EachFrame() override;
    void OnTriggerEntered(Collider& other) override;

private:
    void OnHit(ActorLogicBoat& ship);
    void OnMiss();
    void Strike(ActorLogicBoat& ship) const;

    Ref<ActorDataCannonBall> _actorDataCannonBall;
    Ref<ActorLogicBoat> _actorProjectOwner;
    int _cannonIndexOnShip = -1;
    eCannonBallType _type = eCannonBallType::NORMAL;
    float _damage = 0, _speedMuliplier = 1;

    bool _go = false, _hitTarget = false;
    float _distTravelled = 0, _timerGo = 0;  // metres and seconds since it left the gun
};
