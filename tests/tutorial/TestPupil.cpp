#include "tutorial/TestPupil.h"

#include "Hand.h"
#include "runtime/animation/ClipPlayer.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"

bool Pupil::Learn(float seconds, const std::function<bool()>& isSo) {
    for (const double end = Time::Now() + seconds; !isSo(); Game::Step(_frame)) {
        if (Time::Now() > end) return false;
        Act();
    }
    return true;
}

void Pupil::Act() {
    const bool isTold = Hand::IsUp<ScreenLayerCharacterPopup>(), isShown = Hand::IsUp<ScreenLayerTutorialFinger>();
    const Ref<SceneObject> finger = isShown ? SceneObject::FindByName("FingerPlace") : nullptr;
    const bool isToDrag = finger && !isTold && finger->Get<ClipPlayer>()->Current()->Name() == "Swipe";
    if (isToDrag) return Drag(Extensions::GetScreenSpacePos(finger->transform()));
    if (std::exchange(_drags, false)) Input::InjectTouch(1, {}, TouchPhase::Ended);
    if (!isTold && !isShown && Beginner::IsAtHelm()) return _captain.Play();
    _captain.LetGo();
    const std::string text = isTold ? ScreenLayerCharacterPopup::_pInstance()->_pText() : "";
    if (std::exchange(_text, text) != text) _nextTap = Time::Now() + 1.5;  // he reads
    if (Time::Now() < _nextTap) return;
    // Where nothing is shown he tries the middle, after a while.
    _nextTap = Time::Now() + (isTold || isShown ? 0.7 : 2);
    const Vec2 screen{float(Screen::Width()), float(Screen::Height())};
    const Vec2 place = isTold || !isShown ? screen / 2 : Extensions::GetScreenSpacePos(finger->transform());
    if (Rect{0, 0, screen.x, screen.y}.Contains(place)) Input::InjectTap(place);
}

void Pupil::Drag(Vec2 from) {
    _captain.LetGo();
    if (!std::exchange(_drags, true)) Input::InjectTouch(1, from, TouchPhase::Began);
    Input::InjectTouch(1, from + Vec2{0, 60}, TouchPhase::Moved);
}
