/*
 * A strike has two steps: BeginStrike only triggers the attack animation, and the clip's snap
 * event then finds the croc above and makes it strike.
 */
#include "islands/traps/ObstacleCroc.h"

#include "runtime/animation/StateMachine.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleCroc, ObstacleTimedStrike, _timeBetweenSnap, _pfxOnSnap)
DESCRIBE(AnimEventsCroc, Component, OnAnimEventSnap)

void ObstacleCroc::BeginStrike() {
    if (_pAnims()) _pAnims()->SetTrigger(ANIMTRIG_ATTACK);
}

void AnimEventsCroc::OnAnimEventSnap() {
    if (auto* const croc = Object().GetAbove<ObstacleCroc>()) croc->OnAnimTrigSnap();
}
