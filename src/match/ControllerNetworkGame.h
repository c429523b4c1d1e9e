// The match at sea, the same on all machines of a room; the host decides what must happen once.
#pragma once

#include <functional>
#include <memory>
#include <set>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "match/BaseSeaGameModeRules.h"
#include "match/CountdownTimer.h"
#include "match/MatchClock.h"
#include "match/SeaChests.h"
#include "net/NetBehaviourTovak.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/Reward.h"
#include "ships/SeaMatch.h"

class AudioSource;
class ControllerPowerUpsInArea;
class ActorLogicBoat;
class FreeSailTreasureIsland;
class ScreenTint;
class SeaSpawns;
class UserData;
enum class eGameModes;

// One in every arena. Without one the static answers are neutral.
class ControllerNetworkGame : public ControllerBase<ControllerNetworkGame, NetBehaviourTovak>,
                              public InitialisationProxy::ITarget,
                              public SeaMatch {
    DESCRIBED(ControllerNetworkGame)
public:
    enum class eState { WAITING_TO_START = 0, COUNTDOWN = 1, PLAYING = 2, GAME_OVER = 3, RESULTS = 4, NONE = 5 };

    static constexpr float TIME_DELAY_GAMEOVER = 3;  // seconds from the end to the results
    // In the room: the seconds played, the next step of its storm, from 1, and where its treasure island is.
    static constexpr const char *KEY_CURRENT_GAME_TIME = "SBGT", *KEY_BORDER_PROGRESS = "SBBP";
    static constexpr const char *KEY_CURRENT_ISLAND_STATE = "SBIS", *KEY_CURRENT_ISLAND_PROGRESS = "SBIP";

    static inline Event<> _OnContinueFlow;  // the player has seen the results

    static bool _pIsHost();
    static bool _pGamePlayActive() { return _pExists() && _pInstance()->_stateCurrent == eState::PLAYING; }
    static bool _pGameActive() { return _pGamePlayActive(); }
    static bool _pIsOver() { return _pExists() && _pInstance()->_outcome._isOver; }  // for all, not only for who leaves
    static bool _pHasWinner() { return _pExists() && _pInstance()->_outcome._winningTeamId >= 0; }
    static bool _pIsTeamGame();

    eState _pCurrentGameState() const { return _stateCurrent; }
    bool _pGameStarted() const { return _stateCurrent >= eState::COUNTDOWN && _stateCurrent <= eState::RESULTS; }
    // Whoever leaves gets and loses what it has brought him, until he has seen the results.
    bool _pHasBegun() const { return _stateCurrent >= eState::PLAYING && _stateCurrent <= eState::RESULTS; }
    const Ref<BaseSeaGameModeRules>& _pCurrentGameRules() const { return _currentGameRules; }
    eGameTypes _pCurrentGameType() const { return _currentGameType; }
    const Ref<FreeSailTreasureIsland>& _pTreasureIsland() const { return _runningIsland; }  // most arenas have one
    float _pGameTime() const { return _pGameStarted() ? float(_clock._pSeconds()) : 0; }    // seconds of play
    std::string _pGameTimePrint() const;
    MatchClock& _pClock() { return _clock; }

    // ---- what happens to ships and their sailors; killer -1: none ----

    // On every machine, by the ship's visual death.
    void OnBoatDeath(int actorIdDeceased, int actorIdKiller, bool manualLeave) override;
    void OnFlagTaken(const UserData& user) override;
    void OnPlayerJoinedGame(UserData& user) override;
    void OnPlayerLeftGame(UserData& user) override;
    void OnBotJoinedGame(UserData& bot) override;
    void OnBotLeftGame(UserData& bot) override;
    void OnBoatAssigned(int userId, int actorId, int spawnPointIndex) override;

    // ---- the treasure island, on this machine ----

    bool TriggerShowIsland();  // false: there is none, or it is there already
    void TriggerSinkIsland();

    // ---- leaving ----

    void ShowRewardsAndQuit();
    void LostConnection();  // the game comes back after the line has been given up
    void ContinueFlow();    // from the results

    // ---- the host's part; false: this machine is not the host, or it is too late ----

    bool HostRequestedStartGame();
    bool HostRequestedFullGame();  // bots come first, if this is a match to which they come by themselves
    bool CheckAllUsersHaveActors() const;
    void TriggerHazard(bool randomSpawn);
    void ReturnBot(UserData& bot);
    // For those who make the game.
    bool SimulateEnding();  // all but one ship sink
    void DebugHazard();     // at its first place

    // ---- where ships start: groups of places, by index ----

    Vec3 GetSpawnPointPosFromIndex(int index) const override;
    Ref<Transform> GetSpawnPointFromIndex(int index, bool getIslandSpawn) const;
    Ref<Transform> GetRandomSpawnPointFromIndex(int index) const;
    void SpawnPointAvailabilityUpdate(int index, bool available) override;

    // ---- chests ----

    std::vector<Reward> AwardIslandChests(int amount, int multiplier) override;
    std::vector<Reward> AwardRunningReward(int userId);

    // ---- to all machines ----

    void MessageSend_GameManagersAll_StartMatch();
    void MessageSend_GameManagersAll_EndMatch(int winner);
    void MessageSend_GameManagersAll_TriggerHazard(int spawnPoint);
    void MessageSend_GameManagersAll_TurnPatientZero(int userId);
    void MessageSend_GameManagersAll_TreasureReached(int userId);
    void MessageSend_GameManagersAll_PowerUpDataChange(const std::string& data);
    void MessageSend_GameManagersAll_TakeChest(int idPickupArea, int idShip, Vec3 position) override;
    // These act here at once.
    void MessageSend_GameManagersOther_ResetChest(int idPickupArea) override;
    void MessageSend_GameManagersOther_PlaceSeaChest(int idPickupArea, Vec3 position) override;
    void MessageSend_GameManagersOther_PlaceLandChest(int idPickupArea, Vec3 position);

    void MessageReceive_GameManagerHost_StartMatch();
    void MessageReceive_GameManagerHost_EndMatch(int winner);
    void MessageReceive_GameManagerHost_TriggerHazard(int spawnPoint);
    void MessageRecieve_GameManagersHost_TurnPatientZero(int userId);
    void MessageReceive_GameManagerWithWinner_TreasureReached(int userId);
    void MessageReceive_GameManagerAny_TakeChest(int idPickupArea, int idShip, Vec3 position);
    void MessageReceive_GameManagerAny_ResetChest(int idPickupArea);
    void MessageReceive_GameManagerAny_PlaceSeaChest(int idPickupArea, Vec3 position);
    void MessageReceive_GameManagerAny_PlaceLandChest(int idPickupArea, Vec3 position);
    void MessageReceive_GameManagerMaster_PowerUpDataChange(const std::string& data);

    void SetRoomProperties();
    void SetIslandProgress(float progress);

    // ---- lines for the feed ----

    static std::string GetFormattedKillMessage(const UserData& killer, const UserData& deceased);
    static std::string GetFormattedSuicideMessage(const UserData& deceased);
    static std::string GetFormattedLeaveMessage(const UserData& user);
    static std::string GetFormattedFlagMessage(const UserData& player, const std::string& format);

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

    void BeforeFirstFrame() override { BindRules(); }
    void EachFrame() override;
    void OnQuit() override;
    void OnDestruction() override;
    void OnServiceDisconnected(RoomCause cause) override;
    void OnRoomPropertiesChanged(const RoomTable& changed) override;

private:
    void BeforeCreation() override;

    // ---- what others may ask about any match ----

    bool IsPlayed() const override { return _stateCurrent == eState::PLAYING; }
    bool IsOnHost() const override { return _pIsHost(); }
    float SecondsPlayed() const override { return _pGameTime(); }
    eGameModes GameMode() const override;
    const SeaRules* Rules() const override;
    eArena Arena() const override { return _currentArena; }
    eArena TrophyArenaAtStart() const override { return _trophyArenaAtStart; }
    bool HasTreasureIsland() const override { return bool(_runningIsland); }
    bool IsTreasureIslandRising() const override;

    void BindRules();
    void SwitchToState(eState state);
    void PrepareFor(eGameModes mode);
    void StartMatch();
    void BeginPlay();
    void FollowHost();
    void OncePlayed(std::function<void()> effect);
    void Play();
    void UpdateStormEffect();
    void PrepareIslands() const;
    bool IsSinkingFinal() const;  // no ship comes back
    void GameOver(int winner);
    Ref<UserData> FindWinner(int winner) const;
    int FindPlaceAtEnd() const;
    bool HasOwnTeamWon() const;
    void ShowEnd(bool hasWon, const Ref<UserData>& winner) const;
    void TellCounts() const;
    void TakeCounts();

    // _Host
    void UpdateHostWaiting();
    void UpdateBotsBeforeStart();
    bool IsFilledWithBots() const;
    void FillWithBots();
    void AssignNextShip();
    void UpdateHostPlaying();
    bool LaunchOnce();
    void WaitForNextBot(float longest, float longestAlone);

    // _End
    void AwardPlayerRewardsEvents(int place, bool isWinningTeam);
    int PlaceNow() const;  // from 1
    int TrophiesLost();
    int SettleWithPlayer();  // answers the trophies that he has lost
    void RegisterDistanceSailed();
    void TellOfTreasure();
    void SettleResults();
    void ShowResultsScreen();
    void LeaveThroughResults();
    void OnConnectionLostDismissed();

    Ref<UserData> LocalUser() const;
    Ref<ActorLogicBoat> LocalShip() const;  // none while the player has none

    // _Spawns
    SeaSpawns* SpawnGroup(int index) const;
    std::vector<int> FreeSpawnGroups() const;
    void BringIn(ActorLogicBoat& ship, const UserData* user, int spawnPointIndex);

    // _News
    void TellOfDeath(const Ref<UserData>& deceased, const UserData* killer, int actorIdKiller, bool manualLeave);

    // Authored.
    float _perimeterRadiusStart = 100, _perimeterRadiusMin = 20;  // of the battle area, metres
    float _perimeterTimePerShrink = 30;                           // seconds
    float _perimeterShrinkParametric = 0.2f;                      // share of the first radius
    Ref<ScreenTint> _stormFXVolume;                               // may be missing
    float _sqrDistIntoStormMax = 1500;                            // where it is full
    std::vector<Ref<SeaSpawns>> _spawnPoints;                     // may have gaps
    std::string _audioGroupAmbience;                              // empty: none
    bool _autoPopulateWithBots = true;
    float _autoPopulateDelay = 6, _autoPopulateCountdown = 2;  // seconds at most to the first bot, and to each further
    float _aloneDelay = 0.3f, _aloneCountdown = 0.05f;         // the same when nobody else can come
    float _startCountdownSecs = 3;

    eState _stateCurrent = eState::WAITING_TO_START;
    float _stateTimer = 0;  // seconds
    MatchClock _clock;
    CountdownTimer _startCountDown;
    bool _isStartPending = false;                     // it came before the arena was ready
    std::vector<std::function<void()>> _toldTooSoon;  // by those who play already
    Ref<BaseSeaGameModeRules> _currentGameRules;
    eGameTypes _currentGameType = eGameTypes::NONE;
    eArena _currentArena = eArena::TROPICAL_SANDS, _trophyArenaAtStart = eArena::TROPICAL_SANDS;
    size_t _previousPlayerCount = 0;
    Ref<AudioSource> _loopingAmbience;

    bool _hasAutoLaunched = false, _hasLockedRoom = false;
    float _autoPopulateTimer = 0;  // seconds to the next bot
    int _removeDeadBots = 0;       // players have come, so many bots go when they sink

    std::set<int> _spawnPointIndexesUnavailable;
    SeaChests _chests;
    Ref<ControllerPowerUpsInArea> _powerUpsInArea;
    Ref<FreeSailTreasureIsland> _runningIsland;
    float _islandProgress = 0;

    // What comes of the match. Each begins without any of it.
    struct Outcome {
        bool _hasToldEnd = false;  // as the host
        bool _isOver = false;
        int _winningTeamId = -1;          // that of the winner, where each fights alone
        int _placeAtEnd = 0;              // in the results, from 1; 0: none yet
        bool _hasPlayerDiedBR = false;    // his ship was sunk, and does not come back
        bool _givenEventRewards = false;  // the player has got what his place brings
        std::vector<RewardChest> _chestsAwardedToPlayer;
        std::function<void()> _showResults;  // as they stood in the end
    } _outcome;
};
DESCRIBE_ENUM(ControllerNetworkGame::eState, WAITING_TO_START, COUNTDOWN, PLAYING, GAME_OVER, RESULTS, NONE)
