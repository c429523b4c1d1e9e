// A finger that shows what to tap, or where to drag.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/ClipPlayer.h"

class ScreenLayerTutorialFinger : public ScreenBaseProject<ScreenLayerTutorialFinger> {
    DESCRIBED(ScreenLayerTutorialFinger)
public:
    static void ShowFinger(Vec3 position);            // in the world
    static void ShowFinger(const Transform& target);  // at its middle; goes where it goes
    void PositionFinger(Vec3 position);
    bool _pIsAt(const Transform& target) const;
    void PlayTapAnim() { Play("Tap"); }
    void PlaySlideAnim();
    void StopSlideAnim();
    void CloseScreen();

protected:
    void Tick() override;
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    void Appear();
    void Play(const std::string& clip) const;

    Ref<Transform> _transFingerParent;  // authored
    Ref<ClipPlayer> _animation;         // authored

    Ref<const Transform> _target;
    bool _isSlidePlaying = false;
};
