/*
 * Takes the player from the home port into a room and on to its arena. SetSail works out the
 * scene, stores it in the single instance and shows the screen; once that has fully come, it asks
 * for a connection. Each Tick then does two things: it starts the arena when this player is the
 * room's master, and it watches for a lost connection or an abort. Either of those ends in one
 * popup, whose callback leads back to the home port.
 */
#include "ui/frontend/ScreenMpFrontEnd.h"

#include "match/ControllerGameRules.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/Arena.h"
#include "progression/ControllerLoadout.h"
#include "progression/GameData.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenPlayerHome.h"

DESCRIBE(ScreenMpFrontEnd, ScreenBaseProject<ScreenMpFrontEnd>, _loadingScreenTip)

bool ScreenMpFrontEnd::IsReadyToSail() {
    const bool isOnline = NetworkConnectionManager::_pIsWayToRoomsOpen();
    if (!isOnline) ScreenConnectionLostPopup::Tell(ScreenConnectionLostPopup::KEY_ON_CONNECTION_LOST, nullptr);
    return isOnline && ControllerLoadout::_pHasFullLoadout();
}

// The game mode has to be chosen before this call, since the arena, and through it the scene, is
// looked up by the mode.
void ScreenMpFrontEnd::SetSail(Action onShowComplete) {
    const Ref<GameData> data = GameData::_pInstance();
    const eArena id = data->GetArenaForMode(ControllerGameRules::_pInstance()->_pCurrentGameMode());
    const std::string scene = data->_pArenaData()->GetArena(id)->_pSceneName();
    if (!NetworkConnectionManager::_pProjectHasMpSupport()) return ScreenHelper::ShowLoadingScreenAndLoadScene(scene);
    // Stored before the screen shows, because LeadToArena loads whatever stands here.
    _pInstance()->_pNetworkSceneToLoad(scene);
    Facades<ScreenFacade>::Instance()->ShowScreen(_pInstance(), false, true, std::move(onShowComplete));
}

void ScreenMpFrontEnd::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    // The tip goes only when a loading screen is showing without one; with no loading screen at
    // all it stays.
    const bool hidesTip = loading && loading->_pIsShowing() && !loading->_pIsTipVisible();
    if (_loadingScreenTip) _loadingScreenTip->SetActive(!hidesTip);
    // The instance is used again, so flags left from the last visit would keep
    // OnScreenShowComplete from connecting.
    _isConnectionInterupted = _abort = false;
}

void ScreenMpFrontEnd::OnScreenShowComplete() {
    ScreenBaseProject::OnScreenShowComplete();
    if (_isConnectionInterupted || _abort) return;
    const auto& connection = NetworkConnectionManager::_pInstance();
    if (NetworkConnectionManager::_pIsInRoom()) connection->DisconnectFromServer();  // its host has led the player home
    connection->RequestConnectToServer();
    NetworkConnectionManager::_OnInternalStateChange.Add(this, &ScreenMpFrontEnd::OnInternalStateChange);
}
void ScreenMpFrontEnd::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    NetworkConnectionManager::_OnInternalStateChange.Remove(this, &ScreenMpFrontEnd::OnInternalStateChange);
}

void ScreenMpFrontEnd::OnInternalStateChange(NetworkConnectionManager::eState state) {
    Log::Info("Network Internal State Change: " + ToText(state));
}

// The others follow the host. The first one may leave before he has told them where to.
void ScreenMpFrontEnd::LeadToArena() const {
    const auto& connection = NetworkConnectionManager::_pInstance();
    // The empty scene name matters: once the room names its scene, later Ticks don't load it
    // again.
    if (connection->_pState() == NetworkConnectionManager::eState::IN_ROOM && NetworkConnectionManager::_pIsMaster() &&
        Rooms::RoomScene().empty())
        connection->LoadLevelOverNetwork(_networkSceneToLoad);
}

void ScreenMpFrontEnd::Tick() {
    ScreenBaseProject::Tick();
    LeadToArena();
    // An open way with no abort needs nothing. Otherwise _isConnectionInterupted is set below, so
    // the popup is raised once and not on every Tick.
    if (_isConnectionInterupted || (NetworkConnectionManager::_pIsWayToRoomsOpen() && !_abort)) return;
    _isConnectionInterupted = true;
    _abort = false;
    NetworkConnectionManager::_pInstance()->DisconnectFromServer();
    ScreenConnectionLostPopup::Tell(ScreenConnectionLostPopup::KEY_ON_CONNECTION_LOST,
                                    {this, &ScreenMpFrontEnd::CancelMpProcedure});
}

// An abort already asked for is kept by the |=; the next Tick carries it out.
void ScreenMpFrontEnd::AbortLoad() { _abort |= _pIsShowing(); }

void ScreenMpFrontEnd::CancelMpProcedure() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    NetworkConnectionManager::_pInstance()->DisconnectFromServer();
    if (const auto& screens = Facades<ScreenFacade>::Instance()) screens->ShowScreen(ScreenPlayerHome::_pInstance());
}
