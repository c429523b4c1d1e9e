/*
 * Follows a target at a fixed offset with a smoothed position and the rotation it had before its
 * first frame. In the first second after activation it glides there from the pose it was found in;
 * after that a second blend can lead it over to the pose of an override.
 */
#include "presentation/camera/IslandCameraController.h"

#include "engine/core/Easing.h"
#include "engine/data/MathHelper.h"
#include "runtime/core/Time.h"

DESCRIBE(IslandCameraController, Component, __pTarget, _offsetFromTarget, _easeTime, _transformOverrideBlendDuration)

void IslandCameraController::_pTarget(const Ref<Transform>& target) {
    __pTarget = target;
    // Starts at the new target at once; smoothing only covers its later movement.
    if (target) _smoothedTargetPosition = TargetPosition();
}

void IslandCameraController::SetTransformOverride(const Ref<Transform>& transform, float transitionDuration) {
    _transformOverride = transform;
    // The duration is a divisor later, so 0 is stored as 1 and the blend below is set to its end
    // instead. With 2 seconds, a frame of 0.5 moves the blend by a quarter.
    _transformOverrideBlendDuration = transitionDuration != 0 ? transitionDuration : 1;
    _transformOverrideBlend = transitionDuration == 0 && transform ? 1 : 0;
}

void IslandCameraController::OnActivation() {
    _timeSinceEnabled = 0;
    _posOnEnable = transform().Position();
    _rotOnEnable = transform().Rotation();
}

void IslandCameraController::AfterEachFrame() {
    constexpr auto InOut = Easing::EaseType::EaseInOut;
    if (__pTarget)
        _smoothedTargetPosition = MathHelper::LambdaApproach(_smoothedTargetPosition, TargetPosition(), _easeTime);
    if (_transformOverride) {
        // The pose is copied, so the blend at the end has one to read even without an override.
        _prevTransformOverridePos = _transformOverride->Position();
        _prevTransformOverrideRot = _transformOverride->Rotation();
    }
    if (_timeSinceEnabled < 1) {
        _timeSinceEnabled += Time::Delta();
        const float progress = Easing::Ease(InOut, std::min(_timeSinceEnabled, 1.f), 1, 0, 1);
        transform().SetPose(Lerp(_posOnEnable, _smoothedTargetPosition, progress),
                            Slerp(_rotOnEnable, _initialRotation, progress));
        // The override's blend stands still until this second is over.
        return;
    }
    _transformOverrideBlend = MoveTowards(_transformOverrideBlend, _transformOverride ? 1.f : 0.f,
                                          Time::Delta() / _transformOverrideBlendDuration);
    const float blend = Easing::Ease(InOut, _transformOverrideBlend, 1, 0, 1);
    transform().SetPose(Lerp(_smoothedTargetPosition, _prevTransformOverridePos, blend),
                        Slerp(_initialRotation, _prevTransformOverrideRot, blend));
}
