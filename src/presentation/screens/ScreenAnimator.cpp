#include "presentation/screens/ScreenAnimator.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ScreenAnimator, ScreenTweener, _isAutoTweenIn, _isAutoTweenOut, _isAutoTweenInBlocking,
         _isAutoTweenOutBlocking, ANIM_EVENT_EndTweenIn, ANIM_EVENT_EndTweenOut)

void ScreenAnimator::OnCreation() {
    _animator = Object().Get<StateMachine>();
    if (_animator) _animator->UseRealTime();
}

void ScreenAnimator::Play() {
    if (_animator) _animator->SetBool("SHOW", _animState == EAnimState::SHOW);
    _begunAt = Time::Frame();
}

bool ScreenAnimator::IsPlaying() const {
    // The machine answers to the parameter in its next update, which may be that of the next frame.
    return _animator && (_animator->InTransition(0) || Time::Frame() <= _begunAt + 1);
}
