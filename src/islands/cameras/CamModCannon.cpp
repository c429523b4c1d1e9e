/*
 * Works out where the camera stands and looks in three stages of a cannon shot. Each module looks
 * up its target in StartUse, and each Update then sets the desired pose from where that target is
 * now. The swoop measures its progress by the distance left, the aim gets its look-at point from
 * its caller, and the flight derives both points from the pirate's own direction. Without a target
 * they set no pose of their own.
 */
#include "islands/cameras/CamModCannon.h"

#include "engine/core/PlaneExtensions.h"
#include "islands/cameras/CamModIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(CamModSwoopDown, CamModBase, _maxWhooshDelta)
DESCRIBE(CamModCannonAim, CamModBase, _elevationFromTargetIslCannonAim)
DESCRIBE(CamModCannonFire, CamModBase, _distanceFromTargetCanon, _distanceLookAheadCanon, _elevationFromTargetIslCanon)

static constexpr float FAR = 12;        // metres to a point that only gives a direction
static constexpr float MOST_TURN = 80;  // degrees in one swoop

// ---- down to the cannon ----

void CamModSwoopDown::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    _lookStart = Quat::Look(_posLookAtDesired - _posCamDesired).Euler();
    _target = Target();
    if (!_target) return;
    _seenStart = _posLookAtDesired;
    _aheadStart = Extensions::Level(_seenStart - _posCamDesired).Normalised();
    _way = Distance(_posCamDesired, _target->Position());
    // The yaw difference is taken the short way round: from 10 to 350 degrees is a turn of 20, not
    // 340, so it turns on the way.
    _turnsOnTheWay = std::abs(DeltaAngle(_lookStart.y, _target->Euler().y)) < MOST_TURN;
}

void CamModSwoopDown::Update() {
    CamModBase::Update();
    if (!_target) return;
    const Vec3 goal = _target->Position();
    _posCamDesired = MoveTowards(ControllerCamera::_pPosCamera(), goal, _maxWhooshDelta * Time::Delta());
    // Progress comes from distance, not time: 5 m left of 20 gives 0.75. A start right at the goal
    // counts as arrived, which also avoids a division by zero.
    const float covered = _way > 0 ? Clamp01(1 - Distance(_posCamDesired, goal) / _way) : 1;
    if (!_turnsOnTheWay) {  // it comes down over the ship, and must not look back
        // Squared, so that the look-at point leaves slowly: half way it is 3 m past what was seen
        // at the start, at the end 12 m.
        _posLookAtDesired = _seenStart + _aheadStart * (covered * covered * FAR);
        return;
    }
    // It turns level, however the island lies.
    const float share = covered * covered * (3 - 2 * covered);
    const Vec3 end = _target->Euler();
    // The share eases in and out: a quarter of the way gives only 0.156 of the turn. Roll stays 0.
    const Quat look =
        Quat::FromEuler({LerpAngle(_lookStart.x, end.x, share), LerpAngle(_lookStart.y, end.y, share), 0});
    _posLookAtDesired = _posCamDesired + look.Forward() * FAR;
}

// ---- behind it ----

void CamModCannonAim::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    _targetTransform = Target();
    Update();
}
void CamModCannonAim::Update() {
    CamModBase::Update();
    if (_targetTransform) _posCamDesired = _targetTransform->Position() + Vec3::Up() * _elevationFromTargetIslCannonAim;
}
// Measured from the desired position, so a call before Update has followed a moving target aims
// from the old place.
void CamModCannonAim::SetLookAlong(Vec3 direction) { SetLookAtPos(_posCamDesired + direction * FAR); }

// ---- after him ----

void CamModCannonFire::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    const Ref<Transform> target = Target();
    _targetActor = target ? target->Object().Get<ActorLogicIslandHopper>() : nullptr;
    _arm.LetGo();
    Update();
}

void CamModCannonFire::Update() {
    CamModBase::Update();
    if (!_targetActor) return;
    // Flattened, so that his climb or dive doesn't change how far behind him the camera stands
    // over the ground.
    const Vec3 way = _targetActor->_pForward(), behind = -Vec3{way.x, 0, way.z}.Normalised();
    _posCamDesired = _targetActor->transform().Position() + behind * _distanceFromTargetCanon +
                     _targetActor->_pUp() * _elevationFromTargetIslCanon;
    _posLookAtDesired = _targetActor->_pPosition() + Vec3{way.x, std::min(way.y, 0.f), way.z} * _distanceLookAheadCanon;
}

Vec3 CamModCannonFire::KeepClear(Vec3 pos) {
    return _targetActor ? _arm.Hold(_targetActor->_pPosition() + Vec3::Up() * IslandCameras::HEAD_HEIGHT, pos) : pos;
}
