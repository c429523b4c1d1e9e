// The race on foot, the same on all machines of a room. The host gives everybody who was not sunk a runner and starts it;
// the first who reaches the finish ends it.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "net/NetBehaviourTovak.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Event.h"

class ActorLogicCharacter;
class AudioSource;
class IslandRaceFollowCam;
class IslandRaceSpecterCam;
class ObstacleInteractable;
class UserData;

// One in the scene of a race, with both cameras below it.
class ControllerNetworkGameIsland : public ControllerBase<ControllerNetworkGameIsland, NetBehaviourTovak>,
                                    public InitialisationProxy::ITarget,
                                    public RunningMatch {
    DESCRIBED(ControllerNetworkGameIsland)
public:
    enum class eState {
        POPULATING_ZORIVED = 0,
        START_DELAY_HOST = 1,
        PLAYING = 2,
        GAME_OVER = 3,
        RESULTS = 4,
        NONE = 5
    };

    static constexpr const char* SCENE_AFTERWARDS = "Sea_Arena_Tropical_TropicalSands";
    // Seconds: from the last runner's coming to the start, from the end to the results, between two looks at who leads.
    static constexpr float TIME_DELAY_HOST_START = 5, TIME_DELAY_GAMEOVER = 3, TIME_BETWEEN_POSITION_UPDATE = 1;

    struct RacePosition {
        Ref<UserData> _userData;
        Ref<ActorLogicCharacter> _actor;
        float _raceDist = 0;  // 0 at the start, 1 at the end
    };

    static inline Event<> _OnGameStart, _OnGameEnd, _OnCharacterPositionsChanged;
    static inline Event<UserData&> _OnUserLeft;  // during the race

    // ---- questions; without a race the answers are neutral ----

    static bool _pIsHost();
    static bool _pGamePlayActive() { return _pExists() && _pInstance()->_stateCurrent == eState::PLAYING; }
    static bool _pGamePlayStarted() { return _pExists() && _pInstance()->_pGameStarted(); }  // it may be over

    eState _pStateCurrent() const { return _stateCurrent; }
    bool _pGameStarted() const { return _stateCurrent >= eState::PLAYING && _stateCurrent <= eState::RESULTS; }
    const std::vector<RacePosition>& _pCharacterPositions() const { return _characterPositions; }  // the first leads
    bool _pIsLocalPlayerASpecter() const { return _localPlayerSpecter; }
    Ref<UserData> _pWinner() const;  // none before the end, or when he has left
    static float _pPingInSeconds();
    float _pGameTime() const { return _pGameStarted() ? _gameTimer : 0; }  // seconds
    float _pGameTimerPinged() const { return _gameTimer - _pPingInSeconds(); }
    std::string _pGameTimePrint() const;  // "01:15"

    // ---- the race ----

    void UpdateCharacterPositions();
    void OnCharacterReachedFinishLine(int actorId);                                     // by each machine that sees it
    void FinishRaceEarly();                                                             // who leads has won
    void OnLocalSpecterObstacleInteraciton(const Ref<ObstacleInteractable>& obstacle);  // has been tapped
    void GoToSea();       // all together, after the results; the host leads the way
    void ContinueFlow();  // home, from the results
    bool SimulateEnding() const { return false; }

    void MessageReceive_GameManagerHost_StartMatch();
    void MessageReceive_GameManagerWithWinner_EndMatch(int winnerPlayerId);
    void MessageReceive_GameManagerTapper_SpecterTap(int userId, int obstacleId);

    void OnPlayerLeftGame(UserData& user) override;
    void OnCharacterAssigned(int userId, int actorId, int spawnPointIndex) override;

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override;
    bool _pFinishedInit() const { return _initialisationState == InitialisationState::FINISHED; }

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

protected:
    bool IsPlayed() const override { return _stateCurrent == eState::PLAYING; }
    bool IsOnHost() const override { return _pIsHost(); }
    float SecondsPlayed() const override { return _pGameTime(); }
    eGameModes GameMode() const override { return eGameModes::CUSTOM_GAME; }

private:
    void SwitchToState(eState newState);
    void EnterPlay();
    void BuildStartOrder();
    void AssignNextRunner();
    void CheckForLocalUserSpecterState();
    void OnEndGame(int winnerPlayerId);
    void ForgetMatch() const;

    // Authored. For those who try the race: they watch though they were not sunk.
    bool _debugForceLocalSpecter = false, _debugForceAllPlayersSpecter = false;
    std::string _audioGroupAmbience;

    int _numberAssignedActor = 0;  // also the place at the start of the next
    int _networkIdWinner = -1, _actorId1stPos = -1;
    bool _sentStartMessage = false, _localPlayerSpecter = false;
    float _gameTimer = 0, _stateTimer = 0, _posUpdateTimer = TIME_BETWEEN_POSITION_UPDATE;  // seconds
    eState _stateCurrent = eState::POPULATING_ZORIVED;
    Ref<AudioSource> _loopingAmbience;
    std::vector<Ref<UserData>> _characterStartOrder;  // who still waits for a runner
    Ref<IslandRaceFollowCam> _camFollow;
    Ref<IslandRaceSpecterCam> _camSpecter;
    std::vector<RacePosition> _characterPositions;
    bool _goesToSea = false;
};
