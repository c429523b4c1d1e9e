/*
 * Keeps a free match going: it times the treasure island, gives chests to bots and sees that each
 * user has a team of his own. The host tells the island's progress through the room properties;
 * other machines run their own clocks, begin from what was told and are corrected when they stay
 * apart. _timer counts the seconds of hiding, while _sinkTimer and _unlockTimer are off below 0.
 * Each machine picks the team of its own player, and bots are numbered after the players' teams.
 */
#include "match/RulesSeaFreeSail.h"

#include <set>

#include "actors/MatchDisplay.h"
#include "match/ControllerCoinTrophySeaPickups.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Moments.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(RulesSeaFreeSail, BaseSeaGameModeRules, _hasIslandGameplay, _islandShowAfterSecs, _botPickupTime, _introTime,
         _unlockTime)

using eIslandState = RisingIsland::eIslandState;

namespace {

constexpr int COINS_OF_A_SHIP = 20;

// What the host has told of the island, if it makes sense.
struct Told {
    eIslandState state;
    float progress;  // of the time that it is hidden, or of its way
};
std::optional<Told> FindTold() {
    const int* const state = Rooms::Properties().Find<int>(ControllerNetworkGame::KEY_CURRENT_ISLAND_STATE);
    const float* const progress = Rooms::Properties().Find<float>(ControllerNetworkGame::KEY_CURRENT_ISLAND_PROGRESS);
    // The number is checked before it is cast to the enum. Infinity has to be dropped here, as
    // clamping would make a believable 1 of it, and NaN has no place in a range at all.
    if (!state || !progress || *state < 0 || *state > int(eIslandState::SINKING) || !std::isfinite(*progress))
        return {};
    return Told{eIslandState(*state), Clamp01(*progress)};
}

}  // namespace

Ref<FreeSailTreasureIsland> RulesSeaFreeSail::Island() {
    return ControllerNetworkGame::_pExists() ? ControllerNetworkGame::_pInstance()->_pTreasureIsland() : nullptr;
}
eIslandState RulesSeaFreeSail::_pCurrentIslandState() const {
    // No island counts as hidden, so callers needn't test for it.
    return Island() ? Island()->_pCurrentIslandState() : eIslandState::HIDDEN;
}

// ---- its course ----

void RulesSeaFreeSail::StartGameMode() {
    _timer = _secondsTimer = _botPickupTimer = _apart = 0;
    // Off is -1 and not 0: a timer at 0 would run out at the next update.
    _sinkTimer = _unlockTimer = -1;
    _lockBoats = false;
    _hazardTimer = GetNextHazardTime();
    if (ControllerBattleArea::_pExists()) ControllerBattleArea::_pInstance()->DisableBorderFX();
    // Comes after the resets, because it gives _timer its starting value.
    BeginIsland();
    if (_isHost()) AssignChestsToRandomBots(true);
    // An intro time of 0 works too: UpdateIntro still runs once, as 0 is not below 0, and gives
    // the steering back at the first update.
    _introTimer = _introTime;
    if (const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat())
        ControllerCamera::Show(ship->transform(), eCameraMods::PAN, true);
    LetPlayerSteer(false);
}

void RulesSeaFreeSail::UpdateRules() {
    if (_introTimer >= 0) UpdateIntro();
    if (_hasIslandGameplay) UpdateIsland();
    UpdateLocks();
    if ((_secondsTimer += Time::Delta()) > WRITE_FREQ) {
        _secondsTimer = 0;
        AvoidTeamOfOthers();
        if (_isHost() && _hasIslandGameplay) TellIsland();
    }
    if (!_isHost()) return;
    // A pickup time of 0 turns the later handing out of chests off; the one at the start happens
    // anyway.
    if (_botPickupTime > 0 && (_botPickupTimer += Time::Delta()) > _botPickupTime) {
        _botPickupTimer = 0;
        AssignChestsToRandomBots(false);
    }
    CheckForHazard();
}

void RulesSeaFreeSail::LetPlayerSteer(bool on) {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (ship && ship->_pController()) ship->_pController()->_pIsEnabled(on);
}

