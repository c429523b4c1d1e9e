/*
 * Shows how many players have gathered in the room and what event is on, and lets the host add a
 * bot or start. Showing the screen fills the texts once; after that Tick compares the number of
 * users with the last one shown and keeps the host's buttons in step with who is master. The
 * buttons hand their request to the network controllers and answer with a sound. Going back also
 * leaves the connection.
 */
#include "ui/frontend/ScreenLobbySeaBattle.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/ControllerGameEvent.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"

DESCRIBE(ScreenLobbySeaBattle, ScreenBaseProject<ScreenLobbySeaBattle>, _txtNumberInLobby, _txtEventInfo, _goBtnBot,
         _goBtnStart, _goDevButtons, _goEventDescPanel, _lobbyNames, _gameModeBanner, OnBtnBot, OnBtnStart)

void ScreenLobbySeaBattle::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    UpdateNumberInLobby();
    if (_gameModeBanner) _gameModeBanner->SetBanner(ControllerGameRules::_pInstance()->GetCurrentRules());
    if (_goDevButtons) _goDevButtons->SetActive(false);
    ShowEventDescription();
}

void ScreenLobbySeaBattle::ShowEventDescription() {
    if (!_txtEventInfo) return;
    const Ref<ControllerGameRules> rules = ControllerGameRules::_pInstance();
    // The mode alone is not enough: the event's controller is dereferenced below, so it has to
    // exist as well.
    const bool isEvent = rules->_pCurrentGameMode() == eGameModes::EVENTS && ControllerGameEvent::_pExists();
    if (_goEventDescPanel) _goEventDescPanel->SetActive(isEvent);
    if (!isEvent) return;
    const std::string& id = ControllerGameEvent::_pInstance()->_pCurrentEventData()._gameRulesId;
    _txtEventInfo->SetText(Localise(rules->GetRules(id)._locIdDesc));
}

void ScreenLobbySeaBattle::UpdateNumberInLobby() {
    // Stored even without a label, or Tick would see a difference in every frame.
    _prevNumPlayersInRoom = ControllerNetworkUsers::_pNumberUsersInRoom();
    if (_txtNumberInLobby)
        _txtNumberInLobby->SetText(
            Format(Localise("TEXT_NUMBER_ORDERED"), _prevNumPlayersInRoom, NetworkConnectionManager::_pMaxRoomSize()));
}

void ScreenLobbySeaBattle::Tick() {
    ScreenBaseProject::Tick();
    // Localising and formatting are done only when the number differs, not each frame.
    if (ControllerNetworkUsers::_pNumberUsersInRoom() != _prevNumPlayersInRoom) UpdateNumberInLobby();
    // Asked each frame, so the buttons appear or vanish without reopening the screen if the master
    // changes.
    for (const Ref<SceneObject>& button : {_goBtnBot, _goBtnStart})
        if (button) button->SetActive(NetworkConnectionManager::_pIsMaster());
}

void ScreenLobbySeaBattle::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    if (_lobbyNames) _lobbyNames->ClearNames();
    ScreenHelper::CloseIfShowing(ScreenLayerLoadoutView::_pInstance());  // the battle has begun meanwhile
}

void ScreenLobbySeaBattle::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(false, false, true, true, {this, &ScreenLobbySeaBattle::GoBack}, false);
}

void ScreenLobbySeaBattle::GoBack() {
    ScreenBaseProject::GoBack();
    ScreenHelper::DisconnectAndLoadTitle();
}

// ---- the host's buttons ----

void ScreenLobbySeaBattle::OnBtnBot() {
    // The order matters: each test guards those after it, and the last one makes the bot itself.
    // Moved forward, it could add one to a full room or a running game. Its result also decides
    // the sound.
    const bool isPossible = ControllerNetworkGame::_pExists() && !ControllerNetworkGame::_pGamePlayActive() &&
                            !ControllerNetworkUsers::_pRoomFull() &&
                            ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
    PlayGuiSound(isPossible ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
}
void ScreenLobbySeaBattle::OnBtnStart() {
    // As with the bot, the request goes out last, only when there is a network game and play has
    // not begun.
    const bool isPossible = ControllerNetworkGame::_pExists() && !ControllerNetworkGame::_pGamePlayActive() &&
                            ControllerNetworkGame::_pInstance()->HostRequestedFullGame();
    PlayGuiSound(isPossible ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
}
