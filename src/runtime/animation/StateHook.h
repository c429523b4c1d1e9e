// What game code does when a state machine changes its state.
#pragma once

#include "runtime/core/Describe.h"
#include "runtime/core/Referable.h"

class StateMachine;

// Named at a state, with authored members; one object for each machine. Both come when the change begins, left first.
class StateHook : public Referable {
    DESCRIBED(StateHook)
public:
    virtual void OnStateEntered(StateMachine& /*machine*/) {}
    virtual void OnStateLeft(StateMachine& /*machine*/) {}
};