void RulesSeaFreeSail::UpdateIntro() {
    if ((_introTimer -= Time::Delta()) >= 0) return;
    LetPlayerSteer(true);
    // Only the intro's own view is ended; if another one has taken over meanwhile, it stays.
    if (ControllerCamera::_pCurrentModType() == eCameraMods::PAN)
        ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW);
    MatchDisplay::Get()->UpdateHudForGameMode();
}

void RulesSeaFreeSail::OnPlayerNumberChanged() {
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    if (roster) MatchDisplay::Get()->SetShipRemaining(int(roster->_pFullUserList().size()));
}

void RulesSeaFreeSail::OnShipDied(UserData& deceased, UserData* killer) {
    const Ref<ActorLogicBoat> ship = deceased._pActorAssigned().As<ActorLogicBoat>();
    // A ship lost without a killer leaves no coins.
    if (!ship || !killer) return;
    if (killer->_pIsUserLocalPlayer() && ship->_pNumChestsLost() > 0) Moments::_OnChestCarrierSunk();
    if (auto* const drops = SceneObject::Find<ControllerCoinTrophySeaPickups>())
        drops->SpawnCoins(COINS_OF_A_SHIP, ship->_pPosition());
}

// So that it is worth while to sink them. Nobody sees the chests appear.
void RulesSeaFreeSail::AssignChestsToRandomBots(bool isInit) {
    constexpr float Chance = 0.25f;
    for (const Ref<UserData>& bot : ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom()) {
        const Ref<ActorLogicBoat> ship = bot->_pActorAssigned().As<ActorLogicBoat>();
        // At the start ships in view are served as well; later they are passed over.
        if (!ship || (!isInit && ship->_pIsInCameraViewFull())) continue;
        // Each bot without chests has one chance in four per call, so of 8 such bots about 2 get
        // some. Who still carries chests gets no more.
        if (Random::Float() < Chance && ship->_pNumChests() == 0) ship->PickupDummyChests(Random::Int(1, 6));
    }
}

// ---- the island ----

void RulesSeaFreeSail::BeginIsland() {
    const Ref<FreeSailTreasureIsland> island = Island();
    // Subscribed before SetState is called below, so that no change of state is missed.
    if (island) island->_pOnStateChange.AddOnce({this, &RulesSeaFreeSail::OnIslandStateChange});
    if (_isHost()) {
        // Begins within the first nine tenths of the hiding time. With 100 seconds the clock
        // starts between 0 and 90, so the island is at least 10 seconds away.
        _timer = Random::Float(0, 0.9f) * _islandShowAfterSecs;
        if (island) island->SetState(eIslandState::HIDDEN, 0);
        return TellIsland();
    }
    const Told told = FindTold().value_or(Told{eIslandState::HIDDEN, 0});
    // While hidden, progress is a share of the hiding time: 0.25 of 120 seconds sets the clock to
    // 30. In the other states the clock stays at 0 for the next hiding.
    if (told.state == eIslandState::HIDDEN) _timer = told.progress * _islandShowAfterSecs;
    if (island) island->SetState(told.state, told.progress);
}

void RulesSeaFreeSail::UpdateIsland() {
    if (_pCurrentIslandState() == eIslandState::HIDDEN) {
        _timer += Time::Delta();
        // The clock is reset only if the trigger succeeds; otherwise it is tried again at the next
        // update.
        if (_timer > _islandShowAfterSecs && ControllerNetworkGame::_pInstance()->TriggerShowIsland()) _timer = 0;
    }
    // Falls below 0 once and is then stopped by the first test, so one countdown triggers one
    // sinking.
    if (_sinkTimer < 0 || (_sinkTimer -= Time::Delta()) >= 0) return;
    ControllerNetworkGame::_pInstance()->TriggerSinkIsland();
}

void RulesSeaFreeSail::OnIslandStateChange(eIslandState state) {
    // Starts the wait after which UpdateLocks frees the ships.
    if (state == eIslandState::RISEN) _unlockTimer = _unlockTime;
    if (_isHost()) TellIsland();
}

void RulesSeaFreeSail::TellIsland() {
    const Ref<FreeSailTreasureIsland> island = Island();
    const bool isHidden = !island || island->_pCurrentIslandState() == eIslandState::HIDDEN;
    // Without a hiding time the division would be by zero.
    const float hidden = _islandShowAfterSecs > 0 ? Clamp01(_timer / _islandShowAfterSecs) : 0;
    ControllerNetworkGame::_pInstance()->SetIslandProgress(isHidden ? hidden : island->_pTweenProgress());
}

