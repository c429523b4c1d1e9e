/*
 * Takes each machine through one island race, state by state. BuildStartOrder lists the users who
 * wait; the host then serves one a frame, and the others shorten their own lists as
 * OnCharacterAssigned tells them. When the list is empty EachFrame takes over: the host lets a
 * delay pass and sends the start, and the first reported finish sends the end. Both come back
 * through the server, so that all machines change state by the same message. SwitchToState alone
 * changes _stateCurrent and resets _stateTimer, so every change must go through it.
 */
#include "race/ControllerNetworkGameIsland.h"

#include "actors/MatchDisplay.h"
#include "engine/core/TimePrint.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "net/pools/PoolHubNetwork.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "race/StartingGrid.h"
#include "race/cameras/IslandRaceFollowCam.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/props/ObstacleInteractable.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "race/spectators/ControllerSpecatorEngagement.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/RichLabel.h"
#include "runtime/rooms/Rooms.h"

// The MessageReceive methods are called by name over the network: who renames one must change it
// here and in its Call line too.
DESCRIBE(ControllerNetworkGameIsland, NetBehaviourTovak, _debugForceLocalSpecter, _debugForceAllPlayersSpecter,
         _audioGroupAmbience, MessageReceive_GameManagerHost_StartMatch, MessageReceive_GameManagerWithWinner_EndMatch,
         MessageReceive_GameManagerTapper_SpecterTap)

namespace {

void Show(const char* screen) {
    if (const auto& screens = Facades<ScreenFacade>::Instance()) screens->ShowScreen(screen);
}
// Nothing else changes the screen when the results come.
bool IsPlayerOnWayHome() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    return screens && screens->_pMainScreenFlow()->_pIsTransitioning();
}

}  // namespace

// ---- questions ----

bool ControllerNetworkGameIsland::_pIsHost() { return _pExists() && NetworkConnectionManager::_pIsMaster(); }
float ControllerNetworkGameIsland::_pPingInSeconds() {
    return float(NetworkConnectionManager::_pPingTimeMs()) * 0.001f;
}

std::string ControllerNetworkGameIsland::_pGameTimePrint() const {
    // The ping is taken off, so the timer can be below zero just after the start: 0.05 s played
    // with a ping of 80 ms gives -0.03, shown as zero.
    return _pGameStarted() ? PrintMinutesAndSeconds(std::max(_pGameTimerPinged(), 0.f)) : "--:--";
}

Ref<UserData> ControllerNetworkGameIsland::_pWinner() const {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    return roster ? roster->GetUserDataFromNetworkId(_networkIdWinner) : nullptr;
}

// ---- life ----

void ControllerNetworkGameIsland::OnCreation() {
    _running = Ref<RunningMatch>(this);
    _camFollow = Object().GetBelow<IslandRaceFollowCam>(true);
    _camSpecter = Object().GetBelow<IslandRaceSpecterCam>(true);
    NetBehaviourTovak::OnCreation();
}

void ControllerNetworkGameIsland::OnDestruction() {
    if (_loopingAmbience) SoundFacade::StopLoopingAudioByAudioSource(_loopingAmbience);
    // OnEndGame has not run when the scene goes in the middle of play, so listeners get their end
    // here. From GAME_OVER on they have had it, and IsPlayed keeps it from coming twice.
    if (IsPlayed()) _OnGameEnd();
    ForgetMatch();
    NetBehaviourTovak::OnDestruction();
}

// The same users go on to the next match, also those who were sunk in the last one.
void ControllerNetworkGameIsland::ForgetMatch() const {
    if (!ControllerNetworkUsers::_pExists()) return;
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
        // Left set, this would keep the user out of BuildStartOrder in the next race.
        user->_pWasKilledAtSea(false);
        user->_pWonIslandRun(false);
        user->_pTimeAlive(0);
        user->_pNumKills(0);
        // -1 means no runner. With an old id CheckForLocalUserSpecterState would take a user
        // without a runner for a racer.
        user->_pAssignedActorId(-1);
    }
}

