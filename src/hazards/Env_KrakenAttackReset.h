// Tells the kraken when one of its tentacles has struck. Stands beside the tentacle's state machine, whose clips call it.
#pragma once

#include "runtime/core/Component.h"

class Env_KrakenAttack;
class StateMachine;

class Env_KrakenAttackReset : public Component {
    DESCRIBED(Env_KrakenAttackReset)
public:
    void ResetTrigger();
    void CallNextAttack();

private:
    Ref<Env_KrakenAttack> tentaclesParent;  // authored
    Ref<StateMachine> thisAnimator;         // authored
};
