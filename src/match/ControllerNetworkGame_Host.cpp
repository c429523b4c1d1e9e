// What the host does for everybody: bots, ships, the start, hazards.
#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "engine/core/CollectionExtensions.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaSpawns.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "net/pools/PoolHubNetwork.h"
#include "progression/GameData.h"
#include "progression/Ship.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorMessagesBoat.h"

namespace {

constexpr int MIN_USERS_TO_START = 6;  // on the free sea

// Players who were on their way already when the last bot came can be too many for the room.
bool SendAwaySurplusBot(ControllerNetworkGame& match) {
    // With a room for 8 and 10 users it takes two calls, as one bot goes per call. At exactly the
    // maximum nobody is sent away.
    ControllerNetworkUsers& roster = *ControllerNetworkUsers::_pInstance();
    const ControllerNetworkUsers::Users bots = roster._pUsersBotInRoom();
    if (bots.empty() || ControllerNetworkUsers::_pNumberUsersInRoom() <= NetworkConnectionManager::_pMaxRoomSize())
        return false;
    match.ReturnBot(*bots.back());
    roster.ReturnBotUser(*bots.back());  // here at once, or it would get another ship
    return true;
}

}  // namespace

// ---- before the start ----

void ControllerNetworkGame::UpdateHostWaiting() {
    // The bots come first, and they may ask for the start. So the state is looked at once more
    // before a ship is handed out.
    const Ref<PoolHubNetwork>& pools = PoolHubNetwork::_pInstance();
    if (!ControllerNetworkUsers::_pInstance() || !pools || !pools->_pFinishedInit()) return;
    UpdateBotsBeforeStart();
    if (_stateCurrent == eState::WAITING_TO_START) AssignNextShip();
}

// Filled modes start when the room is full. FTUE starts when everyone has a ship and the local one
// is there, the free sea when there are MIN_USERS_TO_START users and a local ship. A custom game
// matches no branch and waits for HostRequestedStartGame.
void ControllerNetworkGame::UpdateBotsBeforeStart() {
    const eGameModes mode = GameMode();
    if (IsFilledWithBots()) FillWithBots();
    else if (mode == eGameModes::FTUE && CheckAllUsersHaveActors() && LocalShip()) LaunchOnce();
    else if (mode == eGameModes::FREE_MODE) {
        // No timer here: with 4 users, two calls in a row each ask for one more bot.
        if (ControllerNetworkUsers::_pNumberUsersInRoom() < MIN_USERS_TO_START)
            ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
        else if (LocalShip()) LaunchOnce();
    }
}

// In all others somebody presses the button.
bool ControllerNetworkGame::IsFilledWithBots() const {
    const eGameModes mode = GameMode();
    return _autoPopulateWithBots && mode != eGameModes::CUSTOM_GAME && mode != eGameModes::FTUE &&
           mode != eGameModes::FREE_MODE;
}

// Called again and again while waiting. The timer runs only as long as there is room, and a full
// room starts only in a call that sent no bot away and found a ship for everyone.
void ControllerNetworkGame::FillWithBots() {
    if (ControllerNetworkUsers::_pRoomFull()) {
        if (!SendAwaySurplusBot(*this) && CheckAllUsersHaveActors()) LaunchOnce();
        return;
    }
    _autoPopulateTimer -= Time::Delta();
    if (_autoPopulateTimer > 0) return;
    ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
    // A new wait for each bot, so that they drop in one by one.
    WaitForNextBot(_autoPopulateCountdown, _aloneCountdown);
}

// Other players get the time to find the room.
void ControllerNetworkGame::WaitForNextBot(float longest, float longestAlone) {
    const float most = Rooms::CanMeetOthers() ? longest : longestAlone;
    // With a longest wait of 8 the next bot comes after 4 to 8. With 0 the wait is 0, which
    // HostRequestedFullGame makes use of.
    _autoPopulateTimer = Random::Float(most / 2, most);
}

// In a mode filled with bots this only hurries the filling, and FillWithBots launches once the
// room is full. In the others it asks for the start directly.
bool ControllerNetworkGame::HostRequestedFullGame() {
    if (!IsFilledWithBots()) return HostRequestedStartGame();
    if (!_pIsHost() || _stateCurrent != eState::WAITING_TO_START) return false;
    // Both countdowns must go to 0 along with the timer, or WaitForNextBot would set a long wait
    // again after the next bot.
    _autoPopulateTimer = _autoPopulateCountdown = _aloneCountdown = 0;  // one in each frame
    return true;
}

