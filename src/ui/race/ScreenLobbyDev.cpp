/*
 * Shows how full the room is and gives its host two buttons, one to add a bot and one to start the
 * race. Tick compares the number of users with the one shown last and looks anew who is host. Both
 * buttons check their conditions again when pressed and answer with a confirming or a declining
 * sound.
 */
#include "ui/race/ScreenLobbyDev.h"

#include "engine/core/ViewExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "ui/race/ControllerIslandLoader.h"

DESCRIBE(ScreenLobbyDev, ScreenLoadingWithCancel<ScreenLobbyDev>, _txtNumberInLobby, _goBtnBot, _goBtnStart,
         _lobbyNames, OnBtnBot, OnBtnStart)

void ScreenLobbyDev::OnShowScreen() {
    ScreenLoadingWithCancel::OnShowScreen();
    ShowNumber();
}
void ScreenLobbyDev::OnExitScreen() {
    ScreenLoadingWithCancel::OnExitScreen();
    if (_lobbyNames) _lobbyNames->ClearNames();
}

void ScreenLobbyDev::ShowNumber() {
    // Stored even without a label; otherwise Tick would find a difference and come here in each
    // tick.
    _numPlayersInRoom = ControllerNetworkUsers::_pNumberUsersInRoom();
    if (_txtNumberInLobby)
        _txtNumberInLobby->SetText(ToText(_numPlayersInRoom) + " / " +
                                   ToText(NetworkConnectionManager::_pMaxRoomSize()));
}

void ScreenLobbyDev::Tick() {
    ScreenLoadingWithCancel::Tick();
    if (ControllerNetworkUsers::_pNumberUsersInRoom() != _numPlayersInRoom) ShowNumber();
    // Asked in each tick, so the buttons appear or go if the host changes while the screen is
    // open.
    Extensions::Show(_goBtnBot, NetworkConnectionManager::_pIsMaster());
    Extensions::Show(_goBtnStart, NetworkConnectionManager::_pIsMaster());
}

void ScreenLobbyDev::OnBtnBot() {
    // The order counts: the bot is made by the last condition, so this is reached only when the
    // room has space and the instance exists. Its result also decides the sound.
    const bool isPossible = !ControllerNetworkUsers::_pRoomFull() && ControllerNetworkUsers::_pExists() &&
                            ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
    PlayGuiSound(isPossible ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
}
void ScreenLobbyDev::OnBtnStart() {
    const bool isPossible = NetworkConnectionManager::_pProjectHasMpSupport() &&
                            NetworkConnectionManager::_pIsInRoom() && NetworkConnectionManager::_pIsMaster();
    PlayGuiSound(isPossible ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
    // Loads the same scene that LoadIsland picks for a quick start.
    if (isPossible) NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork(ControllerIslandLoader::SCENE_RACE);
}
