/*
 * Lists the starters in order and counts down until the local player's runner may go, then shows
 * the race screen. Tick reads that runner's spawn delay and updates the number. ShowRace can be
 * called from Tick and from the player's own StartingOrderEntry, and _isOver lets the change of
 * screen happen once per showing.
 */
#include "ui/race/ScreenIslandPreStart.h"

#include <algorithm>

#include "presentation/screens/ScreenFacade.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "ui/race/StartingOrderEntry.h"

DESCRIBE(ScreenIslandPreStart, ScreenWithCancel<ScreenIslandPreStart>, _startEntryTemplate, _txtCountDown,
         _tweenCountDown)

void ScreenIslandPreStart::OnShowScreen() {
    ScreenWithCancel::OnShowScreen();
    _isOver = false;
    if (_txtCountDown) _txtCountDown->SetText("");
    ListStarters();
}

void ScreenIslandPreStart::OnExitScreen() {
    ScreenWithCancel::OnExitScreen();
    for (const Ref<SceneObject>& entry : std::exchange(_entries, {})) Destroy(entry);
    _localPlayer = nullptr;
}

void ScreenIslandPreStart::ListStarters() {
    if (!_startEntryTemplate) return;
    _startEntryTemplate->Object().SetActive(false);
    std::vector<Ref<ActorLogicCharacter>> starters = ActorDataCharacter::_pListCharacters();
    // Empty and unused runners go first, as the sort below reads the spawn point through each
    // pointer.
    std::erase_if(starters, [](const auto& runner) { return !runner || !runner->_pIsInUse(); });
    std::ranges::sort(starters, {}, [](const auto& runner) { return runner->_pSpawnPointIndexAssigned(); });
    for (const Ref<ActorLogicCharacter>& runner : starters) {
        StartingOrderEntry* const entry = Clone(_startEntryTemplate, _startEntryTemplate->Object().Parent());
        if (!entry) return;
        entry->_pActorRepresented(runner);
        // The template is inactive and so is hidden itself; a row is switched on after it has its
        // runner.
        entry->Object().SetActive(true);
        _entries.emplace_back(entry->Object());
    }
}

void ScreenIslandPreStart::Tick() {
    ScreenWithCancel::Tick();
    // Looked for again in each tick until found, as the runner may not be there yet when the
    // screen shows.
    if (!_localPlayer) _localPlayer = ActorDataCharacter::FindLocalPlayerCharacterLogic();
    if (!_localPlayer) return;
    const float left = _localPlayer->_pSpawnDelayCountDown();
    // Called in each tick from zero on, so a start held up by a transition is tried again.
    if (left <= 0) ShowRace();
    ShowCount(left);
}

void ScreenIslandPreStart::ShowCount(float secondsLeft) {
    // Rounded down: 3.9 shows "3", and "GO!" already stands from just below 1, while the race
    // screen waits for 0. More than 99 seconds show as "99".
    const int seconds = int(std::floor(std::clamp(secondsLeft, 0.f, 99.f)));
    const std::string text = seconds > 0 ? ToText(seconds) : "GO!";
    // The same text is left alone, so the tween restarts once per number and not in every tick.
    if (!_txtCountDown || _txtCountDown->Text() == text) return;
    _txtCountDown->SetText(text);
    if (_tweenCountDown) _tweenCountDown->Restart();
}

// Unless the player is on his way home.
void ScreenIslandPreStart::ShowRace() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    // The transition is asked first. During one, _isOver stays false and a later call can still
    // succeed.
    if (!screens->_pMainScreenFlow()->_pIsTransitioning() && !std::exchange(_isOver, true))
        screens->ShowScreen("ScreenIslandInGame");
}
