/*
 * Runs a lesson as a list of steps, each a function that is asked once per Update until it returns
 * true. StartFTUE begins at step 0, Update asks the present step and moves on, and both ways out,
 * ExitFTUE and ResetFtue, go through End. The step builders share one clock, _time, which GoTo
 * sets back to 0, so a step can hold only one wait at a time.
 */
#include "tutorial/ModularFTUEBase.h"

#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/Moments.h"
#include "runtime/core/Time.h"
#include "ui/frontend/ScreenLayerSpotlight.h"

// True for a lesson that builds upon nothing, as all_of is for an empty list.
bool ModularFTUEBase::_pHasPreReqs() const {
    return std::ranges::all_of(_preReqFtues,
                               [](eModule id) { return ControllerModularFTUE::_pInstance()->HasCompletedFtue(id); });
}

// ---- its course ----

void ModularFTUEBase::StartFTUE() {
    if (_currentState == eModFTUEState::RUNNING) return;
    _currentState = eModFTUEState::RUNNING;
    GoTo(0);
    // Comes last, so that a lesson can jump to another step from here without being set back to 0.
    OnStart();
}

void ModularFTUEBase::Update() {
    if (IsOver()) return ExitFTUE();
    const int step = _currentStep;
    if (!_steps[size_t(step)]()) return;
    // If the step has jumped elsewhere with GoTo, its choice stands. Otherwise the next one
    // follows: with two steps, the end of step 1 leads to 2, which is past the list, and the
    // lesson exits in the same frame.
    if (_currentStep == step) GoTo(step + 1);
    if (size_t(_currentStep) >= _steps.size()) ExitFTUE();
}

void ModularFTUEBase::GoTo(int step) {
    _currentStep = step;
    _time = 0;
    if (step > 0) Log::Info("Next step: " + std::to_string(step));
}

void ModularFTUEBase::ExitFTUE() {
    End(eModFTUEState::FINISHED);
    Moments::_OnTutorialModuleFinished(ToText(_id));
}

void ModularFTUEBase::ResetFtue() { End(eModFTUEState::NOT_RUN); }

void ModularFTUEBase::End(eModFTUEState state) {
    _currentState = state;
    // A lesson can end in the midst of a WaitUntouched or with a finger on show, so both are
    // undone here, whichever way it ends.
    _pIsInputBlocked(false);
    StopPointing();
    OnExit();
}

// ---- steps ----

ModularFTUEBase::Step ModularFTUEBase::Once(Condition condition, Action action) {
    return [condition = std::move(condition), action = std::move(action)] {
        if (!condition()) return false;
        action();
        return true;
    };
}

ModularFTUEBase::Step ModularFTUEBase::Wait(float seconds) {
    return [this, seconds] { return HasWaited(seconds); };
}
ModularFTUEBase::Step ModularFTUEBase::WaitUntouched(float seconds, Action then) {
    return [this, seconds, then = std::move(then)] {
        const bool isOver = HasWaited(seconds);
        // The call in which the wait is over lifts the block, before the action runs.
        _pIsInputBlocked(!isOver);
        if (isOver && then) then();
        return isOver;
    };
}

// Each call adds the frame's time, so ask once a frame: asked twice, a wait of 2 seconds would
// last 1.
bool ModularFTUEBase::HasWaited(float seconds) { return (_time += Time::Delta()) > seconds; }

// ---- guidance ----

bool ModularFTUEBase::IsOnTop(const Ref<ScreenBase>& screen) {
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (!screen || !screens || screens->_pMainScreenFlow()->_pIsTransitioning()) return false;
    const Ref<ScreenBase>& top = screens->_pCurrentScreen();
    // The speaker's popup may be the top screen, provided that the main flow still has the wanted
    // one as its current screen.
    return top == screen ||
           (top == ScreenLayerCharacterPopup::_pInstance() && screens->_pMainScreenFlow()->_pCurrentScreen() == screen);
}

void ModularFTUEBase::Say(std::initializer_list<const char*> keys, eCharacterPosition position) {
    ScreenLayerCharacterPopup::Texts texts;
    for (const char* const key : keys) texts.emplace_back(ePopupCharacter::BUBBLE_BEARD, key);
    ScreenLayerCharacterPopup::ShowCharacter("FTUE_BUBBLE_BEARD", position, texts);
}

void ModularFTUEBase::StopSpeaking() {
    if (!IsSilent()) ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
}

void ModularFTUEBase::KeepFingerAt(const Transform& target, Vec2 part) {
    if (!ScreenLayerTutorialFinger::_pInstance()->_pIsAt(target)) ScreenLayerTutorialFinger::ShowFinger(target, part);
}
void ModularFTUEBase::PointAt(const Transform& target, float share, Vec2 part) {
    KeepFingerAt(target, part);
    ScreenLayerSpotlight::ShowSpotlight(target, share);
}

void ModularFTUEBase::CloseFinger() {
    if (IsUp<ScreenLayerTutorialFinger>()) ScreenLayerTutorialFinger::_pInstance()->CloseScreen();
}
void ModularFTUEBase::CloseSpotlight() {
    if (IsUp<ScreenLayerSpotlight>()) ScreenLayerSpotlight::_pInstance()->CloseScreen();
}
void ModularFTUEBase::StopPointing() {
    CloseFinger();
    CloseSpotlight();
}

void ModularFTUEBase::_pIsInputBlocked(bool isBlocked) {
    TovakEngine::UIInputBlocker::RequestInputBlocked(isBlocked, this);
}
