/*
 * Supplies what the modes share: dealing out teams, timing hazards, the goal a ship is pointed to,
 * score texts and tallies, and rewards and trophies. The results follow from the authored rule
 * data, above all from whether it is a team game. Derived modes override the virtual methods where
 * they differ.
 */
#include "match/BaseSeaGameModeRules.h"

#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "match/NearestThing.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/ControllerRewards.h"
#include "progression/GameData.h"
#include "runtime/core/DateTime.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/PickupBoat.h"

DESCRIBE(BaseSeaGameModeRules, DataAsset, _gameType, _ruleData, _gameTypeConfig, _objective, _debug)

bool BaseSeaGameModeRules::_isHost() { return ControllerNetworkGame::_pIsHost(); }

// All machines deal the teams out in the same order, so that nobody has to wait for word from the others. What a
// player's own machine says later counts.
void BaseSeaGameModeRules::SetTeams() {
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    if (!roster) return;
    int place = 0;
    for (const Ref<UserData>& user : roster->GetOrderedUsersByID()) {
        user->SetTeam(TeamOf(place++));
        Log::Info("Team assigned: " + std::to_string(user->_pTeamId()));
    }
    // Comes after the loop, when all users on the roster have their teams.
    MatchDisplay::Get()->ShowTeamColours();
}

// Deals in turn: with 2 teams, places 0, 1, 2, 3 get teams 0, 1, 0, 1. Without teams the greatest
// number of players takes the place of the team count, so places below it get a team each. A count
// of 0 gives the place itself and avoids a division by zero.
int BaseSeaGameModeRules::TeamOf(int place) const {
    const int teams = _ruleData._pIsTeamGame ? _ruleData._pMaxTeams : GameData::_pInstance()->_pNumberPlayersMax();
    return teams > 0 ? place % teams : place;
}

void BaseSeaGameModeRules::CheckForHazard() {
    if (!_ruleData._pHasEnvironmentHazard) return;
    // The timer must have been set from GetNextHazardTime before: at its initial 0, the first
    // check would bring a hazard at once.
    _hazardTimer -= Time::Delta();
    if (_hazardTimer > 0) return;
    // Drawn anew even if there is no network game to tell, so the hazard isn't tried again in each
    // frame.
    _hazardTimer = GetNextHazardTime();
    if (ControllerNetworkGame::_pExists()) ControllerNetworkGame::_pInstance()->TriggerHazard(true);
}

float BaseSeaGameModeRules::GetNextHazardTime() const {
    // A time so long that a timer set to it doesn't run out in a match.
    if (!_ruleData._pHasEnvironmentHazard) return std::numeric_limits<float>::max();
    return Random::Float(_ruleData._pMinTimeBetweenHazard, _ruleData._pMaxTimeBetweenHazard);
}

// ---- what sets it apart ----

TeamData BaseSeaGameModeRules::GetTeamData(int team) const {
    return GameData::_pInstance()->GetTeamData(eTeamId(team));
}

// Minutes and two digits of seconds: 75 seconds read 1:15.
std::string BaseSeaGameModeRules::ScoreText(const UserData& user) const { return PrintTime(user._pTimeAlive()); }
std::string BaseSeaGameModeRules::PrintTime(float seconds) { return ToText(TimeSpan::FromSeconds(seconds), "m\\:ss"); }

Ref<Transform> BaseSeaGameModeRules::FindGoal(const ActorLogicBoat& ship) const {
    if (_pIsTutorial()) return nullptr;
    NearestThing nearest(ship._pPosition(), NearestThing::AROUND);
    // Pickups are weighed in all modes but the tutorial; coins compete with them only in endless
    // ones, and the nearer wins.
    nearest.Consider(PickupBoat::_pPickupsActive());
    if (_pIsEndless()) nearest.Consider(BoatCoinDrop::_pCollectableBoatCoins());
    return nearest.place;
}

// Goes together with TakeTally: a mode that counts something other than kills must override both,
// or the host's figure ends up in the wrong place.
float BaseSeaGameModeRules::Tally(const UserData& user) const { return float(user._pNumKills()); }
void BaseSeaGameModeRules::TakeTally(UserData& user, float tally) { user._pNumKills(int(tally)); }

// ---- what it brings ----

RewardChest BaseSeaGameModeRules::GetEventReward(int place, bool isWinningTeam) const {
    return ControllerRewards::GetChestRewardFromEventFinish(place, _ruleData._pIsTeamGame, isWinningTeam);
}

int BaseSeaGameModeRules::TrophiesWon(const LeaderboardEntryUserData&, int place, bool isWinningTeam,
                                      eArena arena) const {
    // Checked before the place, since a place within a losing team brings nothing.
    if (_ruleData._pIsTeamGame && !isWinningTeam) return 0;
    // Places count from 1, the table from 0: place 1 asks for position 0.
    return GameData::_pInstance()->TrophiesWonInArenaAtPosition(place - 1, arena, _ruleData._pIsTeamGame);
}

// Without teams the loss goes by arena and place. In team games the winners lose nothing; once
// there is a winner, the others lose by arena alone, whatever their place.
int BaseSeaGameModeRules::TrophiesLost(int place, bool isWinningTeam, eArena arena) const {
    const GameData& data = *GameData::_pInstance();
    if (!_ruleData._pIsTeamGame) return data.TrophiesLostOnDeathInArenaAtPosition(place - 1, arena);
    if (isWinningTeam) return 0;
    // Nobody has won, or not yet: the player leaves early.
    return ControllerNetworkGame::_pHasWinner() ? data.TrophiesLostOnDeathInArena(arena)
                                                : data.TrophiesLostOnDeathInArenaAtPosition(place - 1, arena, true);
}