void ControllerNetworkGameIsland::OnStartInitialising() {
    if (!_audioGroupAmbience.empty()) _loopingAmbience = SoundFacade::PlayLoopingSFX(_audioGroupAmbience);
    if (const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser())
        user->SetCurrentEnvironment(eGameEnvironment::ISLAND);
    if (_stateCurrent != eState::POPULATING_ZORIVED) return;  // the start was told before this machine was ready for it
    Show("ScreenLoadingGeneric");
    // Who came later would find no runner.
    if (_pIsHost()) NetworkConnectionManager::_pInstance()->LockAndHideCurrentRoom();
    _initialisationState = InitialisationState::INITIALISING;
    _sentStartMessage = false;
    // The state stays the same; the call is made for BuildStartOrder and a fresh _stateTimer.
    SwitchToState(eState::POPULATING_ZORIVED);
}

InitialisationState ControllerNetworkGameIsland::OnUpdateInitialising() {
    // The list shrinks through AssignNextRunner on the host and through OnCharacterAssigned
    // elsewhere. With nobody to serve, the first update already finishes.
    if (_characterStartOrder.empty()) _initialisationState = InitialisationState::FINISHED;
    else if (!_pFinishedInit() && _pIsHost()) AssignNextRunner();
    return _initialisationState;
}

// ---- before the start ----

void ControllerNetworkGameIsland::BuildStartOrder() {
    _characterStartOrder.clear();
    if (!ControllerNetworkUsers::_pExists()) return;
    _characterStartOrder = ControllerNetworkUsers::_pInstance()->GetUsersOrderedByArrival();
    std::erase_if(_characterStartOrder, [this](const Ref<UserData>& user) {
        return user->_pWasKilledAtSea() || (_debugForceLocalSpecter && user->_pIsUserLocalPlayer()) ||
               (_debugForceAllPlayersSpecter && user->_pIsUserPlayer());
    });
    // The host may have begun before this machine was ready.
    const auto first = _characterStartOrder.begin();
    // OnCharacterAssigned counts in _numberAssignedActor even while the list is still empty. If
    // three runners were told before, the first three users are dropped here and the fourth is
    // next. The min keeps the erase inside a list that is shorter than the count.
    _characterStartOrder.erase(first, first + std::min(_numberAssignedActor, int(_characterStartOrder.size())));
}

// One in each frame; when there is none yet, again in the next.
void ControllerNetworkGameIsland::AssignNextRunner() {
    // The early returns leave the user at the front and the number as it is. An empty entry falls
    // through to the end and uses up its place at the start.
    const Ref<UserData> user = _characterStartOrder.front();
    if (user) {
        if (!PoolHubNetwork::_pExists()) return;
        const Ref<SceneObject> object =
            PoolHubNetwork::_pInstance()->RequestPooledObject(ePooledTypeNetwork::ACTOR_CHARACTER, true);
        const auto* const runner = object ? object->Get<ActorLogicCharacter>() : nullptr;
        if (!runner || !runner->_pActorMsgsCharacter() || !runner->_pActorMsgsCharacter()->_pNetView()) return;
        user->_pAssignedActorId(runner->_pIdActor());
        // The number goes out before it is raised, so the first runner is told 0, the front of the
        // grid.
        ControllerNetworkUsers::_pInstance()->InformOfCharacterAssignment(user->_pUserId(), runner->_pIdActor(),
                                                                          _numberAssignedActor);
        // Bots and the host's own runner stay with the host; another player's runner is handed to
        // his machine.
        if (!user->_pIsUserBot() && !user->_pIsLocalClient())
            runner->_pActorMsgsCharacter()->TransferOwnershipAfterDelay(Rooms::FindPlayer(user->_pUserId()));
    }
    _characterStartOrder.erase(_characterStartOrder.begin());
    ++_numberAssignedActor;
}