// The start message needs time to come back, and the callers ask again in each frame until then.
// The flag lets one automatic request through.
bool ControllerNetworkGame::LaunchOnce() { return !std::exchange(_hasAutoLaunched, true) && HostRequestedStartGame(); }

// An empty list counts as true.
bool ControllerNetworkGame::CheckAllUsersHaveActors() const {
    return std::ranges::all_of(ControllerNetworkUsers::_pInstance()->_pFullUserList(),
                               [](const Ref<UserData>& user) { return user->_pHasActorAssigned(); });
}

// True means that the message was sent, not that the match has begun: the state changes in
// MessageReceive_GameManagerHost_StartMatch, on the host as well.
bool ControllerNetworkGame::HostRequestedStartGame() {
    if (_initialisationState != InitialisationState::FINISHED || !_pIsHost() || _pGameStarted()) return false;
    // Only a room that already has this property gets the new value.
    if (Rooms::Properties().Find(NetworkConnectionManager::ROOM_PROPERTY_INPROGRESS))
        NetworkConnectionManager::WriteRoomProperty(NetworkConnectionManager::ROOM_PROPERTY_INPROGRESS, 1);
    // The free sea stays open, for guests may join while it is played. The mode is tested first,
    // so there the flag stays as it was.
    if (GameMode() != eGameModes::FREE_MODE && !std::exchange(_hasLockedRoom, true))
        NetworkConnectionManager::_pInstance()->LockAndHideCurrentRoom();
    MessageSend_GameManagersAll_StartMatch();
    return true;
}

// One user in each frame. Its ship is still asleep in its pool; it wakes on all machines at once.
void ControllerNetworkGame::AssignNextShip() {
    ControllerNetworkUsers& roster = *ControllerNetworkUsers::_pInstance();
    const Ref<UserData> user = roster.GetNextUserWaitingForBoat();
    if (!user) return;
    const Ref<GameData> data = GameData::_pInstance();
    Ref<Ship> ship = data->GetShipDataByInternalId(user->GetLoadoutInternalId(eLoadOutObject::SHIP));
    if (!ship) ship = data->GetShipDataByIndex(0);  // unknown here: others would wait for ever
    const Ref<SceneObject> object =
        ship ? PoolHubNetwork::_pInstance()->RequestPooledObject(ship->_pShipPool(), true) : nullptr;
    ActorLogicProject* const actor = object ? object->Get<ActorLogicProject>() : nullptr;
    if (!actor || !actor->_pActorMsgsProject() || !actor->_pActorMsgsProject()->_pNetView()) return;
    // Noted here before the others are told. OnBoatAssigned later sets the same id.
    user->_pAssignedActorId(actor->_pIdActor());

    const bool isFreeSea = GameMode() == eGameModes::FREE_MODE;
    const std::vector<int> free = FreeSpawnGroups();
    // If groups 0 and 2 are taken, a match gets 1, the lowest free one, while the free sea draws
    // any free one. With none free, group 0 is shared.
    const int group = free.empty() ? 0 : isFreeSea ? CollectionExtensions::GetRandom(free) : free.front();
    // Taken at once, so the next call finds another group: three users in an empty match get 0, 1
    // and 2.
    SpawnPointAvailabilityUpdate(group, false);
    roster.InformOfBoatAssignment(user->_pUserId(), actor->_pIdActor(), group);
    // The ships of bots and of the host's own player stay with the host. What follows is for
    // guests on other machines.
    if (user->_pIsUserBot() || user->_pIsLocalClient()) return;
    const Ref<Transform> start = GetSpawnPointFromIndex(group, false);
    // A guest who comes into a running free sea has his ship put in place before it is handed over
    // to him.
    if (isFreeSea && _stateCurrent == eState::PLAYING && start) actor->Teleport(start->Position(), start->Rotation());
    actor->_pActorMsgsProject()->TransferOwnershipAfterDelay(Rooms::FindPlayer(user->_pUserId()));
}

// ---- during the match ----

