/*
 * Moves this transform towards its target once per chosen update. SmoothAt runs from the three
 * update callbacks, and only the one that matches _updateType does the work; it passes each
 * position axis through SmoothLinear and each angle through SmoothAngular, then sets all at once.
 */
#include "engine/core/SmoothedTransform.h"

#include "engine/data/MathHelper.h"
#include "runtime/core/Time.h"

DESCRIBE(SmoothedTransform::SmoothingSpec, void, _type, _param)
DESCRIBE(SmoothedTransform, Component, _targetTransform, _updateType, _smoothingSpecPosX, _smoothingSpecPosY,
         _smoothingSpecPosZ, _smoothingSpecRotX, _smoothingSpecRotY, _smoothingSpecRotZ)

float SmoothedTransform::SmoothLinear(float valueCurrent, float valueTarget, ESmoothingType smoothType,
                                      float smoothParam, float dt) {
    switch (smoothType) {
        case ESmoothingType::NO_SMOOTH: return valueTarget;
        // From 10 towards 20 with 0.25 this gives 12.5; 0 stays put and 1 arrives at once. The
        // time step plays no part.
        case ESmoothingType::EXP: return valueCurrent - (valueCurrent - valueTarget) * smoothParam;
        case ESmoothingType::LAMBDA: return MathHelper::LambdaApproach(valueCurrent, valueTarget, smoothParam, dt);
        // IGNORE ends here.
        default: return valueCurrent;
    }
}

float SmoothedTransform::SmoothAngular(float valueCurrent, float valueTarget, ESmoothingType smoothType,
                                       float smoothParam, float dt) {
    // Smooths the signed difference towards 0 and adds the target back. From 350 to 10 the
    // difference is -20; EXP with 0.5 leaves -10, so the result is 0, by way of 360 and not of
    // 180. Results may be negative: IGNORE gives -10 here, the same direction as 350.
    return SmoothLinear(DeltaAngle(valueTarget, valueCurrent), 0, smoothType, smoothParam, dt) + valueTarget;
}

void SmoothedTransform::SmoothAt(EUpdateType time) {
    // MANUAL matches none of the callbacks, so such a component stays where it is.
    if (_updateType != time || !_targetTransform) return;
    const float dt = Time::Delta();
    const Vec3 position = transform().Position(), targetPosition = _targetTransform->Position();
    const Vec3 angles = transform().Euler(), targetAngles = _targetTransform->Euler();
    // Same order as the components of Vec3, so that one index picks value and rule.
    const SmoothingSpec *linear[] = {&_smoothingSpecPosX, &_smoothingSpecPosY, &_smoothingSpecPosZ},
                        *angular[] = {&_smoothingSpecRotX, &_smoothingSpecRotY, &_smoothingSpecRotZ};
    Vec3 newPosition, newAngles;
    for (int axis = 0; axis < 3; ++axis) {
        newPosition[axis] =
            SmoothLinear(position[axis], targetPosition[axis], linear[axis]->_type, linear[axis]->_param, dt);
        newAngles[axis] =
            SmoothAngular(angles[axis], targetAngles[axis], angular[axis]->_type, angular[axis]->_param, dt);
    }
    transform().SetPosition(newPosition);
    transform().SetEuler(newAngles);
}
