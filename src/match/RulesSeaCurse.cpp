/*
 * Runs a match in which pirates, the users of PLAYER_TEAM, turn into zombies. The records in
 * _scores decide who is a zombie; FollowConversions carries them over to the ships, and from the
 * ships' flags to the teams of bots and the messages. After a countdown the host picks the first
 * zombie and sends word to all machines. Survivors are counted by team, and the match ends when
 * none is left or the time is up. Points come from zombie kills and seconds survived.
 */
#include "match/RulesSeaCurse.h"

#include "actors/MatchDisplay.h"
#include "engine/core/CollectionExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "match/LeaderboardEntryUserData.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerRewards.h"
#include "progression/GameData.h"
#include "progression/eGameModes.h"
#include "runtime/core/Time.h"
#include "runtime/interface/RichLabel.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(RulesSeaCurse, RulesSeaEvent, _zombieCountdown)

// ---- who is what ----

bool RulesSeaCurse::IsZombie(const UserData& user) const {
    // Looked up with find, because merely asking must not add a record. Who has none counts as a
    // pirate.
    const auto found = _scores.find(user._pUserId());
    return found != _scores.end() && found->second.isZombie;
}

void RulesSeaCurse::Curse(UserData& user, float survivalTime) {
    _scores[user._pUserId()].isZombie = true;
    // The time also decides on the message: FollowConversions tells of a conversion only if it is
    // above 0. A ship sunk after 42 seconds is announced, one cursed with the default 0 is not.
    user._pTimeAlive(survivalTime);
}

int RulesSeaCurse::CheckForSurvivors() {
    // Counts the full list, so also users without a ship. A record in _scores does not lower the
    // number until the user's team has changed too.
    return int(std::ranges::count(ControllerNetworkUsers::_pInstance()->_pFullUserList(), PLAYER_TEAM,
                                  [](const Ref<UserData>& user) { return user->_pTeamId(); }));
}

bool RulesSeaCurse::CheckForZombies() const {
    return std::ranges::any_of(ControllerNetworkUsers::_pUsersWithBoatAssigned(),
                               [this](const Ref<UserData>& user) { return IsZombie(*user); });
}

TeamData RulesSeaCurse::GetTeamData(int team) const {
    const Ref<GameData> data = GameData::_pInstance();
    return team == ZOMBIE_TEAM ? data->_pTeamDataCurseMode_Zombies() : data->_pTeamDataCurseMode_Zorived();
}

Ref<Transform> RulesSeaCurse::FindDanger(const ActorLogicBoat& ship) const {
    // Sorted by distance, so the first hit is the nearest threat. Both tests are needed: neither a
    // zombie of the ship's own allegiance nor a pirate of another one is a danger.
    auto others = ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), DIST_AVOIDANCE, true, {ship._pIdActor()});
    SortNearestFirst(others);
    for (const ActorBoatInRange& other : others)
        if (other._actorLogicBoat->_pAllegiance() != ship._pAllegiance() &&
            other._actorLogicBoat->_pActorDataBoat()->_pIsZombie())
            return other._actorLogicBoat->transform();
    return nullptr;
}

// ---- the match ----

void RulesSeaCurse::StartGameMode() {
    RulesSeaEvent::StartGameMode();
    _scores.clear();
    _zombieTimer = 0;
    _hasFoundPatientZero = _playerHasDied = false;
    // The start count is set only here and stays the total on the HUD, whoever joins or leaves
    // later.
    _survivorCount = _playerStartCount = CheckForSurvivors();
    MatchDisplay::Get()->SetCurseShipsRemaining(_survivorCount, _playerStartCount);
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (ship->_pActorVisBoat()) ship->_pActorVisBoat()->ToggleOutline(true, GetTeamData(PLAYER_TEAM)._color);
        // The others may have begun before.
        const UserData* const user = ship->_pActorDataBoat()->_pUserData();
        // Refills the emptied records from the ships' flags. isAnnounced stays false, so
        // FollowConversions still handles these ships once.
        if (user && ship->_pActorDataBoat()->_pIsZombie()) _scores[user->_pUserId()].isZombie = true;
    }
}

