/*
 * Turns a wish to play into a room. A request sets the state machine to connecting; once the
 * service answers, the lobby is joined, and from there a random room is sought through a chain of
 * filters. If none fits, a room is created whose properties carry the same keys that the filters
 * ask for, so that the next player's search can find it. CreateOfflineRoom uses the same options
 * without a server. A disconnect outside a match puts the machine back to waiting, the one state
 * in which a new request is taken up.
 */
#include "match/NetworkConnectionManagerProject.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/Arena.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"

DESCRIBE(NetworkConnectionManagerProject, NetworkConnectionManager, _skillThresholdHigh, _skillThresholdMedium, _debug)

namespace {

// These serve as column names in the filter and as property names in the room options. Both sides
// have to use the same ones, or a room made here would never fit a search made here.
constexpr const char* KEY_CURRENT_GAMETYPE_ID = "C1";
constexpr const char* KEY_CURRENT_MAP_ID = "C2";
constexpr const char* KEY_CURRENT_SKILL_LEVEL = "C3";

// Doubles single quotes, as SQL text needs it: Cook's becomes 'Cook''s'. Otherwise a quote in a
// rules id or a scene name would end the text early and break the whole filter.
std::string Quoted(const std::string& text) {
    std::string quoted = "'";
    for (const char c : text) quoted += c == '\'' ? "''" : std::string(1, c);
    return quoted + "'";
}

}  // namespace

int NetworkConnectionManagerProject::_pMaxPlayersPerRoom() const {
    return GameData::_pInstance()->_pNumberPlayersMax();
}

// ---- the way to a room ----

void NetworkConnectionManagerProject::RequestConnectToServer() {
    Log(" connection request recieved");
    // Offline mode does not count as being connected, so that a player who was in an offline room
    // is not turned away here; the state below still decides.
    if (_pIsConnected() && !_pIsInOfflineMode()) return Log("Already Connected, request Ignored");
    // A second request while the first is still on its way changes nothing.
    if (_pState() != eState::WAIT_FOR_CONNECT_REQUEST)
        return Log("internal state machine state mismatch, ignoring request for safety.");
    SwitchToState(eState::CONNECTING_TO_SERVER);
}

void NetworkConnectionManagerProject::OnServiceConnected() {
    Log("Connected To Server");
    JoinCustomLobby();
}

// The first filter that fits any room decides.
void NetworkConnectionManagerProject::OnLobbyJoined() {
    Log("Join Lobby success - " + ToText(_pIsInLobby()));
    const bool inProgress = ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::FREE_MODE;
    std::string chain;
    // Narrow to wide, because the first match ends the search. With thresholds of 25 and 150 and a
    // skill of 400, rooms from 375 to 425 are tried first, then 250 to 550, then all from 0 up.
    // The other way round, the widest filter would hide the two others.
    for (const auto accuracy : {eSkillSearchAccuracy::HIGH, eSkillSearchAccuracy::MEDIUM, eSkillSearchAccuracy::LOW})
        chain += (chain.empty() ? "" : ";") + GenerateFilter(inProgress, true, accuracy);
    JoinRandomRoom(chain);
}

void NetworkConnectionManagerProject::OnRandomJoinFailed(int, const std::string&) {
    Log("random join room failed, attempting to creat a random room instead. In Lobby - " + ToText(_pIsInLobby()));
    // The player opens a room himself. It must carry the skill, since all three filters of
    // OnLobbyJoined ask for that key.
    CreateRandomRoomWithOptions(CreateOptionsForCurrentGameMode(true));
}

void NetworkConnectionManagerProject::OnJoinByNameFailed(int, const std::string&) {
    Log("join room by name failed, attempting to creat a new room instead. In Lobby - " + ToText(_pIsInLobby()));
    // Outside the lobby no room is created yet: the lobby is joined first, and OnLobbyJoined then
    // goes on with a random search instead of the name.
    if (_pIsInLobby()) CreateRandomRoomWithOptions(CreateOptionsForCurrentGameMode(false));
    else JoinCustomLobby();
}

// Ranked and free mode take the arena of the current trophy road level, and so does any mode while
// there is no event controller. The rest take the event's arena. The result may be none; both
// callers then use an empty scene name.
Ref<Arena> NetworkConnectionManagerProject::ArenaOfMode() {
    const eGameModes mode = ControllerGameRules::_pInstance()->_pCurrentGameMode();
    const bool isOnRoad = mode == eGameModes::RANKED_MODE || mode == eGameModes::FREE_MODE;
    if (isOnRoad || !ControllerGameEvent::_pExists())
        return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArena();
    return ControllerGameEvent::_pInstance()->_pCurrentEventArena();
}

