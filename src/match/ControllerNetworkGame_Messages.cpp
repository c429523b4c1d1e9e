// What the machines of a match tell each other.
#include "actors/ActorLogicProject.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "match/ControllerNetworkGame.h"
#include "match/ControllerPowerUpsInArea.h"
#include "match/FreeSailTreasureIsland.h"
#include "match/RulesSeaCurse.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "weather/ControllerBattleArea.h"

namespace {

// Writers and readers meet only through these strings, across machines: SetRoomProperties and
// TellCounts write, FollowHost and TakeCounts read. A changed key must change for all of them.
constexpr const char *KEY_CURRENT_GAMEMODE = "SBGM", *KEY_CURRENT_GAME_STATE = "SBGS", *KEY_BOAT_HEALTH = "SBBH",
                     *KEY_CURRENT_CAPTURE_POINT = "SBCP", *KEY_TIMES_ALIVE = "SBTA", *KEY_TALLIES = "SBTL";

// The sender is among those called, so it acts when its own message comes back and not at once.
// The method is found by its name as text: whoever renames a handler must change the string too.
// Without a view nothing happens.
template <class... Arguments>
void CallAll(NetView* view, const char* name, const Arguments&... arguments) {
    if (view) view->Call(name, CallTarget::ALL_VIA_SERVER, true, arguments...);
}
// Leaves the sender out. Its callers therefore run the handler themselves first.
template <class... Arguments>
void CallOthers(NetView* view, const char* name, const Arguments&... arguments) {
    if (view) view->Call(name, CallTarget::OTHERS, true, arguments...);
}

}  // namespace

// ---- the course of the match ----

void ControllerNetworkGame::MessageSend_GameManagersAll_StartMatch() {
    CallAll(_pNetView(), "MessageReceive_GameManagerHost_StartMatch");
}
void ControllerNetworkGame::MessageReceive_GameManagerHost_StartMatch() {
    // Can come more than once, since FollowHost calls it too whenever room properties change. Only
    // the first call has an effect.
    if (_isStartPending || _stateCurrent != eState::WAITING_TO_START) return;
    // Also before this machine is ready: where the others deal them out, whoever leaves meanwhile still counts.
    if (_currentGameRules && GameMode() != eGameModes::FREE_MODE) _currentGameRules->SetTeams();
    // A machine that is still initialising only notes the start here.
    _isStartPending = _initialisationState != InitialisationState::FINISHED;
    if (!_isStartPending) StartMatch();
}

// The start here would undo what is told before it: that comes afterwards.
void ControllerNetworkGame::OncePlayed(std::function<void()> effect) {
    // The comparison relies on the order of eState: what comes before PLAYING must have a lower
    // value. Effects that wait are kept in the order they came, and they must hold copies of their
    // arguments, as the message is long gone when they run.
    if (_stateCurrent >= eState::PLAYING) effect();
    else _toldTooSoon.push_back(std::move(effect));
}

// Until the word is back here the host says it each frame. The first one counts.
void ControllerNetworkGame::MessageSend_GameManagersAll_EndMatch(int winner) {
    // The counts are written once, and before the first end message, so they are on their way
    // ahead of it. The host test comes first, so a guest leaves the flag alone.
    if (_pIsHost() && !std::exchange(_outcome._hasToldEnd, true)) TellCounts();
    CallAll(_pNetView(), "MessageReceive_GameManagerHost_EndMatch", winner);
}
void ControllerNetworkGame::MessageReceive_GameManagerHost_EndMatch(int winner) {
    if (!_pIsEndless()) GameOver(winner);  // a host may tell anything
}

