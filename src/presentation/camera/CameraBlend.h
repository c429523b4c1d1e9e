// Leads a camera from one pose to another.
#pragma once

#include <optional>

#include "engine/core/Easing.h"
#include "runtime/core/Callback.h"
#include "runtime/core/Maths.h"

class Camera;

struct CameraState {
    CameraState() = default;
    CameraState(const Camera& camera);
    void CopyTo(Camera& camera) const;
    static CameraState Lerp(const CameraState& start, const CameraState& end, float t);

    Vec3 _position;
    Quat _rotation;
    float _nearClip = 0.3f, _farClip = 1000, _fieldOfView = 60;
};

class CameraBlend {
public:
    CameraBlend(Camera& camera, const CameraState& start, const CameraState& target, float duration,
                Easing::EaseType easeType, Callback<void()> onComplete);

    void Update(float dt);
    void Update(const Camera& target, float dt);  // towards a camera that moves, too

private:
    Ref<Camera> _blendCamera;
    float _duration;  // seconds
    Easing::EaseType _easeType;
    Callback<void()> _onComplete;
    CameraState _startState, _targetState;
    float _clock = 0;
};

namespace CameraUtils {

// Where the ray through a point of the view (0 to 1) meets the plane.
std::optional<Vec3> ViewToWorldPositionOnPlane(const Camera* camera, Vec2 viewPoint, const Plane& plane);

}  // namespace CameraUtils