std::string NetworkConnectionManagerProject::GenerateFilter(bool inProgress, bool skillFilter,
                                                            eSkillSearchAccuracy searchAccuracy) const {
    const Ref<Arena> arena = ArenaOfMode();
    // Rules and arena must match exactly; only the skill below has leeway.
    std::string filter = std::string(ROOM_PROPERTY_INPROGRESS) + " = " + (inProgress ? "1" : "0") + " AND " +
                         KEY_CURRENT_GAMETYPE_ID + " = " +
                         Quoted(ControllerGameRules::_pInstance()->_pCurrentRulesId()) + " AND " + KEY_CURRENT_MAP_ID +
                         " = " + Quoted(arena ? arena->_pSceneName() : "");
    if (skillFilter) {
        filter += std::string(" AND ") + KEY_CURRENT_SKILL_LEVEL;
        if (searchAccuracy == eSkillSearchAccuracy::LOW) filter += " >= 0";
        else {
            const int around =
                searchAccuracy == eSkillSearchAccuracy::HIGH ? _skillThresholdHigh : _skillThresholdMedium;
            const float skill = ControllerLoadout::_pAverageStatValue();
            // BETWEEN includes both ends, so a room that is exactly the threshold away still fits.
            filter += " BETWEEN " + ToText(skill - float(around)) + " AND " + ToText(skill + float(around));
        }
    }
    if (_debug) ::Log::Info("Filter: " + filter);
    return filter;
}

RoomOptions NetworkConnectionManagerProject::CreateOptionsForCurrentGameMode(bool skillBased) {
    // The options are kept from call to call. A key is listed for the lobby only when it is not
    // yet among the properties, so later calls renew its value without listing it twice.
    const auto set = [&](const char* key, Value value) {
        if (!_roomOptionsDefault.properties.Find(key)) _roomOptionsDefault.lobbyKeys.push_back(key);
        _roomOptionsDefault.properties.Set(key, std::move(value));
    };
    // On the free sea nobody waits for the start: whoever comes while the host still loads the arena would find no room.
    const bool isFreeSea = ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::FREE_MODE;
    set(ROOM_PROPERTY_INPROGRESS, int(isFreeSea));
    const Ref<Arena> arena = ArenaOfMode();
    set(KEY_CURRENT_GAMETYPE_ID, ControllerGameRules::_pInstance()->_pCurrentRulesId());
    set(KEY_CURRENT_MAP_ID, arena ? arena->_pSceneName() : "");
    // The room holds a whole number while the bounds of a search keep their fraction: an average
    // of 100.4 is stored as 100, but searched for from 75.4 to 125.4 with a threshold of 25.
    if (skillBased) set(KEY_CURRENT_SKILL_LEVEL, int(RoundHalfEven(ControllerLoadout::_pAverageStatValue())));
    if (_debug)
        for (const std::string& key : _roomOptionsDefault.lobbyKeys) ::Log::Info("Current lobby props: " + key);
    return _roomOptionsDefault;
}

// ---- without a server ----

void NetworkConnectionManagerProject::CreateOfflineRoom() {
    Rooms::SetOffline(false);  // leaves the one before
    Rooms::SetOffline(true);
    if (const auto& roster = ControllerNetworkUsers::_pInstance()) roster->UpdateLocalPlayerLoadoutData();
    // Listens before the check, so that a name changed by it, at once or later, still reaches the
    // room. Until then the name known now is used.
    ControllerPlayerProfile::_OnNameChanged.AddOnce({this, &NetworkConnectionManagerProject::TakeProfileName});
    ControllerPlayerProfile::_pInstance()->CheckPlayerName();
    Rooms::SetNickName(ControllerPlayerProfile::_pInstance()->_pPlayerName());
    CreateRandomRoomWithOptions(CreateOptionsForCurrentGameMode(true));
    Rooms::SetVisible(false);
}

void NetworkConnectionManagerProject::TakeProfileName() {
    // Takes itself off the event, so later changes of name are not passed on until
    // CreateOfflineRoom listens again.
    ControllerPlayerProfile::_OnNameChanged.Remove(this, &NetworkConnectionManagerProject::TakeProfileName);
    Rooms::SetNickName(ControllerPlayerProfile::_pInstance()->_pPlayerName());
}

// ---- the end of the line ----

void NetworkConnectionManagerProject::OnServiceDisconnected(RoomCause cause) {
    Log("Disconnected From Server: " + ToText(cause));
    if (ControllerNetworkGame::_pExists()) return;  // the match sees to it
    // A disconnect that was asked for brings no popup. Otherwise the popup is handed the way back
    // to the title scene.
    if (cause != RoomCause::Asked && Facades<ScreenFacade>::Instance() && ScreenConnectionLostPopup::_pInstance())
        ScreenConnectionLostPopup::Tell(ScreenConnectionLostPopup::KEY_ON_CONNECTION_LOST, [] {
            ScreenHelper::ShowLoadingScreenAndLoadScene(GameData::_pInstance()->GetTitleSceneToLoad());
        });
    // Reached with or without the popup. Without it RequestConnectToServer would go on refusing,
    // since it starts only from this state.
    SwitchToState(eState::WAIT_FOR_CONNECT_REQUEST);
}
