// Moves a screen with authored tweens, all of a direction at once.
#pragma once

#include <optional>
#include <vector>

#include "presentation/screens/ScreenTweener.h"
#include "runtime/animation/TweenPlayer.h"

// Answers what a screen asks about its tweens and holds, for each direction, the authored list and
// the sequence made from it. The base class sets the direction and then calls Play, Stop or
// IsPlaying here. Whether there is a tween is judged by the list, so the answer holds before a
// sequence exists.
class ScreenTweens : public ScreenTweener {
    DESCRIBED(ScreenTweens)
public:
    // An entry that is null or disabled counts here, though the sequence leaves it out.
    bool _pIsAutoTweenIn() const override { return !_showScreenTweens.empty(); }
    bool _pIsAutoTweenOut() const override { return !_exitScreenTweens.empty(); }
    bool _pIsAutoTweenInBlocking() const override { return _isShowScreenAnimBlocking; }
    bool _pIsAutoTweenOutBlocking() const override { return _isExitScreenAnimBlocking; }
    void EnsureSequenceCreated_Show() { EnsureSequenceCreated(_showScreenTweens, _sequenceShow); }
    void EnsureSequenceCreated_Exit() { EnsureSequenceCreated(_exitScreenTweens, _sequenceExit); }

    void OnCreation() override;
    void OnDeactivation() override;

protected:
    bool IsPlaying() const override;
    void Play() override;
    void Stop() override;

private:
    using Tweens = std::vector<Ref<TweenPlayer>>;
    static void EnsureSequenceCreated(const Tweens& tweens, std::optional<Sequence>& sequence);

    Tweens _showScreenTweens, _exitScreenTweens;
    bool _isShowScreenAnimBlocking = true, _isExitScreenAnimBlocking = true;

    std::optional<Sequence> _sequenceShow, _sequenceExit;  // none until all tweens exist
};