void ControllerNetworkGameIsland::OnCharacterAssigned(int userId, int actorId, int toldIndex) {
    const int spawnPointIndex = std::clamp(toldIndex, 0, MostPlayers);  // a host may tell anything
    const Ref<UserData> user = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(userId);
    if (user) user->_pAssignedActorId(actorId);
    // If the actor is not found on this machine, the user still has his id and the count below
    // still goes on.
    if (ActorLogicCharacter* const runner = ActorDataCharacter::FindActorLogicCharacter(actorId)) {
        constexpr float DELAY = 5;  // seconds of the race
        runner->_pNetworkIdOfUserInControl(userId);
        runner->_pSpawnPointIndexAssigned(spawnPointIndex);
        runner->OnNewNetworkOwnerSet(userId);
        runner->_pCurrentRacePos(spawnPointIndex + 1);
        const Ref<Transform> start = StartingGrid::_pExists()
                                         ? StartingGrid::_pInstance()->GetSpawnPointFromPlayerIndex(spawnPointIndex)
                                         : nullptr;
        // One up vector above the spawn point. Without a grid, or a place for this index, he stays
        // where he is.
        if (start) runner->Teleport(start->Position() + Vec3::Up(), start->Rotation());
        runner->BankInitialPosition();
        runner->_pActorVisCharacter()->SetUpTrackData();
        // The override counts for one runner: the exchange empties it, and the next one gets DELAY
        // again.
        runner->SetUpForCannonSpawn(
            std::exchange(ControllerNetworkUsers::_nextCannonSpawnDelayOverride, std::nullopt).value_or(DELAY));
    }
    // The host counts and shortens its list in AssignNextRunner; doing it here as well would skip
    // users.
    if (_pIsHost()) return;
    // Set from the told index, so a machine that becomes host goes on with the right place: after
    // index 2 the next is 3.
    _numberAssignedActor = spawnPointIndex + 1;
    if (!_characterStartOrder.empty()) _characterStartOrder.erase(_characterStartOrder.begin());
}

// ---- each frame ----

void ControllerNetworkGameIsland::EachFrame() {
    if (!_pFinishedInit()) return;
    _stateTimer += Time::Delta();
    using enum eState;
    // A machine that becomes host while it still waits in this state begins the delay anew.
    if (_stateCurrent == POPULATING_ZORIVED && _pIsHost() && PoolHubNetwork::_pExists() &&
        ControllerNetworkUsers::_pExists())
        SwitchToState(START_DELAY_HOST);
    else if (_stateCurrent == START_DELAY_HOST && _stateTimer > TIME_DELAY_HOST_START && !_sentStartMessage) {
        // Set before the call, because the state stays START_DELAY_HOST until the start has come
        // back through the server, and each frame until then would send another.
        _sentStartMessage = true;
        if (_pNetView())
            _pNetView()->Call("MessageReceive_GameManagerHost_StartMatch", CallTarget::ALL_VIA_SERVER, true);
    } else if (_stateCurrent == PLAYING) {
        _posUpdateTimer -= Time::Delta();
        if (_posUpdateTimer <= 0) UpdateCharacterPositions();
        _gameTimer += Time::Delta();
    } else if (_stateCurrent == GAME_OVER && _stateTimer >= TIME_DELAY_GAMEOVER) SwitchToState(RESULTS);
    // The first host may be lost before he has.
    if (_goesToSea && _pIsHost() && Rooms::RoomScene() != SCENE_AFTERWARDS)
        NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork(SCENE_AFTERWARDS);
}

void ControllerNetworkGameIsland::SwitchToState(eState newState) {
    _stateCurrent = newState;
    _stateTimer = 0;
    if (newState == eState::POPULATING_ZORIVED) BuildStartOrder();
    if (newState == eState::PLAYING) EnterPlay();
    if (newState == eState::RESULTS && !IsPlayerOnWayHome()) Show("ScreenIslandResults");
}

// Who came just as the host began has no runner.
void ControllerNetworkGameIsland::CheckForLocalUserSpecterState() {
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    // Users taken out by _debugForceAllPlayersSpecter are recognised by the -1, as they were given
    // no runner.
    _localPlayerSpecter =
        user && (user->_pWasKilledAtSea() || user->_pAssignedActorId() == -1 || _debugForceLocalSpecter);
}

