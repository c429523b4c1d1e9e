// Tells a screen's state machine that a direction has ended.
#pragma once

#include "runtime/animation/StateMachine.h"
#include "runtime/core/Enum.h"

// On a state of the machine: when it is left, that direction has ended.
class ScreenAnimatorStateBehaviour : public StateHook {
    DESCRIBED(ScreenAnimatorStateBehaviour)
public:
    enum class EAnimationType { NULL_ = 0, TWEEN_IN = 1, TWEEN_OUT = 2 };

    void OnStateLeft(StateMachine& machine) override;

private:
    EAnimationType _animationType = EAnimationType::NULL_;
};
DESCRIBE_ENUM(ScreenAnimatorStateBehaviour::EAnimationType, NULL_, TWEEN_IN, TWEEN_OUT)
