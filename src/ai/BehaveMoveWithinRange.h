// Keeps its distance to the target: neither too near nor too far.
#pragma once

#include "ai/BehaveMoveCore.h"

class BehaveMoveWithinRange : public BehaveMoveCore {
public:
    static constexpr int ID = eBehaviourCore::MOVE_WITHIN_RANGE;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;

private:
    static constexpr float RANGE_MIN_DEFAULT = 20, RANGE_MAX_DEFAULT = 40;
    static constexpr float TIME_BEFORE_PATH_REPLAN = 1.5f;  // seconds

    void Move(bool isAway);

    bool _isAway = false;
    float _timerState = 0;  // seconds since it last set off
};
