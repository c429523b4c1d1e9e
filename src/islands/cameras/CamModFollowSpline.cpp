/*
 * Moves the camera along a path beside a running actor. StartUse finds the actor, then _pPath
 * supplies the path and the first way point; from there each Update looks for the closest point on
 * the path and puts the camera on it. FinishUse drops the path, so the next use needs a new call
 * of _pPath.
 */
#include "islands/cameras/CamModFollowSpline.h"

#include <algorithm>

#include "actors/ActorLogicProject.h"
#include "presentation/camera/ControllerCamera.h"
#include "race/TrackPath.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(CamModFollowSpline, CamModBase, _speedMax, _acceleration, _distForMaxSpeed)

void CamModFollowSpline::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    const Ref<Transform> target = Target();
    _targetActor = target ? target->Object().Get<ActorLogicProject>() : nullptr;
    // Clears the way point, so a path given before StartUse has no effect: Update stops until
    // _pPath is called again.
    _wpCurrent = {};
}

void CamModFollowSpline::FinishUse() {
    CamModBase::FinishUse();
    _path = nullptr;
}

void CamModFollowSpline::_pPath(const Ref<TrackPath>& path) {
    _path = path;
    if (!_path || !_targetActor) return;
    // No place on the path is known yet, so the whole of it is searched.
    _wpCurrent =
        _path->WayPointBefore(_path->FindClosestPoint(_targetActor->_pPosition(), 0, TrackPath::WHOLE_PATH, 2));
    if (!_wpCurrent) return;
    _posCentreSpline = _wpCurrent->_pPosWorld();
    Frame();
}

void CamModFollowSpline::Update() {
    constexpr int SEGMENTS = 5, STEPS = 5;  // searched to both sides; in each
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse() || !_targetActor->_pIsAlive() || !_path || !_wpCurrent) return;
    // Searching only near the last way point keeps the camera from jumping to another stretch that
    // happens to pass close to him. The index stops at 0 at the beginning of the path.
    const float place =
        _path->FindClosestPoint(_targetActor->_pTargetPos(), std::max(_wpCurrent->_index - 1, 0), SEGMENTS, STEPS);
    _wpCurrent = _path->WayPointBefore(place);
    _posCentreSpline = _path->EvaluatePosition(place);
    Frame();
}

void CamModFollowSpline::Frame() {
    _posLookAtDesired = _targetActor->_pTargetPos() + _targetActor->_pForward();
    _posCamDesired = _posCentreSpline;
}
