#include "ships/shots/ActorLogicCannonBall.h"

#include "match/ControllerNetworkGame.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/ActorDataCannonBall.h"

DESCRIBE(ActorDataCannonBall, ActorDataProject, _damageType, _distMax, _timeMax, _blastRadius)
DESCRIBE(ActorLogicCannonBall, ActorLogicProject)

int ActorLogicCannonBall::_pAllegiance() const {
    return _actorProjectOwner ? _actorProjectOwner->_pAllegiance() : ActorLogicProject::_pAllegiance();
}

void ActorLogicCannonBall::OnCreation() {
    ActorLogicProject::OnCreation();
    _actorDataCannonBall = Object().Get<ActorDataCannonBall>();
}

void ActorLogicCannonBall::InitialiseActor() {
    ActorLogicProject::InitialiseActor();
    _hitTarget = false;
    _pGo(false);
    Object().Name = "CANNONBALL_" + ToText(_pIdActor());
}

void ActorLogicCannonBall::_pGo(bool go) {
    _go = go;
    _distTravelled = _timerGo = 0;
}

void ActorLogicCannonBall::PlotTrajectoryInDirection(const Transform& muzzle, Vec3 inertia) {
    if (!_actorProjectOwner) return;
    const Vec3 forward = muzzle.Forward();
    _pPosition(muzzle.Position());
    _pForward(Vec3{forward.x, 0, forward.z}.Normalised() + Vec3{inertia.x, 0, inertia.z});
}

void ActorLogicCannonBall::EachFrame() {
    ActorLogicProject::EachFrame();
    if (!_go || !_pIsInUse() || _pIsDead()) return;
    const float time = Time::Delta() * _timeScale;
    const float way = _actorDataCannonBall->_pSpeedMax() * _speedMuliplier * time;
    _pPosition(_pPosition() + _pForward() * way);
    _distTravelled += way;
    _timerGo += time;
    const auto isOver = [](float value, float most) { return most > 0 && value >= most; };
    if (isOver(_distTravelled, _actorDataCannonBall->_pLifeDist()) ||
        isOver(_timerGo, _actorDataCannonBall->_pLifeTime()))
        OnMiss();
}

// A ball that has hit or missed stays for a while, unseen.
void ActorLogicCannonBall::OnTriggerEntered(Collider& other) {
    if (!_actorProjectOwner || _pIsDead() || other.Object().Layer != GlobalDefines::LAYER_BOAT) return;
    ActorLogicBoat* const ship = other.Object().Get<ActorLogicBoat>();
    if (ship && ship != _actorProjectOwner.Get() && ship->_pAllegiance() != _pAllegiance()) OnHit(*ship);
}

void ActorLogicCannonBall::OnHit(ActorLogicBoat& ship) {
    _hitTarget = true;
    if (ControllerNetworkGame::_pGamePlayActive()) {
        Strike(ship);
        if (const float radius = _actorDataCannonBall->_pBlastRadius(); radius > 0)
            for (const ActorBoatInRange& near :
                 ActorDataBoat::GetAllBoatsWithinRange(_pPosition(), radius, false, {ship._pIdActor()}))
                if (near._actorLogicBoat) Strike(*near._actorLogicBoat);
    }
    OnDeath(false, 0, -1);
}
void ActorLogicCannonBall::OnMiss() { OnDeath(false, 0, -1); }

// Other machines' ships are hurt there; here one only sees it.
void ActorLogicCannonBall::Strike(ActorLogicBoat& ship) const {
    if (!ship._pIsInUse() || ship._pIsDead()) return;
    const int damager = _actorProjectOwner ? _actorProjectOwner->_pIdActor() : -1,
              type = _actorDataCannonBall->_pDamageType();
    if (ship._pIsLocalActor()) ship.TakeDamage(_damage, _pPosition(), -_pForward(), damager, false, type);
    else if (ship._pActorVisBoat())
        ship._pActorVisBoat()->TakeDamage(_damage, _pPosition(), -_pForward(), type, damager);
}
