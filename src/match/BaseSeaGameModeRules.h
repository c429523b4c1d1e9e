// What a match is played by. Every way to fight is a data asset of a class derived from this one.
#pragma once

#include <vector>

#include "progression/eGameTypes.h"
#include "runtime/core/Callback.h"
#include "runtime/core/DataAsset.h"
#include "runtime/rooms/RoomTable.h"

class UserData;

// Its members that change during a match belong to the asset: StartGameMode sets them anew.
class BaseSeaGameModeRules : public DataAsset {
    DESCRIBED(BaseSeaGameModeRules)
public:
    struct GameModeData {
        DESCRIBED(GameModeData)

        float _pGameTimer = 0;      // seconds; 0 or less: no limit
        float _pRespawnTimer = -1;  // seconds; negative: a ship that sinks stays away
        float _pMaxPlayers = 16;
        bool _pIsShrinkingBoundary = false, _pIsBoundaryPain = false;
        bool _pIsTeamGame = false;
        bool _pHasIslandGameplay = false;  // shops, chests and pirates on land
        int _pMaxTeams = 0;
        bool _pHasEnvironmentHazard = false;
        float _pMinTimeBetweenHazard = 0, _pMaxTimeBetweenHazard = 0;  // seconds
    };

    eGameTypes _pGameType() const { return _gameType; }
    const GameModeData& _pRuleData() const { return _ruleData; }
    bool _pCanRespawn() const { return _ruleData._pRespawnTimer >= 0; }
    bool _pHasIslandGameplay() const { return _ruleData._pHasIslandGameplay; }
    bool _pLockBoats() const { return _lockBoats; }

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
    virtual void SetTeams();
    virtual void OnBotAdded() {}
    virtual void OnGameEnd() {}

    // On the host, each frame of play. True: it is over, and _OnMatchEnded has been called.
    virtual bool CheckEndCondition() = 0;
    virtual void CheckForHazard();

    // The best first; team -1: all.
    virtual std::vector<Ref<UserData>> GetResultsOrder(int team) = 0;
    virtual int GetPlayersPosition(int team) = 0;

    virtual bool CheckGameTimer(float time) const { return _ruleData._pGameTimer > 0 && time > _ruleData._pGameTimer; }
    float GetNextHazardTime() const;  // seconds; one that never comes in modes without hazards

protected:
    static bool _isHost();
    virtual int TeamOf(int place) const;  // at the start, of the user at that place among all by their ids

    eGameTypes _gameType = eGameTypes::NONE;
    GameModeData _ruleData;
    bool _debug = true;  // tells its progress in the log

    float _hazardTimer = 0;
    bool _lockBoats = false;
};
