// A camera of its own that follows one thing, or takes the place of another.
#pragma once

#include "engine/core/ControllerBase.h"

class IslandCameraController : public ControllerBase<IslandCameraController> {
    DESCRIBED(IslandCameraController)
public:
    const Ref<Transform>& _pTarget() const { return __pTarget; }
    void _pTarget(const Ref<Transform>& target);
    const Ref<Transform>& _pTransformOveride() const { return _transformOverride; }
    // None: back to the target.
    void SetTransformOverride(const Ref<Transform>& transform, float transitionDuration);

    void BeforeFirstFrame() override { _initialRotation = transform().Rotation(); }
    void OnActivation() override;
    void AfterEachFrame() override;

protected:
    bool TakesPlaceOf(IslandCameraController&) override { return true; }  // the newest counts

private:
    Vec3 TargetPosition() const { return __pTarget->Position() + _offsetFromTarget; }

    Ref<Transform> __pTarget;  // authored, as all of these
    Vec3 _offsetFromTarget;
    float _easeTime = 0;  // seconds
    float _transformOverrideBlendDuration = 1;

    Ref<Transform> _transformOverride;
    float _transformOverrideBlend = 0;  // 0..1
    Vec3 _prevTransformOverridePos;
    Quat _prevTransformOverrideRot;
    Vec3 _smoothedTargetPosition;
    Quat _initialRotation;
    Vec3 _posOnEnable;
    Quat _rotOnEnable;
    float _timeSinceEnabled = 0;  // seconds
};
