/*
 * Ends an online session when the app is paused, and once it runs again tells the match, or else a
 * loading front end, that the connection is gone. Offline play is left alone, and so is a match
 * that is over or shows its results.
 */
#include "net/ConnectionLostHelper.h"

#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

DESCRIBE(ConnectionLostHelper, Component)

namespace {

bool IsShowing(const auto& screen) { return screen && screen->_pIsShowing(); }

}  // namespace

void ConnectionLostHelper::OnPause(bool isPaused) {
    if (NetworkConnectionManager::_pIsInOfflineMode()) return;
    const Ref<ControllerNetworkGame>& game = ControllerNetworkGame::_pInstance();
    using enum ControllerNetworkGame::eState;
    if (game && (game->_pCurrentGameState() == RESULTS || game->_pCurrentGameState() == NONE ||
                 IsShowing(ScreenResultsSeaBattle::_pInstance()) || IsShowing(ScreenLootCollected::_pInstance())))
        return;
    // Going away only disconnects. The news waits for the call with false.
    if (isPaused) {
        if (NetworkConnectionManager::_pInstance()) NetworkConnectionManager::_pInstance()->DisconnectFromServer();
        Rooms::Disconnect();
    } else if (game) game->LostConnection();
    else if (IsShowing(ScreenMpFrontEnd::_pInstance())) ScreenMpFrontEnd::_pInstance()->AbortLoad();
}
