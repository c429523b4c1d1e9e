/*
 * On entering the state it has the chest above the animated object turn its meshes off, and on
 * leaving it turn them on; without such a chest nothing happens.
 */
#include "islands/traps/AnimState_TentacleSubmerged.h"

#include "islands/traps/Chest.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AnimState_TentacleSubmerged, StateHook)

void AnimState_TentacleSubmerged::OnStateEntered(StateMachine& machine) {
    if (auto* const chest = machine.Object().GetAbove<Chest>()) chest->_pAnimation_IsTentacleSubmerged(true);
}
void AnimState_TentacleSubmerged::OnStateLeft(StateMachine& machine) {
    if (auto* const chest = machine.Object().GetAbove<Chest>()) chest->_pAnimation_IsTentacleSubmerged(false);
}
