/*
 * Keeps a turret's place among the actors, its owner and its span of life. The aiming and firing
 * are done by its brain and behaviour, which reach the gun, the muzzle and the ship through this
 * class. A turret with a positive life time dies by itself when that has run out.
 */
#include "ships/shots/ActorLogicTurret.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/shots/ActorDataTurret.h"
#include "ships/shots/ActorVisualTurret.h"

DESCRIBE(ActorLogicTurret, ActorLogicProject, _transTurretRoot, _markerMuzzle)

Transform& ActorLogicTurret::_pMarkerMuzzle() const { return _markerMuzzle ? *_markerMuzzle : _pLookOriginTrans(); }
void ActorLogicTurret::_pActorBoatOwner(const Ref<ActorLogicBoat>& value) { _boatOwner = value; }

void ActorLogicTurret::OnCreation() {
    _actorDataTurret = Object().Get<ActorDataTurret>();
    _actorVisTurret = Object().Get<ActorVisualTurret>();
    ActorLogicProject::OnCreation();
}

// A ring of points that attackers head for.
void ActorLogicTurret::CreateAttackMarkers() {
    // The markers are children of the turret and outlast a reuse, so they are made once.
    if (!_markersAttack.empty()) return;
    for (int i = 0; i < 8; ++i) {
        Transform& marker = SceneObject::Create("MarkerAttack_0" + std::to_string(i), &Object()).transform();
        // Eight steps of 45 degrees close the circle: marker 2 is turned by 90 and stands 15 units
        // out along its own forward.
        const Quat turn = Quat::About(Vec3::Up(), float(i) * 45);
        marker.SetLocalRotation(turn);
        marker.SetLocalPosition(turn.Forward() * 15);
        _markersAttack.emplace_back(marker);
    }
}

void ActorLogicTurret::InitialiseActor() {
    ActorLogicProject::InitialiseActor();
    Object().Name = "TURRET_" + std::to_string(_pIdActor());
    _lifeTimer = 0;
}

void ActorLogicTurret::EachFrame() {
    ActorLogicProject::EachFrame();
    // Once the timer has reached the life time this returns early, so OnDeath is called here once
    // per life.
    if (_lifeTime <= 0 || _lifeTimer >= _lifeTime || !_pIsInUse()) return;
    _lifeTimer += Time::Delta() * _timeScale;
    if (_lifeTimer >= _lifeTime) OnDeath(false, 0, -1);
}
