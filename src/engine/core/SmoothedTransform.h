// Follows a transform, each axis by its own rule.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Transform.h"

class SmoothedTransform : public Component {
    DESCRIBED(SmoothedTransform)
public:
    enum class EUpdateType { EACH_FRAME = 0, EACH_PHYSICS_STEP = 1, AFTER_EACH_FRAME = 2, MANUAL = 3 };
    enum class ESmoothingType {
        IGNORE = 0,     // keeps its value
        NO_SMOOTH = 1,  // takes the target's
        EXP = 2,        // moves by the share `_param` in each step
        LAMBDA = 3,     // covers half the way in `_param` seconds
    };
    struct SmoothingSpec {
        DESCRIBED(SmoothingSpec)
        ESmoothingType _type = ESmoothingType::IGNORE;
        float _param = 0;
    };

    void SetTarget(Transform* newTarget) { _targetTransform = newTarget; }
    static float SmoothLinear(float valueCurrent, float valueTarget, ESmoothingType smoothType, float smoothParam,
                              float dt);
    // The short way round, in degrees.
    static float SmoothAngular(float valueCurrent, float valueTarget, ESmoothingType smoothType, float smoothParam,
                               float dt);

    void EachFrame() override { SmoothAt(EUpdateType::EACH_FRAME); }
    void EachPhysicsStep() override { SmoothAt(EUpdateType::EACH_PHYSICS_STEP); }
    void AfterEachFrame() override { SmoothAt(EUpdateType::AFTER_EACH_FRAME); }

private:
    void SmoothAt(EUpdateType time);

    Ref<Transform> _targetTransform;
    EUpdateType _updateType = EUpdateType::EACH_FRAME;
    SmoothingSpec _smoothingSpecPosX, _smoothingSpecPosY, _smoothingSpecPosZ;
    SmoothingSpec _smoothingSpecRotX, _smoothingSpecRotY, _smoothingSpecRotZ;
};
DESCRIBE_ENUM(SmoothedTransform::EUpdateType, EACH_FRAME, EACH_PHYSICS_STEP, AFTER_EACH_FRAME, MANUAL)
DESCRIBE_ENUM(SmoothedTransform::ESmoothingType, IGNORE, NO_SMOOTH, EXP, LAMBDA)
