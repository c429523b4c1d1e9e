#include "match/cameras/CamModMatch.h"

#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "match/cameras/TowardsOthers.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(CamModWaitingToStart, CamModBase)
DESCRIBE(CamModShipFollow, CamModBase, _elevationAngleFromTargetGameplay, _distanceFromTargetGameplay,
         _smoothingMultiplierGamePlay, _positionEaseTimeGameplay, _leanRange, _leanMost, _leanSouth, _southCounts,
         _leanEaseTime, _distanceFromWreck)
DESCRIBE(CamModPan, CamModBase, _lookOffsetPanning, _offsetFromTargetPanning, _panSpeed, _positionEaseTimePanning)

namespace {

ActorLogicProject* ActorOn(const Ref<Transform>& target) {
    return target ? target->Object().Get<ActorLogicProject>() : nullptr;
}

}  // namespace

// ---- waiting ----

void CamModWaitingToStart::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
}

void CamModWaitingToStart::Update() {
    CamModBase::Update();
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ship->_pIsInUse() || ship->_pIsDead() || !ControllerCamera::_pExists()) return;
    ControllerCamera::FadeOut(false, true);
    ControllerCamera::_pInstance()->_pTarget(ship->transform());
    ControllerCamera::SwitchToMod(SeaMatch::_pGamePlayActive() ? eCameraMods::SHIP_FOLLOW : eCameraMods::PAN, true);
}

// ---- following ----

Vec3 CamModShipFollow::Offset() const {
    return Quat::About(Vec3::Right(), _elevationAngleFromTargetGameplay) * -Vec3::Forward() * _distance;
}

// Farther to the south: there the view is narrow, and full of buttons.
Vec3 CamModShipFollow::Lean() const {
    Vec3 lean = MoveTowards(Vec3(), TowardsOthers(*_targetActor, _leanRange, _southCounts), _leanMost);
    if (lean.z < 0) lean.z *= _leanSouth;
    return lean;
}

void CamModShipFollow::StartUse() {
    CamModBase::StartUse();
    _lean = {};
    _distance = _distanceFromTargetGameplay;
    BeginFromHere(true);
    if (Target()) _targetActor = ActorOn(Target());
    if (!_targetActor) return;
    _posLookAtDesired = _targetActor->_pPosition();
    _posCamDesired = _posLookAtDesired + Offset();
}

void CamModShipFollow::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse()) return;  // in its pool it lies elsewhere
    const Vec3 before = ControllerCamera::_pPosLookAt();
    const bool isSunk = _targetActor->_pIsDead();
    _lean = MathHelper::LambdaApproach(_lean, isSunk ? Vec3() : Lean(), _leanEaseTime);
    _distance =
        MathHelper::LambdaApproach(_distance, isSunk ? _distanceFromWreck : _distanceFromTargetGameplay, _leanEaseTime);
    _posLookAtDesired = Lerp(before, _targetActor->_pPosition() + _lean, Time::Delta() * _smoothingMultiplierGamePlay);
    _posCamDesired =
        MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), before + Offset(), _positionEaseTimeGameplay);
}

// ---- going round ----

void CamModPan::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    _panOverride = nullptr;
    _targetActor = ActorOn(Target());
    if (!_targetActor) return;
    LookAt(*_targetActor);
    _posCamDesired = Goal(*_targetActor);
}

void CamModPan::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse() || _targetActor->_pIsDead()) return;
    const ActorLogicProject& focus = _panOverride ? *_panOverride : *_targetActor;
    LookAt(focus);
    _posCamDesired = MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), Goal(focus), _positionEaseTimePanning);
}

// The offset turns with the pan, not with the ship.
void CamModPan::LookAt(const ActorLogicProject& actor) {
    _panAngle += Time::Delta() * _panSpeed;
    const float turn = _panAngle - actor._pRotation().Euler().y;
    _posLookAtDesired = actor._pCameraTargetTrans().PointToWorld(Quat::About(Vec3::Up(), turn) * _lookOffsetPanning);
}

Vec3 CamModPan::Goal(const ActorLogicProject& actor) const {
    return actor._pCameraTargetPos() + Quat::About(Vec3::Up(), _panAngle) * _offsetFromTargetPanning;
}