void RulesSeaCurse::UpdateRules() {
    RulesSeaEvent::UpdateRules();
    FollowConversions();
    UpdateHudSurvivorNo();
    // The time is added before the host is asked for, so the countdown runs on each machine and
    // one that becomes host later needn't begin again.
    if ((_zombieTimer += Time::Delta()) <= _zombieCountdown || !_isHost()) return;
    // The flag is set whatever the check finds, so a host looks once per match. The check keeps a
    // host that took over late from cursing a second user.
    if (!std::exchange(_hasFoundPatientZero, true) && !CheckForZombies()) FindPatientZero();
}

void RulesSeaCurse::FindPatientZero() {
    Users pirates = ControllerNetworkUsers::_pUsersWithBoatAssigned();
    std::erase_if(pirates, [](const Ref<UserData>& user) { return user->_pTeamId() != PLAYER_TEAM; });
    const Ref<UserData> patient = CollectionExtensions::GetRandom(pirates);
    if (!patient) return;
    if (_debug) Log::Info("Found zombie: " + patient->_pNickName());
    // Nothing is changed here, not even on the host: the curse takes effect through the message,
    // in the same order on all machines.
    ControllerNetworkGame::_pInstance()->MessageSend_GameManagersAll_TurnPatientZero(patient->_pUserId());
}

void RulesSeaCurse::OnShipDied(UserData& deceased, UserData* killer) {
    if (deceased._pIsUserLocalPlayer()) _playerHasDied = true;
    // Only sinkings by a zombie count, judged by the records and not by the ship's flag, which may
    // lag behind. Kills by pirates change nothing here.
    if (!killer || !IsZombie(*killer) || ControllerNetworkGame::_pIsOver()) return;
    ++_scores[killer->_pUserId()]._pZombieKills;
    // A zombie who is sunk adds to the killer's count but isn't cursed again, which would
    // overwrite the time he survived as a pirate.
    if (!IsZombie(deceased)) Curse(deceased, ControllerNetworkGame::_pInstance()->_pGameTime());
}

// Whoever begins late knows it by the ships' flags alone; all others don't wait for them: a sunk ship tells them once.
void RulesSeaCurse::FollowConversions() {
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        UserData* const user = ship->_pActorDataBoat()->_pUserData();
        if (!user) continue;
        // Asked at each update, so a ship that a zombie gets later is turned as well.
        if (IsZombie(*user) && !ship->_pActorDataBoat()->_pIsZombie()) ship->TurnToZombie();
        // The flag is tested first: the exchange marks the user as announced and must not happen
        // before his ship has turned. After that the lines below run once per user.
        if (!ship->_pActorDataBoat()->_pIsZombie() || std::exchange(_scores[user->_pUserId()].isAnnounced, true))
            continue;
        if (user->_pIsUserBot()) user->SetTeam(ZOMBIE_TEAM);
        if (user->_pTimeAlive() > 0) TellOfConversion(*user);  // nobody is told of the first one
    }
}

void RulesSeaCurse::TellOfConversion(const UserData& user) {
    MatchDisplay& hud = *MatchDisplay::Get();
    if (user._pIsUserLocalPlayer())
        return hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_CURSE_2.TITLE",
                                              "IN_GAME_MESSAGING.EVENT_CURSE_2.SUBTITLE");
    // A nickname may contain characters that rich text would read as markup, hence the escape.
    hud.ShowCurseMessage(Format(LocalisationFacade::Instance().GetString("IN_GAME_MESSAGING.EVENT_CURSE_4.TITLE"),
                                RichLabel::Escape(user._pNickName())));
}

void RulesSeaCurse::UpdateHudSurvivorNo() {
    // The new count is stored before the comparison, so the HUD and the message for the last
    // pirate follow a change and don't repeat each frame.
    const int before = std::exchange(_survivorCount, CheckForSurvivors());
    MatchDisplay& hud = *MatchDisplay::Get();
    if (_survivorCount == before) return;
    hud.SetCurseShipsRemaining(_survivorCount, _playerStartCount);
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (_survivorCount == 1 && player && player->_pTeamId() == PLAYER_TEAM && !_playerHasDied)
        hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_CURSE_3.TITLE",
                                       "IN_GAME_MESSAGING.EVENT_CURSE_3.SUBTITLE");
}

