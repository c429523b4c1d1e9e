/*
 * Points a finger at a fixed place or at a part of a target and plays its tap or swipe clip. With
 * a target, Tick works out the tip anew and MoveTo puts the hand there, so it keeps up with moving
 * elements. PositionFinger lets go of the target.
 */
#include "ui/frontend/ScreenLayerTutorialFinger.h"

#include "presentation/screens/ScreenFacade.h"

DESCRIBE(ScreenLayerTutorialFinger, ScreenBaseProject<ScreenLayerTutorialFinger>, _transFingerParent, _animation)

void ScreenLayerTutorialFinger::ShowFinger(Vec3 position) {
    ScreenLayerTutorialFinger& finger = *_pInstance();
    finger.PositionFinger(position);
    finger.Appear();
}

void ScreenLayerTutorialFinger::ShowFinger(const Transform& target, Vec2 part) {
    ScreenLayerTutorialFinger& finger = *_pInstance();
    finger._target = &target;
    finger._part = part;
    finger.MoveTo(finger.Tip());
    finger.Appear();
}

Vec3 ScreenLayerTutorialFinger::Tip() const {
    const auto* const rectangle = dynamic_cast<const RectangleTransform*>(_target.Get());
    if (!rectangle) return _target->Position();
    const Rect rect = rectangle->GetRect();
    // For a rectangle from x -100 and y -50, 200 wide and 100 high, BESIDE_TEXT gives x -100 + 172
    // = 72 and y -50 + 75 = 25.
    return rectangle->PointToWorld({rect.x + rect.width * _part.x, rect.y + rect.height * _part.y, 0});
}

// One that still leaves comes back when it has gone.
void ScreenLayerTutorialFinger::Appear() {
    _pOnExitComplete.Remove(this, &ScreenLayerTutorialFinger::Appear);
    if (!_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(this);
    else if (_pCurrentTweenType() == ScreenTweenType::TweenOut)
        _pOnExitComplete.AddOnce({this, &ScreenLayerTutorialFinger::Appear});
    PlayTapAnim();
}

void ScreenLayerTutorialFinger::PositionFinger(Vec3 position) {
    _target = nullptr;
    MoveTo(position);
}

// At the bottom of the screen there is no room for a hand, so it comes from above.
void ScreenLayerTutorialFinger::MoveTo(Vec3 place) const {
    constexpr float ROOM = 160;  // units
    _transFingerParent->SetPosition(place);
    // The target is checked too, because _part keeps its value when PositionFinger clears _target.
    // For this part the hand is turned and mirrored sideways, and the flip for low places is
    // skipped.
    const bool comesFromBelow = _target && _part == LOWER_LEFT;
    _transFingerParent->SetLocalEuler({0, 0, comesFromBelow ? -45.f : 0.f});
    if (comesFromBelow) return _transFingerParent->SetLocalScale({-1, 1, 1});
    const auto* const screen = dynamic_cast<const RectangleTransform*>(&transform());
    // The place is compared in the screen's own units: with the lower edge at -540, a place below
    // -380 flips the hand.
    const bool isLow = screen && screen->PointToLocal(place).y < screen->GetRect().y + ROOM;
    _transFingerParent->SetLocalScale({1, isLow ? -1.f : 1.f, 1});
}

bool ScreenLayerTutorialFinger::_pIsAt(const Transform& target) const {
    return _target == &target && _pIsShowing() && _pCurrentTweenType() != ScreenTweenType::TweenOut;
}

void ScreenLayerTutorialFinger::Tick() {
    ScreenBaseProject::Tick();
    if (_target) MoveTo(Tip());
}

void ScreenLayerTutorialFinger::Play(const std::string& clip) const { _animation->Play(clip); }

void ScreenLayerTutorialFinger::PlaySlideAnim() {
    _isSlidePlaying = true;
    Play("Swipe");
}

void ScreenLayerTutorialFinger::StopSlideAnim() {
    // Stops the clip only if a slide was started since the last stop, so a tap on its own plays
    // on.
    if (std::exchange(_isSlidePlaying, false)) _animation->Stop();
}

void ScreenLayerTutorialFinger::CloseScreen() {
    StopSlideAnim();
    _pOnExitComplete.Remove(this, &ScreenLayerTutorialFinger::Appear);
    EndFlow();
}