void ControllerNetworkGameIsland::EnterPlay() {
    CheckForLocalUserSpecterState();
    if (const auto& engagement = ControllerSpecatorEngagement::_pInstance())
        engagement->SetUpInteractableObstacles(_localPlayerSpecter);
    if (_localPlayerSpecter && _camSpecter) {
        _camSpecter->Object().SetActive(true);
        SoundFacade::MakeAudioListenerTrackTransform(&_camSpecter->transform());
    }
    if (!_localPlayerSpecter && _camFollow) _camFollow->Object().SetActive(true);
    SoundFacade::PlayMusic("MUSIC_MISCHIEVOUS_DEEDS_30S_LOOP", 1);
    Show(_localPlayerSpecter ? "ScreenIslandSpectator" : "ScreenIslandPreStart");
    UpdateCharacterPositions();
    _OnGameStart();
}

// ---- who leads ----

void ControllerNetworkGameIsland::UpdateCharacterPositions() {
    _posUpdateTimer = TIME_BETWEEN_POSITION_UPDATE;
    _characterPositions.clear();
    if (!ControllerNetworkUsers::_pExists()) return;
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
        const Ref<ActorLogicCharacter> runner = user->_pActorAssigned().As<ActorLogicCharacter>();
        // Who is sunk, has no runner or has not started is left out and keeps the place he was
        // last given.
        if (!user->_pWasKilledAtSea() && runner && runner->_pHasStarted())
            _characterPositions.push_back({user, runner, runner->_pActorVisCharacter()->_pDistTrackSplineNorm()});
    }
    // Pairs compare the winner flag first and the distance second: a winner at 0.98 stays before
    // another at 0.99.
    const auto rank = [this](const RacePosition& position) {
        return std::pair(position._userData->_pUserId() == _networkIdWinner, position._raceDist);
    };
    std::ranges::stable_sort(_characterPositions, std::greater(), rank);
    // With an empty list the last leader stays known, and FinishRaceEarly would name him.
    if (!_characterPositions.empty()) _actorId1stPos = _characterPositions.front()._actor->_pIdActor();
    for (size_t i = 0; i < _characterPositions.size(); ++i) _characterPositions[i]._actor->_pCurrentRacePos(int(i) + 1);
    _OnCharacterPositionsChanged();
}

// ---- the end ----

void ControllerNetworkGameIsland::OnCharacterReachedFinishLine(int actorId) {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const Ref<UserData> user = roster ? roster->GetUserDataFromActorId(actorId) : nullptr;
    if (!user) return;
    // Each machine that sees the finish marks the runner and shows the news for itself; what ends
    // the race goes through the server.
    if (const auto runner = user->_pActorAssigned().As<ActorLogicCharacter>()) runner->SetFinished();
    // The news is rich text, so the name is escaped to keep its characters from being read as
    // markup.
    MatchDisplay::Get()->AddNews(
        Format(LocalisationFacade::Instance().GetString("SCREEN_RACE.FINISHED"), RichLabel::Escape(user->_pNickName())),
        eNewsIcon::NONE);
    // Several machines may send this, and for several runners; the receiver takes the first while
    // the race is played and drops the others.
    if (_pNetView())
        _pNetView()->Call("MessageReceive_GameManagerWithWinner_EndMatch", CallTarget::ALL_VIA_SERVER, true,
                          user->_pUserId());
}
void ControllerNetworkGameIsland::FinishRaceEarly() { OnCharacterReachedFinishLine(_actorId1stPos); }

// Of two who arrive at the same time the one whom the server names first has won.
void ControllerNetworkGameIsland::MessageReceive_GameManagerWithWinner_EndMatch(int winnerPlayerId) {
    if (IsPlayed()) OnEndGame(winnerPlayerId);
}

