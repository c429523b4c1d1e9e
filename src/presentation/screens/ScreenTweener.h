// What the tweeners of screens have in common. They play in real time: a pop-up arrives in a game that stands still, too.
#pragma once

#include "presentation/screens/IScreenTweener.h"
#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"

class ScreenTweener : public Component, public IScreenTweener {
    DESCRIBED(ScreenTweener)
public:
    enum class EAnimState { NULL_ = 0, SHOW = 1, EXIT = 2 };

    bool _pIsTweeningIn() const final { return _animState == EAnimState::SHOW && IsPlaying(); }
    bool _pIsTweeningOut() const final { return _animState == EAnimState::EXIT && IsPlaying(); }
    void BeginAutoTweenIn() final { Begin(EAnimState::SHOW); }
    void BeginAutoTweenOut() final { Begin(EAnimState::EXIT); }
    void ForceEndTween() final {
        _animState = EAnimState::NULL_;
        Stop();
    }

protected:
    virtual bool IsPlaying() const = 0;  // in the present direction
    virtual void Play() = 0;
    virtual void Stop() {}

    EAnimState _animState = EAnimState::NULL_;

private:
    void Begin(EAnimState state) {
        _animState = state;
        Play();
    }
};
DESCRIBE_ENUM(ScreenTweener::EAnimState, NULL_, SHOW, EXIT)
