// Tells the chest in the sea that its tentacle is under water.
#pragma once

#include "runtime/animation/StateHook.h"

class AnimState_TentacleSubmerged : public StateHook {
    DESCRIBED(AnimState_TentacleSubmerged)
public:
    void OnStateEntered(StateMachine& machine) override;
    void OnStateLeft(StateMachine& machine) override;
};
