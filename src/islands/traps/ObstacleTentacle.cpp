/*
 * The timer triggers the attack animation, whose clip calls back through AnimEventsTentacle at the
 * moment of the blow.
 */
#include "islands/traps/ObstacleTentacle.h"

#include "runtime/animation/StateMachine.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ObstacleTentacle, ObstacleTimedStrike, _timeBetweenAttack)
DESCRIBE(AnimEventsTentacle, Component, CallNextAttack)

void ObstacleTentacle::BeginStrike() {
    if (_pAnims()) _pAnims()->SetTrigger(ANIMTRIG_ATTACK);
}
void ObstacleTentacle::OnAnimTrigAttack() {
    // Where no local hopper is in reach, this machine plays no sound either.
    if (_pNumLocalHoppersInVolume() > 0) Strike("GAME_HOPPER_FIRE", {});
}

void AnimEventsTentacle::CallNextAttack() {
    if (auto* const tentacle = Object().GetAbove<ObstacleTentacle>()) tentacle->OnAnimTrigAttack();
}