void ControllerNetworkGameIsland::OnEndGame(int winnerPlayerId) {
    // Must be set before UpdateCharacterPositions, whose ranking puts this user first even when
    // his distance is behind.
    _networkIdWinner = winnerPlayerId;
    SwitchToState(eState::GAME_OVER);
    UpdateCharacterPositions();  // the last ones are up to a second old
    const Ref<UserData> winner = _pWinner();
    // When the winner is no longer in the roster this is false, and the losing fanfare is played.
    const bool hasWon = winner && winner->_pIsUserLocalPlayer();
    if (winner) winner->_pWonIslandRun(true);
    SoundFacade::PlayMusic(hasWon ? "MUSIC_FANFARE_WIN" : "MUSIC_FANFARE_LOSE", 0, true, false);
    if (ControllerNetworkUsers::_pExists())
        for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList())
            if (!user->_pWasKilledAtSea() && user->_pHasActorAssigned()) user->_pTimeAlive(_gameTimer);
    // Comes last, so listeners find the winner, the places and the times filled in.
    _OnGameEnd();
}

// The others follow the host.
void ControllerNetworkGameIsland::GoToSea() { _goesToSea = _stateCurrent == eState::RESULTS; }

void ControllerNetworkGameIsland::ContinueFlow() {
    if (_stateCurrent != eState::RESULTS) return;
    // Leaves RESULTS before anything else, so a second call does nothing.
    SwitchToState(eState::NONE);
    ScreenHelper::DisconnectAndLoadTitle();
}

// ---- calls ----

void ControllerNetworkGameIsland::MessageReceive_GameManagerHost_StartMatch() {
    // NONE lies above PLAYING too, so a late or repeated start cannot bring back a race that is
    // over or has been left.
    if (_stateCurrent >= eState::PLAYING) return;
    _gameTimer = 0;
    _sentStartMessage = true;
    // Ends the initialising even when users still wait in the list, since EachFrame does nothing
    // until it is finished.
    _initialisationState = InitialisationState::FINISHED;
    SwitchToState(eState::PLAYING);
}

void ControllerNetworkGameIsland::OnLocalSpecterObstacleInteraciton(const Ref<ObstacleInteractable>& obstacle) {
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    const auto& engagement = ControllerSpecatorEngagement::_pInstance();
    if (!_localPlayerSpecter || !IsPlayed() || !obstacle || obstacle->_pIsControlled() || !user || !engagement ||
        !engagement->ValidateObstacleUniqueId(obstacle->_pIdUniqueOverNetwork()))
        return;
    const int userId = user->_pUserId(), obstacleId = obstacle->_pIdUniqueOverNetwork();
    // The call goes to the others, and the line after it runs the same handler here, so the tapper
    // need not wait for the network.
    if (_pNetView())
        _pNetView()->Call("MessageReceive_GameManagerTapper_SpecterTap", CallTarget::OTHERS, false, userId, obstacleId);
    MessageReceive_GameManagerTapper_SpecterTap(userId, obstacleId);
}

void ControllerNetworkGameIsland::MessageReceive_GameManagerTapper_SpecterTap(int userId, int obstacleId) {
    if (IsPlayed() && ControllerSpecatorEngagement::_pExists())
        ControllerSpecatorEngagement::_pInstance()->OnObstacleTappedByNetworkUser(userId, obstacleId);
}

// ---- who leaves ----

void ControllerNetworkGameIsland::OnPlayerLeftGame(UserData& user) {
    const Ref<ActorLogicCharacter> runner = user._pActorAssigned().As<ActorLogicCharacter>();
    // The host alone returns the runner; otherwise each machine would do it.
    if (_pIsHost() && runner) runner->ReturnActor();
    std::erase_if(_characterPositions, [&](const RacePosition& position) { return position._userData == &user; });
    _OnCharacterPositionsChanged();
    _OnUserLeft(user);
    if (!_localPlayerSpecter)
        MatchDisplay::Get()->AddNews(ControllerNetworkGame::GetFormattedLeaveMessage(user), eNewsIcon::DISCONNECTION);
}
