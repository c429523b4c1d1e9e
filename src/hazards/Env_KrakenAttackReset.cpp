/*
 * Passes on a tentacle's clip events: ResetTrigger makes the tentacle free to be chosen again,
 * CallNextAttack asks the kraken for another strike.
 */
#include "hazards/Env_KrakenAttackReset.h"

#include "hazards/Env_KrakenAttack.h"
#include "runtime/animation/StateMachine.h"

DESCRIBE(Env_KrakenAttackReset, Component, tentaclesParent, thisAnimator, ResetTrigger, CallNextAttack)

void Env_KrakenAttackReset::ResetTrigger() {
    if (thisAnimator) thisAnimator->SetBool(Env_KrakenAttack::DO_ATTACK, false);
}
void Env_KrakenAttackReset::CallNextAttack() {
    if (tentaclesParent) tentaclesParent->RandomAttack();
}
