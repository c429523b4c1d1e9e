/*
 * Cuts the connection when the game is paused, and on its return picks the one reaction that fits
 * where the player is. A running game is told first, then a front end that is loading, and last a
 * match that is only on record, for which a popup leads to the title.
 */
#include "ui/frontend/ConnectionLostHelper.h"

#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/RunningMatch.h"
#include "ui/frontend/ScreenMpFrontEnd.h"

DESCRIBE(ConnectionLostHelper, Component)

namespace {

// False, too, when there is no screen facade or no screen of that name.
bool IsShowing(const std::string& screenName) {
    const auto& screens = Facades<ScreenFacade>::Instance();
    const Ref<ScreenBase> screen = screens ? screens->FindScreen(screenName) : nullptr;
    return screen && screen->_pIsShowing();
}

}  // namespace

void ConnectionLostHelper::OnPause(bool isPaused) {
    if (!Rooms::CanMeetOthers()) return;
    const Ref<ControllerNetworkGame>& game = ControllerNetworkGame::_pInstance();
    using enum ControllerNetworkGame::eState;
    // With the match decided or not begun, or its results on show, neither pausing nor returning
    // touches the connection.
    if (game && (game->_pCurrentGameState() == RESULTS || game->_pCurrentGameState() == NONE ||
                 IsShowing("ScreenResultsSeaBattle") || IsShowing("ScreenLootCollected")))
        return;
    if (isPaused) {
        if (NetworkConnectionManager::_pInstance()) NetworkConnectionManager::_pInstance()->DisconnectFromServer();
        Rooms::Disconnect();
    } else if (game) game->LostConnection();
    else if (IsShowing("ScreenMpFrontEnd")) ScreenMpFrontEnd::_pInstance()->AbortLoad();
    else if (RunningMatch::Get())
        ScreenConnectionLostPopup::Tell(ScreenConnectionLostPopup::KEY_ON_CONNECTION_FOCUS,
                                        [] { ScreenHelper::DisconnectAndLoadTitle(); });
}
