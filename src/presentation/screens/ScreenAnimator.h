// Moves a screen with a state machine, whose bool parameter "SHOW" tells the direction.
#pragma once

#include "presentation/screens/ScreenTweener.h"
#include "runtime/animation/StateMachine.h"

// Beside the machine. A direction lasts as long as the machine blends from state to state, or until an event or a state
// ends it.
class ScreenAnimator : public ScreenTweener {
    DESCRIBED(ScreenAnimator)
public:
    bool _pIsAutoTweenIn() const override { return _isAutoTweenIn; }
    bool _pIsAutoTweenOut() const override { return _isAutoTweenOut; }
    bool _pIsAutoTweenInBlocking() const override { return _isAutoTweenInBlocking; }
    bool _pIsAutoTweenOutBlocking() const override { return _isAutoTweenOutBlocking; }
    // For events of the clips.
    void ANIM_EVENT_EndTweenIn() { End(EAnimState::SHOW); }
    void ANIM_EVENT_EndTweenOut() { End(EAnimState::EXIT); }

    void OnCreation() override;

protected:
    bool IsPlaying() const override;
    void Play() override;

private:
    void End(EAnimState state) {
        if (_animState == state) _animState = EAnimState::NULL_;
    }

    bool _isAutoTweenIn = false, _isAutoTweenOut = false;
    bool _isAutoTweenInBlocking = false, _isAutoTweenOutBlocking = false;

    Ref<StateMachine> _animator;
    int64_t _begunAt = 0;  // the frame
};
