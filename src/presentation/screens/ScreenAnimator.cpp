#include "presentation/screens/ScreenAnimator.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ScreenAnimator, ScreenTweener, _isAutoTweenIn, _isAutoTweenOut, _isAutoTweenInBlocking,
         _isAutoTweenOutBlocking, ANIM_EVENT_EndTweenIn, ANIM_EVENT_EndTweenOut)
DESCRIBE(ScreenAnimatorStateBehaviour, StateHook, _animationType)

void ScreenAnimator::OnCreation() { _animator = Object().Get<StateMachine>(); }

void ScreenAnimator::Play() {
    if (_animator) _animator->SetBool("SHOW", _animState == EAnimState::SHOW);
    _begunAt = Time::Frame();
}

bool ScreenAnimator::IsPlaying() const {
    // The machine answers to the parameter in its next update, which may be that of the next frame.
    return _animator && (_animator->InTransition(0) || Time::Frame() <= _begunAt + 1);
}

void ScreenAnimatorStateBehaviour::OnStateLeft(StateMachine& machine) {
    auto* animator = machine.Object().Get<ScreenAnimator>();
    if (!animator) return Log::Error("[ScreenAnimatorStateBehaviour] Expected ScreenAnimator component", &machine);
    if (_animationType == EAnimationType::TWEEN_IN) animator->ANIM_EVENT_EndTweenIn();
    if (_animationType == EAnimationType::TWEEN_OUT) animator->ANIM_EVENT_EndTweenOut();
}
