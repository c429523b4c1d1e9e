/*
 * Keeps a wished and an actual value for eye, look-at point, field of view and roll, and brings
 * the actual ones closer every frame. A derived class takes the wishes of a modifier, lets Travel
 * run once a frame and then writes the result to the rig with Place. BeginTravel belongs to a
 * change of modifier, because the two travel speeds carry over between frames.
 */
#include "presentation/camera/CameraModDriver.h"

#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"

DESCRIBE(CameraModDriver, Component, _offsetPerMVert, _speedFovChange, _speedRollChange, _speedPosChangeMax,
         _speedLookAtChangeMax, _distForFullSpeed, _accelerationPosSpeed, _accelerationLookAtSpeed)

void CameraModDriver::TakeWishesOf(const CamModBase& mod) {
    _fovDesired = mod._pFovDesired();
    _rollDesired = mod._pRollDesired();
    _posCamDesired = mod._pPosCamDesired();
    _posLookAtDesired = mod._pPosLookAtDesired();
    _dampsCamPos = mod._pUsesPositionDampingCamPos();
    _dampsLookAt = mod._pUsesPositionDampingLookAt();
}

void CameraModDriver::Travel(const CamModBase* mod) {
    // A modifier's own figure wins over the authored one; without a modifier the authored ones
    // count.
    const auto chosen = [&](std::optional<float> (CamModBase::*change)() const, float usual) {
        return mod ? (mod->*change)().value_or(usual) : usual;
    };
    const float fullSpeedDistance = chosen(&CamModBase::_pDistForMaxSpeedOverride, _distForFullSpeed);
    const auto approach = [&](bool damps, Vec3 from, Vec3 goal, float speedMax, float acceleration, float& speed) {
        // An undamped point jumps to its goal and leaves its speed as it was.
        return damps ? Approach(from, goal, fullSpeedDistance, speedMax, acceleration, speed) : goal;
    };
    _posLookAtActual =
        approach(_dampsLookAt, _posLookAtActual, _posLookAtDesired,
                 chosen(&CamModBase::_pSpeedLookAtMaxOverride, _speedLookAtChangeMax),
                 chosen(&CamModBase::_pAccelLookAtSpeedOverride, _accelerationLookAtSpeed), _speedLookAtPrevious);
    _posCamActual = approach(_dampsCamPos, _posCamActual, _posCamDesired,
                             chosen(&CamModBase::_pSpeedPosMaxOverride, _speedPosChangeMax),
                             chosen(&CamModBase::_pAccelPosSpeedOverride, _accelerationPosSpeed), _speedPosPrevious);
    _fovActual = MoveTowards(_fovActual, _fovDesired, _speedFovChange * Time::Delta());
    _rollActual = LerpAngle(_rollActual, _rollDesired, _speedRollChange * Time::Delta());
}

Vec3 CameraModDriver::Approach(Vec3 from, Vec3 goal, float fullSpeedDistance, float speedMax, float acceleration,
                               float& speed) {
    if (SamePoint(from, goal)) return goal;
    const float awaySqrd = (goal - from).LengthSqr(), fullSqrd = fullSpeedDistance * fullSpeedDistance;
    // The limit falls with the square of the distance: with 5 for full speed and a limit of 5, a
    // point 2.5 away may do 1.25. A full-speed distance of 0 never gets here, so nothing is
    // divided by 0.
    if (awaySqrd < fullSqrd) speedMax *= awaySqrd / fullSqrd;
    speed = std::min(speed + acceleration * Time::Delta(), speedMax);
    return MoveTowards(from, goal, speed * Time::Delta());
}

void CameraModDriver::Arrive() {
    _fovActual = _fovDesired;
    _rollActual = _rollDesired;
    _posCamActual = _posCamDesired;
    _posLookAtActual = _posLookAtDesired;
}

void CameraModDriver::Place(Transform& root, Camera& camera, Vec3 eye) const {
    root.SetPosition(eye);
    // Looking needs the new position, and the roll comes after it because it is set on the
    // finished direction.
    root.LookAt(_posLookAtActual);
    root.SetRoll(_rollActual);
    camera.SetFieldOfView(_fovActual);
}
