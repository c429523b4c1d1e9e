/*
 * Plays the game in the place of a player, one frame after another, until a condition holds or the
 * time is up. Learn calls Act before each step of the game, and Act makes one choice a frame: a
 * popup goes first, then the lobby, a swipe, the helm, and last the taps. Text and finger are
 * looked up anew each frame, while the member times, all on the clock of Time::Now(), hold back
 * taps and grips across frames.
 */
#include "tutorial/TestPupil.h"

#include "Hand.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "runtime/animation/ClipPlayer.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"

// The order counts: the search ends at the first name that Hand::Tap accepts, so "Back" is pressed
// where neither of the others could be.
static constexpr const char* WAYS_ON[] = {"Battle", "Continue", "Back"};

bool Pupil::IsInBattle() { return ControllerNetworkGame::_pGamePlayActive(); }
// There is nothing to do in the lobby, and the counting goes on by itself.
static bool IsBeforeBattle() {
    const auto& match = ControllerNetworkGame::_pInstance();
    return match && match->_pCurrentGameState() != ControllerNetworkGame::eState::NONE && !match->_pHasBegun();
}

bool Pupil::IsInRealBattle() {
    return IsInBattle() && ControllerGameRules::_pInstance()->_pCurrentGameMode() != eGameModes::FTUE;
}
std::string Pupil::WhereHeIs() {
    return "at " + Facades<ScreenFacade>::Instance()->_pCurrentLocation() + ", learning " +
           ToText(ControllerModularFTUE::_pInstance()->_pCurrentFtue());
}

// The condition is asked before the clock, so what is so already costs no frame, and what comes
// true in the very frame that passes the end still counts.
bool Pupil::Learn(float seconds, const std::function<bool()>& isSo) {
    for (const double end = Time::Now() + seconds; !isSo(); Game::Step(_frame)) {
        if (Time::Now() > end) return false;
        Act();
    }
    return true;
}

void Pupil::Act() {
    if (AnswersPopup()) return;
    // Setting the time each frame gives him two full seconds after the lobby before he counts as
    // lost.
    if (IsBeforeBattle()) return void(_lostSince = Time::Now());
    const bool isTold = Hand::IsUp<ScreenLayerCharacterPopup>(), isShown = Hand::IsUp<ScreenLayerTutorialFinger>();
    const Ref<SceneObject> finger = isShown ? SceneObject::FindByName("FingerPlace") : nullptr;
    const bool isToDrag = finger && !isTold && finger->Get<ClipPlayer>()->Current()->Name() == "Swipe";
    if (isToDrag) return Drag(Extensions::GetScreenSpacePos(finger->transform()));
    // A swipe is held over many frames. The first frame without it lifts the finger, or touch 1
    // would stay down under the taps that follow.
    if (std::exchange(_drags, false)) Input::InjectTouch(1, {}, TouchPhase::Ended);
    if (!isTold && !isShown && Beginner::IsAtHelm()) return Sail();
    _captain.LetGo();
    const std::string text = isTold ? ScreenLayerCharacterPopup::_pInstance()->_pText() : "";
    // The text is empty while nobody speaks, so the same words said again after a pause are read
    // again.
    if (std::exchange(_text, text) != text && isTold) _nextTap = Time::Now() + 1.5;  // he reads
    if (isTold || isShown) _lostSince = Time::Now();
    // With nothing shown, two seconds must pass since something last was; otherwise the time of
    // the next tap alone decides.
    if (Time::Now() < _nextTap || (!isTold && !isShown && Time::Now() < _lostSince + 2)) return;
    _nextTap = Time::Now() + 0.7;
    if (!isTold && !isShown) {
        _lostSince = Time::Now();
        if (std::ranges::any_of(WAYS_ON, [](const char* name) { return Hand::Tap(name); })) return;
        // The exchange returns the old value: false at first, so he goes on to tap the middle, and
        // true the next time, so he goes back.
        if (std::exchange(_isLost, !_isLost)) return Hand::GoBack();
    }
    const Vec2 screen{float(Screen::Width()), float(Screen::Height())};
    const Vec2 place = isTold || !isShown ? screen / 2 : Extensions::GetScreenSpacePos(finger->transform());
    // The finger may point at a place beyond the edge, and there he does not tap.
    if (Rect{0, 0, screen.x, screen.y}.Contains(place)) Input::InjectTap(place);
}

// Where the wheel took no notice of his finger, he tries again.
void Pupil::Sail() {
    if (Time::Now() > _nextGrip) {
        // Every three seconds he lets go for one frame, and the next call to Play takes hold
        // afresh.
        _nextGrip = Time::Now() + 3;
        _captain.LetGo();
    } else _captain.Play();
}

// What he has not asked for, he does not want.
bool Pupil::AnswersPopup() {
    const bool isLineLost = Hand::IsUp<ScreenConnectionLostPopup>();  // it lies above a question
    if (!isLineLost && !Hand::IsUp<ScreenYesNoPopup>()) return false;
    _captain.LetGo();
    // Even while he waits the answer is true, so that Act does nothing else beneath the popup.
    if (Time::Now() < _nextTap) return true;
    _nextTap = Time::Now() + 0.7;
    Hand::Tap(isLineLost ? "Ok" : "No");
    return true;
}

void Pupil::Drag(Vec2 from) {
    _captain.LetGo();
    // The touch begins once, however often this is called. Each frame then moves it to 60 beyond
    // the finger's present place, until Act lifts it.
    if (!std::exchange(_drags, true)) Input::InjectTouch(1, from, TouchPhase::Began);
    Input::InjectTouch(1, from + Vec2{0, 60}, TouchPhase::Moved);
}
