/*
 * When the machine leaves a state with this hook, the authored type decides which end event the
 * ScreenAnimator beside the machine gets, just as if a clip had sent it.
 */
#include "presentation/screens/ScreenAnimatorStateBehaviour.h"

#include "presentation/screens/ScreenAnimator.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ScreenAnimatorStateBehaviour, StateHook, _animationType)

void ScreenAnimatorStateBehaviour::OnStateLeft(StateMachine& machine) {
    auto* animator = machine.Object().Get<ScreenAnimator>();
    if (!animator) return Log::Error("[ScreenAnimatorStateBehaviour] Expected ScreenAnimator component", &machine);
    // NULL_ sends nothing, and ScreenAnimator ignores an end for a direction that is not under
    // way.
    if (_animationType == EAnimationType::TWEEN_IN) animator->ANIM_EVENT_EndTweenIn();
    if (_animationType == EAnimationType::TWEEN_OUT) animator->ANIM_EVENT_EndTweenOut();
}