// The host's clock and scores count, or two players could read different places. Who is afloat has outlived whoever sank
// just now, though he may sink before the others hear of it.
void ControllerNetworkGame::TellCounts() const {
    std::map<int, float> times, tallies;
    if (const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance())
        for (const Ref<UserData>& user : roster->_pFullUserList()) {
            const bool isAfloat = IsSinkingFinal() && !user->_pWasKilledAtSea();
            // If sinking is final and the clock says 120, a ship that sank at 119.8 keeps 119.8
            // and one still afloat gets 120.1. It stays ahead even of one that sank at 120.
            times[user->_pUserId()] = isAfloat ? _pGameTime() + 0.1f : user->_pTimeAlive();
            // TakeCounts asks for the same two things, rules and a ship, before it uses a tally.
            if (_currentGameRules && user->_pHasActorAssigned())
                tallies[user->_pUserId()] = _currentGameRules->Tally(*user);
        }
    // One write for both tables, so that times and tallies belong to the same moment.
    NetworkConnectionManager::WriteRoomProperties({{KEY_TIMES_ALIVE, times}, {KEY_TALLIES, tallies}});
}
void ControllerNetworkGame::TakeCounts() {
    constexpr float Most = 1e6f;  // a host may tell anything
    const auto take = [](const char* key, const auto& give) {
        // If the host has written nothing under this key, the machine keeps its own numbers.
        const auto* const told = Rooms::Properties().Find<std::map<int, float>>(key);
        const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
        if (!told || !roster) return;
        // An id that is no longer in the roster is passed over. So is a value of a million or more
        // either way, and also NaN, because every comparison with it is false.
        for (const auto& [id, value] : *told)
            if (const Ref<UserData> user = roster->GetUserDataFromNetworkId(id); user && std::abs(value) < Most)
                give(*user, value);
    };
    take(KEY_TIMES_ALIVE, [](UserData& user, float time) { user._pTimeAlive(time); });
    take(KEY_TALLIES, [this](UserData& user, float tally) {
        if (_currentGameRules && user._pHasActorAssigned()) _currentGameRules->TakeTally(user, tally);
    });
}

void ControllerNetworkGame::MessageSend_GameManagersAll_TriggerHazard(int spawnPoint) {
    CallAll(_pNetView(), "MessageReceive_GameManagerHost_TriggerHazard", spawnPoint);
}
void ControllerNetworkGame::MessageReceive_GameManagerHost_TriggerHazard(int spawnPoint) {
    if (const Ref<BaseEnvironmentHazard>& hazard = BaseEnvironmentHazard::_pInstance()) hazard->StartHazard(spawnPoint);
}

void ControllerNetworkGame::MessageSend_GameManagersAll_TurnPatientZero(int userId) {
    if (_pNetView())
        _pNetView()->Call("MessageRecieve_GameManagersHost_TurnPatientZero", CallTarget::ALL, true, userId);
}
// The spelling of this name is part of the message: the string in the sender above has to match it
// letter for letter.
void ControllerNetworkGame::MessageRecieve_GameManagersHost_TurnPatientZero(int userId) {
    OncePlayed([=, this] {
        // Looked up when the effect runs, not when the message comes. By then the player may have
        // left, or the rules may be others, and in either case nothing happens.
        const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
        const Ref<UserData> user = roster ? roster->GetUserDataFromNetworkId(userId) : nullptr;
        const Ref<RulesSeaCurse> curse = _currentGameRules.As<RulesSeaCurse>();
        if (user && curse) curse->Curse(*user);
    });
}

void ControllerNetworkGame::MessageSend_GameManagersAll_TreasureReached(int userId) {
    CallAll(_pNetView(), "MessageReceive_GameManagerWithWinner_TreasureReached", userId);
}
// The island sinks for all. Each machine that sees the prize taken may say so.
void ControllerNetworkGame::MessageReceive_GameManagerWithWinner_TreasureReached(int) {
    constexpr float SinkDelay = 2;  // seconds
    // Not kept for later as other messages are: outside PLAYING it is dropped.
    if (_currentGameRules && _stateCurrent == eState::PLAYING) _currentGameRules->OnIslandTreasureWon(SinkDelay);
}

// ---- power-ups ----

void ControllerNetworkGame::MessageSend_GameManagersAll_PowerUpDataChange(const std::string& data) {
    CallAll(_pNetView(), "MessageReceive_GameManagerMaster_PowerUpDataChange", data);
}
void ControllerNetworkGame::MessageReceive_GameManagerMaster_PowerUpDataChange(const std::string& data) {
    OncePlayed([=, this] {
        // OncePlayed also lets effects through in states after PLAYING, so the state is tested
        // again.
        if (_powerUpsInArea && _stateCurrent == eState::PLAYING) _powerUpsInArea->OnDataChangeMessage(data);
    });
}

// ---- chests ----

