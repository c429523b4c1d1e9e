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

// Curse and deaths come to all machines in the same order, the flags of ships and the teams whenever they come.
bool RulesSeaCurse::IsZombie(const UserData& user) const {
    const auto found = _scores.find(user._pUserId());
    return found != _scores.end() && found->second.isCursed;
}

void RulesSeaCurse::Curse(UserData& user, float survivalTime) {
    _scores[user._pUserId()].isCursed = true;
    user._pTimeAlive(survivalTime);
}

int RulesSeaCurse::CheckForSurvivors() {
    return int(std::ranges::count(ControllerNetworkUsers::_pInstance()->_pFullUserList(), PLAYER_TEAM,
                                  [](const Ref<UserData>& user) { return user->_pTeamId(); }));
}

std::string RulesSeaCurse::Standing() const {
    const int cursed = int(ControllerNetworkUsers::_pInstance()->_pFullUserList().size()) - CheckForSurvivors();
    return Format("{0}  <color=#FFC83D>{1}</color>    {2}  <color=#FFC83D>{3}</color>",
                  GetTeamData(PLAYER_TEAM)._pNameLocalised(), CheckForSurvivors(),
                  GetTeamData(ZOMBIE_TEAM)._pNameLocalised(), cursed);
}

// Nobody wished to be cursed, but who has passed it on has had his share in it.
bool RulesSeaCurse::HasSomethingToCheer(int team) const {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    return team == PLAYER_TEAM || (player && ScoreOf(*player)._pZombieKills > 0);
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
    auto others = ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), DIST_AVOIDANCE, true, {ship._pIdActor()});
    SortNearestFirst(others);
    for (const ActorBoatInRange& other : others)
        if (other._actorLogicBoat->_pAllegiance() != ship._pAllegiance() &&
            other._actorLogicBoat->_pActorDataBoat()->_pIsZombie())
            return other._actorLogicBoat->transform();
    return nullptr;
}

// The cursed go after pirates whom they can't see, but one after each: who gets away from him has a rest.
Ref<Transform> RulesSeaCurse::FindGoal(const ActorLogicBoat& ship) const {
    constexpr float Seen = 100;  // metres
    const Ref<Transform> pirate = ship._pActorDataBoat()->_pIsZombie() ? FindNearestFoe(ship) : nullptr;
    if (!pirate || Distance(pirate->Position(), ship._pPosition()) <= Seen) return nullptr;
    const auto isNearer = [&](const Ref<ActorLogicBoat>& other) {
        return other->_pActorDataBoat()->_pIsZombie() && other->_pIsAlive() &&
               Distance(other->_pPosition(), pirate->Position()) < Distance(ship._pPosition(), pirate->Position());
    };
    return std::ranges::none_of(ActorDataBoat::_pListBoats(), isNearer) ? pirate : nullptr;
}

// ---- the match ----

void RulesSeaCurse::StartGameMode() {
    RulesSeaEvent::StartGameMode();
    _scores.clear();
    _zombieTimer = 0;
    _isAbout = false;
    _nextWarning = 0;
    _survivorCount = _playerStartCount = CheckForSurvivors();
    MatchDisplay::Get()->SetCurseShipsRemaining(_survivorCount, _playerStartCount);
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pActorVisBoat()) ship->_pActorVisBoat()->ToggleOutline(true, GetTeamData(PLAYER_TEAM)._color);
}

void RulesSeaCurse::UpdateRules() {
    RulesSeaEvent::UpdateRules();
    FollowConversions();
    UpdateHudSurvivorNo();
    if ((_zombieTimer += Time::Delta()) <= _zombieCountdown) return;
    _zombieTimer = 0;
    if (_isHost() && !CheckForZombies()) FindPatientZero();
}

void RulesSeaCurse::FindPatientZero() {
    Users pirates = ControllerNetworkUsers::_pUsersWithBoatAssigned();
    std::erase_if(pirates, [](const Ref<UserData>& user) { return user->_pTeamId() != PLAYER_TEAM; });
    const Ref<UserData> patient = CollectionExtensions::GetRandom(pirates);
    if (!patient) return;
    if (_debug) Log::Info("Found zombie: " + patient->_pNickName());
    ControllerNetworkGame::_pInstance()->MessageSend_GameManagersAll_TurnPatientZero(patient->_pUserId());
}

void RulesSeaCurse::OnShipDied(UserData& deceased, UserData* killer) {
    if (!killer || !IsZombie(*killer)) return;
    ++_scores[killer->_pUserId()]._pZombieKills;
    if (!IsZombie(deceased)) Curse(deceased, ControllerNetworkGame::_pInstance()->_pGameTime());
}

// A ship turns on the machine that sails it, which may be new to it. All others see its flag; of bots, not the team.
void RulesSeaCurse::FollowConversions() {
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        UserData* const user = ship->_pActorDataBoat()->_pUserData();
        if (!user) continue;
        if (IsZombie(*user) && ship->_pIsLocalActor() && !ship->_pActorDataBoat()->_pIsZombie()) ship->TurnToZombie();
        // The story of his sinking would hide it from the player: he is told when he is back.
        if (user->_pIsUserLocalPlayer() && !ship->_pIsAlive()) continue;
        if (!ship->_pActorDataBoat()->_pIsZombie() || std::exchange(_scores[user->_pUserId()].isKnownCursed, true))
            continue;
        if (user->_pIsUserBot()) user->SetTeam(ZOMBIE_TEAM);
        TellOfConversion(*user);
    }
}

