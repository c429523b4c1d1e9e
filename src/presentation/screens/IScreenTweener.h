// What moves a screen in and out.
#pragma once

// Components on a screen or below it. Blocking ones must have finished before the next screen may begin to move.
class IScreenTweener {
public:
    virtual ~IScreenTweener() = default;
    virtual bool _pIsAutoTweenIn() const = 0;  // takes part in shows
    virtual bool _pIsAutoTweenOut() const = 0;
    virtual bool _pIsAutoTweenInBlocking() const = 0;
    virtual bool _pIsAutoTweenOutBlocking() const = 0;
    virtual bool _pIsTweeningIn() const = 0;  // now
    virtual bool _pIsTweeningOut() const = 0;
    virtual void BeginAutoTweenIn() = 0;
    virtual void BeginAutoTweenOut() = 0;
    virtual void ForceEndTween() = 0;
};