void ControllerNetworkGame::MessageSend_GameManagersAll_TakeChest(int idPickupArea, int idShip, Vec3 position) {
    // Without a view the handler is called directly, and a chest can be taken without a network as
    // well.
    if (!_pNetView()) return MessageReceive_GameManagerAny_TakeChest(idPickupArea, idShip, position);
    // Nothing is taken yet: the chest changes hands when the message is back, here as on the
    // others. MayAsk can hold back the request.
    if (_chests.MayAsk())
        CallAll(_pNetView(), "MessageReceive_GameManagerAny_TakeChest", idPickupArea, idShip, position);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_TakeChest(int idPickupArea, int idShip, Vec3 position) {
    OncePlayed([=, this] { _chests.Take(idPickupArea, idShip, position); });
}

void ControllerNetworkGame::MessageSend_GameManagersOther_ResetChest(int idPickupArea) {
    // Unlike taking a chest, this is done here at once and the others are told afterwards. Both
    // ways go through OncePlayed, so before the start it waits here too.
    MessageReceive_GameManagerAny_ResetChest(idPickupArea);
    CallOthers(_pNetView(), "MessageReceive_GameManagerAny_ResetChest", idPickupArea);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_ResetChest(int idPickupArea) {
    OncePlayed([=, this] { _chests.PutBack(idPickupArea); });
}

void ControllerNetworkGame::MessageSend_GameManagersOther_PlaceSeaChest(int idPickupArea, Vec3 position) {
    // The others get the very position used here, so the chest lies in the same spot for all.
    MessageReceive_GameManagerAny_PlaceSeaChest(idPickupArea, position);
    CallOthers(_pNetView(), "MessageReceive_GameManagerAny_PlaceSeaChest", idPickupArea, position);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_PlaceSeaChest(int idPickupArea, Vec3 position) {
    OncePlayed([=, this] { _chests.PlaceAtSea(idPickupArea, position); });
}

void ControllerNetworkGame::MessageSend_GameManagersOther_PlaceLandChest(int idPickupArea, Vec3 position) {
    MessageReceive_GameManagerAny_PlaceLandChest(idPickupArea, position);
    CallOthers(_pNetView(), "MessageReceive_GameManagerAny_PlaceLandChest", idPickupArea, position);
}
void ControllerNetworkGame::MessageReceive_GameManagerAny_PlaceLandChest(int idPickupArea, Vec3 position) {
    OncePlayed([=, this] { _chests.PlaceOnLand(idPickupArea, position); });
}

// ---- what the room remembers, for those who come late ----

void ControllerNetworkGame::SetIslandProgress(float progress) {
    _islandProgress = progress;
    SetRoomProperties();
}

void ControllerNetworkGame::SetRoomProperties() {
    // The enums are stored as int because FollowHost looks for an int. With another type its Find
    // would not match and latecomers would not start.
    RoomTable properties{{KEY_CURRENT_GAMEMODE, int(_currentGameType)},
                         {KEY_CURRENT_GAME_STATE, int(_stateCurrent)},
                         {KEY_BORDER_PROGRESS, ControllerBattleArea::_pStepsShrunken()},
                         {KEY_BOAT_HEALTH, ActorDataBoat::GetAllBoatsHealth()},
                         {KEY_CURRENT_GAME_TIME, _pGameTime()},
                         {KEY_CURRENT_CAPTURE_POINT, 0},
                         {KEY_CURRENT_ISLAND_PROGRESS, _islandProgress}};
    // Without an island the key is left out of this write.
    if (_runningIsland) properties.Set(KEY_CURRENT_ISLAND_STATE, int(_runningIsland->_pCurrentIslandState()));
    NetworkConnectionManager::WriteRoomProperties(properties);
}

void ControllerNetworkGame::OnRoomPropertiesChanged(const RoomTable& changed) {
    if (NetworkConnectionManager::_pIsInOfflineMode()) return;
    // The order matters: FollowHost can bring this machine into PLAYING, and the test for the
    // clock below then already holds for the same change.
    if (_currentGameRules) _currentGameRules->OnRoomPropertiesUpdated(changed);
    FollowHost();
    const float* const time = changed.Find<float>(KEY_CURRENT_GAME_TIME);
    // The host's clock is the one that is written, so the host does not follow it.
    if (time && !_pIsHost() && _stateCurrent == eState::PLAYING) _clock.Follow(*time);
}

// Who is late begins when the host has begun.
void ControllerNetworkGame::FollowHost() {
    // Read from the whole room and not from the change, since the state may have been written long
    // before this machine came.
    const int* const state = Rooms::Properties().Find<int>(KEY_CURRENT_GAME_STATE);
    const bool isFreeSea = GameMode() == eGameModes::FREE_MODE;
    if (!state || *state != int(eState::PLAYING) || isFreeSea) return;
    // The same way in as for everyone else. If the start has already been handled, it returns at
    // once.
    MessageReceive_GameManagerHost_StartMatch();
    // A start that is only pending, or a match that is already running here, ends the matter. So a
    // latecomer at 95 seconds goes through the countdown state, sets his clock to 95 and plays,
    // all in one call.
    if (_stateCurrent != eState::COUNTDOWN) return;
    // That host may be gone, and his clock with him: the next one has to go on from it.
    if (const float* const time = Rooms::Properties().Find<float>(KEY_CURRENT_GAME_TIME)) _clock.CatchUp(*time);
    SwitchToState(eState::PLAYING);
}