void RulesSeaFreeSail::OnRoomPropertiesUpdated(const RoomTable& changed) {
    // The host needs no correction by its own word.
    if (!_isHost() && ControllerNetworkGame::_pGamePlayActive() &&
        changed.Find(ControllerNetworkGame::KEY_CURRENT_ISLAND_PROGRESS))
        FollowHost();
}

// Both clocks go alike, but a machine can stumble. The host's word is a moment old when it arrives: only who stays apart
// is put right.
void RulesSeaFreeSail::FollowHost() {
    constexpr float Patience = 2.5f;  // seconds
    const std::optional<Told> told = FindTold();
    const Ref<FreeSailTreasureIsland> island = Island();
    if (!told || !island) return;
    const bool isAlike = told->state == island->_pCurrentIslandState();
    // Counts time by the host's messages, one per WRITE_FREQ. If that were 1 second, differences
    // would add up to 1, 2, 3, and the third in a row would exceed the patience. One match sets it
    // back to 0.
    _apart = isAlike ? 0 : _apart + WRITE_FREQ;
    if (!isAlike && _apart <= Patience) return;
    _timer = told->state == eIslandState::HIDDEN ? told->progress * _islandShowAfterSecs : 0;
    // In the same state only the progress is passed on; the state isn't set again.
    if (isAlike) return island->CatchUp(told->progress);
    _apart = 0;
    // A countdown from the state now dropped must not sink the island in the new one.
    _sinkTimer = -1;
    island->SetState(told->state, told->progress);
}

void RulesSeaFreeSail::OnIslandTreasureWon(float delay) {
    // The first win sets the delay, and further ones don't prolong it. Unless the island has
    // risen, a win starts nothing.
    if (_pCurrentIslandState() == eIslandState::RISEN && _sinkTimer < 0) _sinkTimer = delay;
}

void RulesSeaFreeSail::UpdateLocks() {
    // Set again at each update while the island rises. The release waits for _unlockTimer, which
    // starts only when it has risen.
    if (_isHost() && _pCurrentIslandState() == eIslandState::RISING) _lockBoats = true;
    if (_unlockTimer >= 0 && (_unlockTimer -= Time::Delta()) < 0) _lockBoats = false;
}

// ---- teams: everybody for himself ----

// Two who come at the same moment take the same one.
void RulesSeaFreeSail::AvoidTeamOfOthers() {
    const Ref<UserData> local = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!local) return;
    // Only the higher id gives way, so that two don't both move: if 3 and 7 share a team, 7 looks
    // for another.
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList())
        if (user->_pIsUserPlayer() && user->_pUserId() < local->_pUserId() && user->_pTeamId() == local->_pTeamId())
            return SetTeams();
}

// Players have the first ones. Each takes his own, and the others hear of it.
void RulesSeaFreeSail::SetTeams() {
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    const Ref<UserData> local = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!roster || !local) return;
    std::set<int> taken;
    for (const Ref<UserData>& user : roster->_pFullUserList())
        if (user->_pIsUserPlayer() && user != local) taken.insert(user->_pTeamId());
    // Takes the lowest free number: with 0, 1 and 3 taken it is 2. If none is free, the player
    // keeps the team he has.
    int team = 0;
    while (team < _ruleData._pMaxTeams && taken.contains(team)) ++team;
    local->SetTeam(team < _ruleData._pMaxTeams ? team : local->_pTeamId());
    SetTeamsOfBots();
}

void RulesSeaFreeSail::SetTeamsOfBots() const {
    // Bots begin where the players' numbers end: with 8 teams they get 8, 9 and so on. Going by id
    // makes the numbering the same wherever the same users are known.
    int team = _ruleData._pMaxTeams;
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->GetOrderedUsersByID())
        if (user->_pIsUserBot()) user->SetTeam(team++);
    MatchDisplay::Get()->ShowTeamColours();
}
// Numbers all bots again, since the new one's id may come before those of others.
void RulesSeaFreeSail::OnBotAdded() { SetTeamsOfBots(); }
