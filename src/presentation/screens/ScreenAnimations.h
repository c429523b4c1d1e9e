// Moves a screen with clips.
#pragma once

#include "presentation/screens/ScreenTweener.h"
#include "runtime/animation/ClipPlayer.h"

// Beside a clip player.
class ScreenAnimations : public ScreenTweener {
    DESCRIBED(ScreenAnimations)
public:
    bool _pIsAutoTweenIn() const override { return !_showScreenAnimID.empty() || _showScreenAnimClip; }
    bool _pIsAutoTweenOut() const override { return !_exitScreenAnimID.empty() || _exitScreenAnimClip; }
    bool _pIsAutoTweenInBlocking() const override { return _isShowScreenAnimBlocking; }
    bool _pIsAutoTweenOutBlocking() const override { return _isExitScreenAnimBlocking; }

    void OnCreation() override;
    void OnDeactivation() override;

protected:
    bool IsPlaying() const override { return _animation && _animation->IsPlaying(); }
    void Play() override;
    void Stop() override;

private:
    const std::string& ClipName(EAnimState state) const;

    // Names of the player's clips, or the clips themselves, such as "home#Arrive", which go first.
    std::string _showScreenAnimID, _exitScreenAnimID;
    Ref<Animation> _showScreenAnimClip, _exitScreenAnimClip;
    bool _isShowScreenAnimBlocking = true, _isExitScreenAnimBlocking = true;

    Ref<ClipPlayer> _animation;
};
