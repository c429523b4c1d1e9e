/*
 * Runs the runner's screen during the race: it shows place, number of runners and coins, and
 * passes steering and jumping on to the character. OnShowScreen finds the local runner, writes the
 * first values and subscribes to three events, whose handlers keep the labels current.
 * OnExitScreen undoes this in turn. In between, the screen stands in _display and receives the
 * news there.
 */
#include "ui/race/ScreenIslandInGame.h"

#include "engine/core/ViewExtensions.h"
#include "islands/hopper/CharacterController_Human.h"
#include "progression/ControllerInventory.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/interface/PointerData.h"
#include "ui/hud/DPad.h"
#include "ui/hud/GameEventPanel.h"

DESCRIBE(ScreenIslandInGame, ScreenWithCancel<ScreenIslandInGame>, _dpad, _steeringArea, _txtPlayerPos, _txtCoins,
         _txtPlayerCount, _goDevButton, _gameEventPanel, OnDragStart, Operation(OnDragEnd), OnBtnJumpPressed,
         OnBtnJumpReleased, OnBtnDev)

using Extensions::Write;

void ScreenIslandInGame::AddNews(const std::string& text, eNewsIcon icon) {
    if (_gameEventPanel) _gameEventPanel->AddEvent(text, icon);
}

// ---- coming and going ----

void ScreenIslandInGame::OnShowScreen() {
    ScreenWithCancel::OnShowScreen();
    // The former display is kept, and OnExitScreen puts it back.
    _displayAtSea = std::exchange(_display, Ref<MatchDisplay>(this));
    if (_dpad) _dpad->OnShowScreen();
    _coinsCollectedThisGame = 0;
    // The balance to start from; without it the first change would count all the player's gold as
    // collected in this race.
    _gold = ControllerInventory::_pCurrencySoft();
    Write(_txtCoins, "0");
    Write(_txtPlayerPos, "");
    Extensions::Show(_goDevButton, false);
    _actorLocal = ActorDataCharacter::FindLocalPlayerCharacterLogic();
    // When they were counted last, nobody had started.
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) race->UpdateCharacterPositions();
    if (_actorLocal) {
        // Writes the place at once, without waiting for the event. The positions were counted anew
        // just above, so it is the current one.
        OnCurrentRacePosChanged(*_actorLocal);
        _actorLocal->_OnCurrentRacePosChanged.Add(this, &ScreenIslandInGame::OnCurrentRacePosChanged);
    }
    ControllerInventory::_OnCurrentyChangeSoft.Add(this, &ScreenIslandInGame::OnGoldChanged);
    ControllerNetworkGameIsland::_OnCharacterPositionsChanged.Add(this,
                                                                  &ScreenIslandInGame::OnCharacterPositionsChanged);
    // The count above came before the subscription, so the number of runners is written by hand
    // here.
    OnCharacterPositionsChanged();
    // Most have their thumb there before it says "GO!".
    const auto& stick = CharacterController_Human::_pInstance();
    if (stick && _steeringArea) stick->TakeWaitingFinger(Extensions::GetScreenSpaceRect(*_steeringArea));
}

void ScreenIslandInGame::OnExitScreen() {
    ScreenWithCancel::OnExitScreen();
    // A finger may still be down when the screen goes, so drag and jump are let go here. The jump
    // needs _actorLocal, which is why that is cleared further down.
    OnDragEnd();
    OnBtnJumpReleased();
    if (_dpad) _dpad->OnExitScreen();
    if (_actorLocal) _actorLocal->_OnCurrentRacePosChanged.Remove(this, &ScreenIslandInGame::OnCurrentRacePosChanged);
    ControllerInventory::_OnCurrentyChangeSoft.Remove(this, &ScreenIslandInGame::OnGoldChanged);
    ControllerNetworkGameIsland::_OnCharacterPositionsChanged.Remove(this,
                                                                     &ScreenIslandInGame::OnCharacterPositionsChanged);
    // Cleared after its handler is removed, since the removal goes through it.
    _actorLocal = nullptr;
    _display = std::exchange(_displayAtSea, nullptr);
}

// ---- how it goes ----

void ScreenIslandInGame::OnCharacterPositionsChanged() {
    const auto& race = ControllerNetworkGameIsland::_pInstance();
    Write(_txtPlayerCount, ToText(race ? race->_pCharacterPositions().size() : 0));
}
void ScreenIslandInGame::OnCurrentRacePosChanged(ActorLogicCharacter& runner) {
    Write(_txtPlayerPos, ToText(runner._pCurrentRacePos()));
}
void ScreenIslandInGame::OnGoldChanged(double balance) {
    // Gains alone are added, while _gold follows every change. From 100 to 130 adds 30, down to 90
    // adds nothing, then up to 95 adds 5: 35 in all, though the balance is lower than at the
    // start.
    _coinsCollectedThisGame += std::max(balance - std::exchange(_gold, balance), 0.);
    Write(_txtCoins, ToText(int(_coinsCollectedThisGame)));
}

// ---- by its controls ----

void ScreenIslandInGame::OnDragStart(const PointerData& pointer) {
    if (const auto& stick = CharacterController_Human::_pInstance()) stick->StartDrag(pointer.id);
}
void ScreenIslandInGame::OnDragEnd() {
    if (const auto& stick = CharacterController_Human::_pInstance()) stick->EndDrag();
}
void ScreenIslandInGame::HoldJump(bool held) const {
    // Does nothing without a local runner or its input, so OnExitScreen can call it at any time.
    if (_actorLocal && _actorLocal->_pInput()) _actorLocal->_pInput()->_pJumpPressed(held);
}
void ScreenIslandInGame::OnBtnDev() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    const auto& race = ControllerNetworkGameIsland::_pInstance();
    if (race && _actorLocal) race->OnCharacterReachedFinishLine(_actorLocal->_pIdActor());
}
