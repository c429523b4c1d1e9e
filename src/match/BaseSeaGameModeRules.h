// What a match is played by. Every way to fight is a data asset of a class derived from this one.
#pragma once

#include <vector>

#include "match/GameTypeConfig.h"
#include "progression/eGameTypes.h"
#include "runtime/core/Callback.h"
#include "runtime/core/DataAsset.h"
#include "runtime/rooms/RoomTable.h"
#include "ships/SeaMatch.h"

struct LeaderboardEntryUserData;
struct RewardChest;
struct TeamData;
enum class eArena;

// Its members that change during a match belong to the asset: StartGameMode sets them anew.
class BaseSeaGameModeRules : public DataAsset, public SeaRules {
    DESCRIBED(BaseSeaGameModeRules)
public:
    using GameModeData = ::GameModeData;

    eGameTypes _pGameType() const { return _gameType; }  // for statistics and achievements; nothing is decided by it
    const GameTypeConfig& GetGameTypeConfig() const { return _gameTypeConfig; }
    eObjective _pObjective() const override { return _objective; }
    const GameModeData& _pRuleData() const override { return _ruleData; }
    bool _pCanRespawn() const { return _ruleData._pCanRespawn(); }
    bool _pHasIslandGameplay() const { return _ruleData._pHasIslandGameplay; }
    bool _pLockBoats() const override { return _lockBoats; }

    // Tells all machines that the match is over, and who has won: a user, or a team in team games; -1: nobody.
    Callback<void(int)> _OnMatchEnded;

    // ---- the match calls these on every machine ----

    virtual void StartGameMode() = 0;
    virtual void ResumeGameMode() = 0;
    virtual void UpdateRules() = 0;  // each frame of play
    virtual void OnShipDied(UserData& deceased, UserData* killer) = 0;
    virtual void OnShipSpawned(int shipId) = 0;
    virtual void OnPlayerNumberChanged() = 0;
    virtual void OnRoomPropertiesUpdated(const RoomTable& changed) = 0;
    virtual void OnIslandTreasureWon(float /*delay*/) {}  // the treasure island can go, so many seconds later
    virtual void SetTeams();
    virtual void OnBotAdded() {}
    virtual void OnGameEnd() {}

    // On the host, each frame of play. True: it is over, and _OnMatchEnded has been called.
    virtual bool CheckEndCondition() = 0;
    virtual void CheckForHazard();

    // The best first; team -1: all.
    virtual std::vector<Ref<UserData>> GetResultsOrder(int team) const = 0;
    virtual int GetPlayersPosition(int team) const = 0;
    virtual void CompleteResults() {}  // before they are shown: what they tell of users and isn't known during play

    // What places go by, as the host has it in the end: it counts for all. Of users with ships.
    virtual float Tally(const UserData& user) const;
    virtual void TakeTally(UserData& user, float tally);

    // ---- what sets it apart ----

    virtual bool _pIsTutorial() const { return false; }  // it can't be left, and has no medals
    virtual TeamData GetTeamData(int team) const;
    virtual std::string ScoreText(const UserData& user) const;  // in the results; here: how long the ship lived

    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;

    // ---- what it brings; places are from 1, in the own team or among all ----

    virtual bool IsGoodPlace(int) const { return false; }                     // beside that of the winner
    virtual RewardChest GetEventReward(int place, bool isWinningTeam) const;  // as a weekly event
    virtual int TrophiesWon(const LeaderboardEntryUserData& player, int place, bool isWinningTeam, eArena arena) const;
    virtual int TrophiesLost(int place, bool isWinningTeam, eArena arena) const;

    virtual bool CheckGameTimer(float time) const { return _ruleData._pGameTimer > 0 && time > _ruleData._pGameTimer; }
    float GetNextHazardTime() const;  // seconds; one that never comes in modes without hazards

protected:
    static bool _isHost();
    static std::string PrintTime(float seconds);
    virtual int TeamOf(int place) const;  // at the start, of the user at that place among all by their ids

    eGameTypes _gameType = eGameTypes::NONE;
    GameModeData _ruleData;
    GameTypeConfig _gameTypeConfig;
    eObjective _objective = eObjective::NONE;
    bool _debug = true;  // tells its progress in the log

    float _hazardTimer = 0;
    bool _lockBoats = false;
};