void ControllerNetworkGame::UpdateHostPlaying() {
    if (!ControllerNetworkUsers::_pInstance() || !PoolHubNetwork::_pInstance()) return;
    // Elsewhere nobody gets a bot or a ship once the match is running. On the free sea both go on,
    // so a guest who comes late is served by the same AssignNextShip as before the start.
    if (GameMode() != eGameModes::FREE_MODE) return;
    // A guest may be gone before the bot that makes way for him.
    if (ControllerNetworkUsers::_pNumberUsersInRoom() < MIN_USERS_TO_START)
        ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
    AssignNextShip();
}

void ControllerNetworkGame::OnPlayerJoinedGame(UserData&) {
    const bool isFreeSea = GameMode() == eGameModes::FREE_MODE;
    // One more for each guest, but only if there is a bot that could make way.
    if (isFreeSea && !ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom().empty()) ++_removeDeadBots;
    if (isFreeSea && IsPlayed()) _chests.TellAgain();  // those of who has left meanwhile are back on their islands
}

void ControllerNetworkGame::OnPlayerLeftGame(UserData& user) {
    const Ref<ActorLogicProject> ship = user._pActorAssigned();
    if (ship) {
        MatchDisplay::Get()->UnmarkShip(ship->_pIdActor());
        // Killer -1 together with a manual leave is what TellOfDeath reads as "has left" rather
        // than as a sinking.
        if (_stateCurrent == eState::PLAYING) OnBoatDeath(ship->_pIdActor(), -1, true);
    }
    if (!_pIsHost()) return;
    // Each machine clears its own display and counts the loss above, but the ship goes back to its
    // pool through the host alone. It does so last, after its id has been used.
    if (ship) ship->ReturnActor();
    if (GameMode() == eGameModes::FREE_MODE && IsPlayed()) _chests.TellAgain();
}

void ControllerNetworkGame::OnBotJoinedGame(UserData&) {
    if (IsPlayed() && _currentGameRules) _currentGameRules->OnBotAdded();
}
void ControllerNetworkGame::OnBotLeftGame(UserData& bot) {
    MatchDisplay::Get()->AddNews(GetFormattedLeaveMessage(bot), eNewsIcon::DISCONNECTION);
}

void ControllerNetworkGame::ReturnBot(UserData& bot) {
    if (const Ref<ActorLogicProject> ship = bot._pActorAssigned()) {
        MatchDisplay::Get()->UnmarkShip(ship->_pIdActor());
        // As when a player leaves: the mark goes on each machine that calls this, the ship and the
        // message are the host's business.
        if (_pIsHost()) ship->ReturnActor();
    }
    if (_pIsHost())
        ControllerNetworkUsers::_pInstance()->MessageSend_AllBuffered_BotDestroyed(bot._pUserId(), bot._pNickName());
}

void ControllerNetworkGame::TriggerHazard(bool randomSpawn) {
    if (!_pIsHost()) return;
    const Ref<BaseEnvironmentHazard>& hazard = BaseEnvironmentHazard::_pInstance();
    // The host draws the point and sends it, so that the hazard comes from the same place for all.
    // Without a hazard or a random spawn it sends -1.
    MessageSend_GameManagersAll_TriggerHazard(hazard && randomSpawn ? hazard->GetSpawnPoint() : -1);
}

void ControllerNetworkGame::DebugHazard() {
    if (_pIsHost()) MessageSend_GameManagersAll_TriggerHazard(0);
}

// False if nobody is afloat. With three afloat, the second and third take damage equal to their
// full health and the first is left over. With only one there is nobody to sink, so the end is
// sent directly with him as winner.
bool ControllerNetworkGame::SimulateEnding() {
    std::vector<Ref<UserData>> afloat;
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList())
        if (!user->_pWasKilledAtSea() && user->_pHasActorAssigned()) afloat.push_back(user);
    if (afloat.size() == 1) MessageSend_GameManagersAll_EndMatch(afloat.front()->_pUserId());
    for (size_t i = 1; i < afloat.size(); ++i) {
        const Ref<ActorLogicProject> ship = afloat[i]->_pActorAssigned();
        ship->TakeDamage(ship->_pHealthMax(), ship->_pTargetPos(), Vec3::Up(), -1, false, 0);
    }
    return !afloat.empty();
}