static std::string Text(const char* key) { return LocalisationFacade::Instance().GetString(key); }

void RulesSeaCurse::TellOfConversion(const UserData& user) {
    MatchDisplay& hud = *MatchDisplay::Get();
    if (user._pIsUserLocalPlayer())
        return hud.ShowTurn("IN_GAME_MESSAGING.EVENT_CURSE_2.TITLE", Text("IN_GAME_MESSAGING.EVENT_CURSE_2.SUBTITLE"),
                            false);
    const std::string news =
        Format(Text("IN_GAME_MESSAGING.EVENT_CURSE_4.TITLE"), RichLabel::Escape(user._pNickName()));
    if (std::exchange(_isAbout, true)) return hud.ShowCurseMessage(news);
    hud.ShowBannerMessage(news, Text("IN_GAME_MESSAGING.EVENT_CURSE_FLEE"));
}

// Whoever is still a pirate, when one of the cursed comes near.
void RulesSeaCurse::WarnOfHunter() {
    constexpr float Near = 55;    // metres
    constexpr double Apart = 12;  // seconds
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || !own->_pIsAlive() || own->_pActorDataBoat()->_pIsZombie() || Time::Now() < _nextWarning) return;
    const Ref<Transform> hunter = FindDanger(*own);
    if (!hunter || Distance(hunter->Position(), own->_pPosition()) > Near) return;
    _nextWarning = Time::Now() + Apart;
    MatchDisplay::Get()->ShowWarning(Text("IN_GAME_MESSAGING.EVENT_CURSE_FLEE"), "", 2);
}

void RulesSeaCurse::UpdateHudSurvivorNo() {
    const int before = std::exchange(_survivorCount, CheckForSurvivors());
    MatchDisplay& hud = *MatchDisplay::Get();
    if (_survivorCount == before) return;
    hud.SetCurseShipsRemaining(_survivorCount, _playerStartCount);
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (_survivorCount == 1 && player && player->_pTeamId() == PLAYER_TEAM)
        hud.ShowTurn("IN_GAME_MESSAGING.EVENT_CURSE_3.TITLE",
                     LocalisationFacade::Instance().GetString("IN_GAME_MESSAGING.EVENT_CURSE_3.SUBTITLE"), true);
    else NameLastPirates();
}

// Whom all the others are after. For the player: the nearest first.
RulesSeaCurse::Users RulesSeaCurse::FindLastPirates() const {
    constexpr int Few = 3;
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (_survivorCount > Few || !own || !CheckForZombies()) return {};
    Users pirates = GetResultsOrder(PLAYER_TEAM);
    std::ranges::sort(pirates, {}, [&](const Ref<UserData>& pirate) {
        return Distance(pirate->_pActorAssigned()->_pPosition(), own->_pPosition());
    });
    return pirates;
}

void RulesSeaCurse::NameLastPirates() const {
    std::string names;
    for (const Ref<UserData>& pirate : FindLastPirates())
        names += (names.empty() ? "" : "    ") + RichLabel::Escape(pirate->_pNickName());
    if (!names.empty()) MatchDisplay::Get()->ShowWarning(GetTeamData(PLAYER_TEAM)._pNameLocalised(), names, 3);
}

void RulesSeaCurse::UpdateHud() {
    WarnOfHunter();
    Users pirates = FindLastPirates();
    Crown(pirates);
    std::erase_if(pirates, &UserData::_pIsUserLocalPlayer);
    MatchDisplay::Get()->ShowRival(pirates.empty() ? "" : pirates.front()->_pNickName(),
                                   pirates.size() < 2 ? "" : "+" + std::to_string(pirates.size() - 1),
                                   _gameTypeConfig._goalIcon);
}

// ---- its end ----

bool RulesSeaCurse::IsOver() const { return RulesSeaEvent::IsOver() || CheckForSurvivors() == 0; }

int RulesSeaCurse::FindWinner() { return CheckForSurvivors() > 0 ? PLAYER_TEAM : ZOMBIE_TEAM; }

// Who is a pirate has survived to the end.
RulesSeaCurse::CurseScoreData RulesSeaCurse::ScoreOf(const UserData& user) const {
    const auto found = _scores.find(user._pUserId());
    CurseScoreData score = found == _scores.end() ? CurseScoreData() : found->second;
    score._pSurvivalTime = user._pTeamId() == PLAYER_TEAM ? _ruleData._pGameTimer : user._pTimeAlive();
    return score;
}

float RulesSeaCurse::Score(const UserData& user) const {
    const CurseScoreData score = ScoreOf(user);
    constexpr float Kill = 0.01f, Second = 0.00003f;  // they decide between equals, one after the other
    return float(GameData::_pInstance()->GetCurseScore(score._pZombieKills, score._pSurvivalTime)) +
           Kill * float(score._pZombieKills) + Second * score._pSurvivalTime;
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
    return LocalisationFacade::Instance().PrintWhole(user._pNumKills());
}

// Each user's ships sunk as a zombie, and seconds as a pirate.
void RulesSeaCurse::CompleteResults() {
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pUsersWithBoatAssigned()) {
        const CurseScoreData score = ScoreOf(*user);
        user->_pNumKills(score._pZombieKills);
        user->_pTimeAlive(score._pSurvivalTime);
    }
}
