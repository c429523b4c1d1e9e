// Moves a camera to where a modifier wants it.
#pragma once

#include "presentation/camera/CamModBase.h"
#include "runtime/core/Component.h"

class Camera;

// Damped points travel faster by and by, and slower near their goal.
class CameraModDriver : public Component {
    DESCRIBED(CameraModDriver)
protected:
    void TakeWishesOf(const CamModBase& mod);
    void BeginTravel() { _speedPosPrevious = _speedLookAtPrevious = 0; }
    // One frame of it, with the damping of the modifier, if there is one.
    void Travel(const CamModBase* mod);
    void Arrive();  // at once
    void Place(Transform& root, Camera& camera, Vec3 eye) const;

    float _offsetPerMVert = -3.5f;                            // authored, as all of these
    float _speedFovChange = 15, _speedRollChange = 180;       // degrees a second
    float _speedPosChangeMax = 5, _speedLookAtChangeMax = 5;  // metres a second
    float _distForFullSpeed = 5;                              // from the goal
    float _accelerationPosSpeed = 5, _accelerationLookAtSpeed = 5;

    Vec3 _posCamDesired, _posCamActual, _posLookAtDesired, _posLookAtActual;
    float _fovDesired = CamModBase::FOV_DEFAULT_PROJECT, _fovActual = CamModBase::FOV_DEFAULT_PROJECT;
    float _rollDesired = 0, _rollActual = 0;

private:
    static Vec3 Approach(Vec3 from, Vec3 goal, float fullSpeedDistance, float speedMax, float acceleration,
                         float& speed);

    bool _dampsLookAt = false, _dampsCamPos = false;
    float _speedPosPrevious = 0, _speedLookAtPrevious = 0;
};
