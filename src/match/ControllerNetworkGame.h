// Not built yet, but for what ships ask of it: the match at sea.
#pragma once

#include "match/BaseSeaGameModeRules.h"
#include "net/NetBehaviourTovak.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/Reward.h"

class FreeSailTreasureIsland;
class SeaSpawns;
class UserData;

// One in every arena, the same on all machines. Without one the static answers are neutral.
class ControllerNetworkGame : public ControllerBase<ControllerNetworkGame, NetBehaviourTovak> {
    DESCRIBED(ControllerNetworkGame)
public:
    enum class eState { WAITING_TO_START = 0, COUNTDOWN = 1, PLAYING = 2, GAME_OVER = 3, RESULTS = 4, NONE = 5 };

    static bool _pIsHost();
    static bool _pGamePlayActive() { return _pExists() && _pInstance()->_stateCurrent == eState::PLAYING; }
    static bool _pIsTeamGame();
    // Then ships hold still, and nobody can aim at them.
    static bool _pTreasureIslandRising() { return false; }
    static bool _pBoatsLockedInCurrentRules();

    static eArena _pCurrentArena() { return _pTrophyArenaAtStart(); }
    static eArena _pTrophyArenaAtStart() { return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId; }
    static bool _pGameActive() { return _pGamePlayActive(); }

    eState _pCurrentGameState() const { return _stateCurrent; }
    void SwitchToState(eState state) { _stateCurrent = state; }
    const Ref<BaseSeaGameModeRules>& _pCurrentGameRules() const { return _currentGameRules; }
    void _pCurrentGameRules(const Ref<BaseSeaGameModeRules>& rules) { _currentGameRules = rules; }
    eGameTypes _pCurrentGameType() const;
    Ref<FreeSailTreasureIsland> _pTreasureIsland() const { return nullptr; }

    // ---- what happens to ships and their sailors; killer -1: none ----

    // On every machine, by the ship's visual death.
    void OnBoatDeath(int actorIdDeceased, int actorIdKiller, bool manualLeave);
    void OnPlayerJoinedGame(UserData& user);
    void OnPlayerLeftGame(UserData& user);
    void LostConnection() {}

    // ---- where ships start: groups of places, by index ----

    Vec3 GetSpawnPointPosFromIndex(int index) const;  // zero when there is no such group
    Ref<Transform> GetSpawnPointFromIndex(int index, bool getIslandSpawn) const;
    Ref<Transform> GetRandomSpawnPointFromIndex(int index) const;
    void SpawnPointAvailabilityUpdate(int index, bool available);
    const std::vector<int>& _pSpawnPointIndexesAvailable() const { return _spawnPointIndexesAvailable; }

    // ---- chests ----

    std::vector<Reward> AwardIslandChests(int amount, int multiplier);
    void MessageSend_GameManagersOther_ResetChest(int idPickupArea);
    void MessageSend_GameManagersOther_PlaceSeaChest(int idPickupArea, Vec3 position);

    // ---- lines for the feed ----

    std::string GetFormattedKillMessage(const UserData& killer, const UserData& deceased) const;
    std::string GetFormattedSuicideMessage(const UserData& deceased) const;
    std::string GetFormattedLeaveMessage(const UserData& user) const;
    std::string GetFormattedFlagMessage(const UserData& player, const std::string& format) const;

    void OnCreation() override;

private:
    SeaSpawns* SpawnGroup(int index) const;

    std::vector<Ref<SeaSpawns>> _spawnPoints;  // authored; may have gaps

    eState _stateCurrent = eState::WAITING_TO_START;
    Ref<BaseSeaGameModeRules> _currentGameRules;
    std::vector<int> _spawnPointIndexesAvailable, _spawnPointIndexesUnavailable;  // the free ones in rising order
};
DESCRIBE_ENUM(ControllerNetworkGame::eState, WAITING_TO_START, COUNTDOWN, PLAYING, GAME_OVER, RESULTS, NONE)