// ---- its end ----

bool RulesSeaCurse::IsOver() const { return RulesSeaEvent::IsOver() || CheckForSurvivors() == 0; }

// One pirate left is enough: 1 survivor against 7 zombies still wins for PLAYER_TEAM.
int RulesSeaCurse::FindWinner() const { return CheckForSurvivors() > 0 ? PLAYER_TEAM : ZOMBIE_TEAM; }

// Who is a pirate has survived to the end.
RulesSeaCurse::CurseScoreData RulesSeaCurse::ScoreOf(const UserData& user) const {
    const auto found = _scores.find(user._pUserId());
    CurseScoreData score = found == _scores.end() ? CurseScoreData() : found->second;
    // Filled into the copy only; the record keeps no time. In a match of 180 seconds a pirate gets
    // 180, and a zombie sunk at 60 gets 60.
    score._pSurvivalTime = user._pTeamId() == PLAYER_TEAM ? _ruleData._pGameTimer : user._pTimeAlive();
    return score;
}

float RulesSeaCurse::Score(const UserData& user) const {
    const CurseScoreData score = ScoreOf(user);
    return float(GameData::_pInstance()->GetCurseScore(score._pZombieKills, score._pSurvivalTime));
}

float RulesSeaCurse::Tally(const UserData& user) const {
    // A zombie without kills already has 0, so a pirate needs a value below it.
    return IsZombie(user) ? float(ScoreOf(user)._pZombieKills) : -1;
}
void RulesSeaCurse::TakeTally(UserData& user, float tally) {
    CurseScoreData& score = _scores[user._pUserId()];
    // Reverses Tally: -1 gives a pirate, 0 a zombie without kills, 3 a zombie with three. The
    // lower bound keeps the -1 from becoming a kill count.
    score.isZombie = tally >= 0;
    score._pZombieKills = std::max(int(tally), 0);
    // The team must follow the record, since survivors and survival time go by the team.
    user.SetTeam(score.isZombie ? ZOMBIE_TEAM : PLAYER_TEAM);
}

RewardBaseValues RulesSeaCurse::_pPlayersCurseRewards() const {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!player) return {};
    const CurseScoreData score = ScoreOf(*player);
    return GameData::_pInstance()->CombinedCursedRewards(score._pZombieKills, score._pSurvivalTime);
}

RewardChest RulesSeaCurse::GetEventReward(int place, bool isWinningTeam) const {
    return ControllerRewards::GetChestRewardFromCustomFinish(_pPlayersCurseRewards(), eGameModes::EVENTS, place, true,
                                                             isWinningTeam);
}

int RulesSeaCurse::TrophiesWon(const LeaderboardEntryUserData& player, int, bool, eArena arena) const {
    return GameData::_pInstance()->GetCurseScore(player._kills, float(player._timeAlive.TotalSeconds())) *
           GameData::ArenaMultiplier(arena);
}

std::string RulesSeaCurse::ScoreText(const UserData& user) const {
    // Relies on CompleteResults, which replaces the user's kills by those made as a zombie.
    return LocalisationFacade::Instance().PrintWhole(user._pNumKills());
}

// Each user's ships sunk as a zombie, and seconds as a pirate. The word of the end may come
// before the last ship has turned here.
void RulesSeaCurse::CompleteResults() {
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pUsersWithBoatAssigned()) {
        // Must come before ScoreOf, which goes by the team: a zombie still listed as a pirate
        // would be given the whole match as survival time.
        if (IsZombie(*user)) user->SetTeam(ZOMBIE_TEAM);
        const CurseScoreData score = ScoreOf(*user);
        user->_pNumKills(score._pZombieKills);
        user->_pTimeAlive(score._pSurvivalTime);
    }
}
