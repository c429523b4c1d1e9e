/*
 * Camera modifiers that present a target: one sways around it, one shows the ship first and then
 * swoops over to the target, and one watches it from beside the controller's target. Each start
 * takes over the camera's present places, and the updates ease the camera's position on from
 * there. The swoop begins with the ship, moves on by time and then by distance, and ends in the
 * sway it inherits.
 */
#include "presentation/camera/CamModReveal.h"

#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(CamModIslandRaise, CamModBase, _lookOffsetPanning, _offsetFromTargetPanning, _panSpeed,
         _positionEaseTimePanning, _maxAngle)
DESCRIBE(CamModLookSwoopPan, CamModIslandRaise, _stopDistanceFromTargetGameplay, _smoothingMultiplierGamePlay,
         _positionEaseTimeGameplay, _pauseTimer, _lookAtAccuraccy, _elevationAngleFromTargetGameplay,
         _distanceFromTargetGameplay, _shipSmoothingMultiplierGamePlay, _shipPositionEaseTimeGameplay)
DESCRIBE(CamModLookAtFromTarget, CamModBase, _lookOffsetPanning, _offsetFromTarget, _positionEaseTimePanning)

// ---- swaying ----

void CamModIslandRaise::BeginFromRig() {
    CamModBase::StartUse();
    BeginFromHere(false);
    _panAngle = 0;
    _direction = 1;
}

void CamModIslandRaise::StartUse() {
    BeginFromRig();
    // Zero seconds turn nothing, but the look-at point is right from the first frame.
    if (_target) Sway(0);
}

void CamModIslandRaise::Update() {
    CamModBase::Update();
    if (_target) Sway(Time::Delta());
}

void CamModIslandRaise::Sway(float seconds) {
    _posLookAtDesired = _target->PointToWorld(_lookOffsetPanning);
    _panAngle += seconds * _panSpeed * float(_direction);
    // The direction follows from the side, not from a flip. With a limit of 30, an angle of 30.2
    // turns it to -1; if the next frame is still at 30.1 it stays -1, where a flip would send it
    // outwards again.
    if (std::abs(_panAngle) > _maxAngle) _direction = _panAngle > 0 ? -1 : 1;
    // This offset turns about the world's vertical and ignores the target's rotation, unlike the
    // look offset above, which lies in the target's own space.
    const Vec3 goal = _target->Position() + Quat::About(Vec3::Up(), _panAngle) * _offsetFromTargetPanning;
    // Only x and z approach the goal; the camera keeps the height it started with.
    _posCamDesired =
        MathHelper::LambdaApproach(_posCamDesired, {goal.x, _posCamDesired.y, goal.z}, _positionEaseTimePanning);
}

// ---- the film ----

void CamModLookSwoopPan::StartUse() {
    BeginFromRig();
    // Starts through BeginFromRig and not the inherited StartUse, which would already look at the
    // target while the ship is to be shown.
    _currentState = eLookSwoopPanState::SHIP;
    _time = 0;
}

void CamModLookSwoopPan::Update() {
    CamModBase::Update();
    // The share of the remaining way covered in this frame: 0.02 seconds with a multiplier of 5
    // gives a tenth.
    const float smoothing = Time::Delta() * _smoothingMultiplierGamePlay;
    switch (_currentState) {
        case eLookSwoopPanState::SHIP: return ShowShip();
        case eLookSwoopPanState::LOOKING:
            if (!_target) return;
            _posLookAtDesired = Lerp(_posLookAtDesired, _target->Position(), smoothing);
            if (Distance(_posLookAtDesired, _target->Position()) < _lookAtAccuraccy)
                _currentState = eLookSwoopPanState::SWOOPING;
            return;
        case eLookSwoopPanState::SWOOPING:
            if (_target) Swoop();
            return;
        case eLookSwoopPanState::PANNING: {
            if (!_target) return;
            const Vec3 before = _posLookAtDesired;  // the eye may be there first
            Sway(Time::Delta());
            // Sway sets the look-at point without easing, so it is blended here from the one
            // before.
            _posLookAtDesired = Lerp(before, _posLookAtDesired, smoothing);
        }
    }
}

void CamModLookSwoopPan::ShowShip() {
    // Taken from the controller, so the easing goes on from where the camera really looks. The
    // camera's place is built on the same point.
    const Vec3 before = ControllerCamera::_pPosLookAt();
    if (const Ref<Transform> ship = Target())
        _posLookAtDesired = Lerp(before, ship->Position(), Time::Delta() * _shipSmoothingMultiplierGamePlay);
    // A direction of length one against the world's forward, tilted by the elevation angle; it
    // does not turn with the ship.
    const Vec3 offset = Quat::About(Vec3::Right(), _elevationAngleFromTargetGameplay) * -Vec3::Forward();
    _posCamDesired = MathHelper::LambdaApproach(
        ControllerCamera::_pPosCamera(), before + offset * _distanceFromTargetGameplay, _shipPositionEaseTimeGameplay);
    _time += Time::Delta();
    // The time runs even when there is no ship, so the film moves on regardless.
    if (_time <= _pauseTimer) return;
    _time = 0;
    _currentState = eLookSwoopPanState::SWOOPING;
}

void CamModLookSwoopPan::Swoop() {
    const Vec3 place = _target->Position();
    _posCamDesired =
        Lerp(_posCamDesired, {place.x, _posCamDesired.y, place.z}, Time::Delta() * _positionEaseTimeGameplay);
    _posLookAtDesired = Lerp(_posLookAtDesired, place, Time::Delta() * _smoothingMultiplierGamePlay);
    // The distance includes the height, which the swoop doesn't change. A camera 12 above the
    // target gets within a stop distance of 15 once it is less than 9 away horizontally; a stop
    // distance of 12 or less would never be reached.
    if (Distance(_posCamDesired, place) < _stopDistanceFromTargetGameplay) _currentState = eLookSwoopPanState::PANNING;
}

// ---- beside a pirate ----

void CamModLookAtFromTarget::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
    // Held from the start: if the controller changes its target during use, this one stays.
    _hopperTarget = Target();
}

void CamModLookAtFromTarget::Update() {
    CamModBase::Update();
    if (_target) _posLookAtDesired = _target->PointToWorld(_lookOffsetPanning);
    // The offset is added along the world's axes, so the camera doesn't swing round when the
    // hopper turns.
    if (_hopperTarget)
        _posCamDesired = MathHelper::LambdaApproach(_posCamDesired, _hopperTarget->Position() + _offsetFromTarget,
                                                    _positionEaseTimePanning);
}
