// Stays close to the target.
#pragma once

#include "ai/BehaveMoveCore.h"

class BehaveMoveToTarget : public BehaveMoveCore {
public:
    static constexpr int ID = eBehaviourCore::MOVE_TO_TARGET;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;

private:
    static constexpr float TIME_BEFORE_PATH_REPLAN = 1.5f;  // seconds
    // It sets off beyond this distance, and stands at two thirds of it.
    static constexpr float RANGE_DEFAULT = 20;
    static constexpr float DISPLACEMENT_TARGET_BEFORE_PATH_REPLAN = 15;

    float _timerState = 0;  // seconds since it last set off
    Vec3 _posAtPathPlanTarget;
};
