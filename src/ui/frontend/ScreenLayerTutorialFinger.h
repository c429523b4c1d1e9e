// A finger that shows what to tap, or where to drag.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/ClipPlayer.h"

class ScreenLayerTutorialFinger : public ScreenBaseProject<ScreenLayerTutorialFinger> {
    DESCRIBED(ScreenLayerTutorialFinger)
public:
    static void ShowFinger(Vec3 position);  // in the world
    // At its middle, or another part of its width and height; goes where it goes.
    static void ShowFinger(const Transform& target, Vec2 part = MIDDLE);
    static constexpr Vec2 MIDDLE{0.5f, 0.5f}, BESIDE_TEXT{0.86f, 0.75f};
    static constexpr Vec2 LOWER_LEFT{0.2f, 0.2f};  // from the corner of the screen, so that it hides nobody at sea
    void PositionFinger(Vec3 position);
    bool _pIsAt(const Transform& target) const;
    const Ref<const Transform>& _pTarget() const { return _target; }  // or none
    void PlayTapAnim() { Play("Tap"); }
    void PlaySlideAnim();
    void StopSlideAnim();
    void CloseScreen();

protected:
    void Tick() override;
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    void Appear();
    Vec3 Tip() const;
    void MoveTo(Vec3 place) const;
    void Play(const std::string& clip) const;

    Ref<Transform> _transFingerParent;  // authored
    Ref<ClipPlayer> _animation;         // authored

    Ref<const Transform> _target;
    Vec2 _part;
    bool _isSlidePlaying = false;
};
