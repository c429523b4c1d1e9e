/*
 * Moves a camera between two snapshots of pose, clip planes and field of view. The constructor
 * puts the camera on the start snapshot, then the owner calls Update with the time passed; each
 * call eases the clock into a share of the way and writes the mix to the camera.
 */
#include "presentation/camera/CameraBlend.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

CameraState::CameraState(const Camera& camera)
    : _position(camera.transform().Position()),
      _rotation(camera.transform().Rotation()),
      _nearClip(camera.NearClip()),
      _farClip(camera.FarClip()),
      _fieldOfView(camera.FieldOfView()) {}

void CameraState::CopyTo(Camera& camera) const {
    camera.transform().SetPose(_position, _rotation);
    camera.SetNearClip(_nearClip);
    camera.SetFarClip(_farClip);
    camera.SetFieldOfView(_fieldOfView);
}

CameraState CameraState::Lerp(const CameraState& start, const CameraState& end, float t) {
    CameraState state;
    state._position = ::Lerp(start._position, end._position, t);
    state._rotation = Slerp(start._rotation, end._rotation, t);
    state._nearClip = ::Lerp(start._nearClip, end._nearClip, t);
    state._farClip = ::Lerp(start._farClip, end._farClip, t);
    state._fieldOfView = ::Lerp(start._fieldOfView, end._fieldOfView, t);
    return state;
}

CameraBlend::CameraBlend(Camera& camera, const CameraState& start, const CameraState& target, float duration,
                         Easing::EaseType easeType, Callback<void()> onComplete)
    : _blendCamera(camera),
      _duration(duration),
      _easeType(easeType),
      _onComplete(std::move(onComplete)),
      _startState(start),
      _targetState(target) {
    start.CopyTo(camera);
}

void CameraBlend::Update(float dt) {
    // The clock stops at the duration, so a long last frame cannot carry the camera past its goal.
    // Without a duration the share is 1 from the first call.
    _clock = std::min(_clock + dt, _duration);
    const float progress = _duration > 0 ? Easing::Ease(_easeType, _clock, _duration, 0, 1) : 1;
    if (_blendCamera) CameraState::Lerp(_startState, _targetState, progress).CopyTo(*_blendCamera);
    // Comes last, so the camera already stands at the end pose when the callback runs.
    if (_clock >= _duration) _onComplete();
}

void CameraBlend::Update(const Camera& target, float dt) {
    // Only the goal is taken anew; start and clock stay, so the path bends towards the moving
    // camera instead of beginning again.
    _targetState = target;
    Update(dt);
}

std::optional<Vec3> CameraUtils::ViewToWorldPositionOnPlane(const Camera* camera, Vec2 viewPoint, const Plane& plane) {
    if (!camera) return {};
    const Ray ray = camera->ViewportRay(viewPoint);
    const float distance = ray.To(plane);
    // A ray that gives no finite distance, or a plane behind the viewer, has no meeting point.
    if (!std::isfinite(distance) || distance < 0) return {};
    return ray.At(distance);
}
