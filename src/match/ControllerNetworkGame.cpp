/*
 * Takes a sea match from its preparation through countdown and play to its end and the way home.
 * Until OnStartInitialising has finished, EachFrame does nothing; from then on it acts on
 * _stateCurrent, which StartMatch, the countdown and GameOver change through SwitchToState. In
 * play the host alone tells clock and chests and checks the end condition, and the rules report
 * the end through the callback set in BindRules. _outcome collects the result and is cleared by
 * StartMatch.
 */
#include "match/ControllerNetworkGame.h"

#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "engine/core/Extensions.h"
#include "engine/core/PlaneExtensions.h"
#include "engine/core/TimePrint.h"
#include "islands/IslandData.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerPowerUpsInArea.h"
#include "match/FreeSailTreasureIsland.h"
#include "match/SeaSpawns.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "net/pools/PoolHubNetwork.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ScreenTint.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "weather/ControllerBattleArea.h"
#include "weather/ControllerWindDirection.h"

DESCRIBE(ControllerNetworkGame, NetBehaviourTovak, _perimeterRadiusStart, _perimeterRadiusMin, _perimeterTimePerShrink,
         _perimeterShrinkParametric, _stormFXVolume, _sqrDistIntoStormMax, _spawnPoints, _audioGroupAmbience,
         _autoPopulateWithBots, _autoPopulateDelay, _autoPopulateCountdown, _aloneDelay, _aloneCountdown,
         _startCountdownSecs, MessageReceive_GameManagerHost_StartMatch, MessageReceive_GameManagerHost_EndMatch,
         MessageReceive_GameManagerHost_TriggerHazard, MessageRecieve_GameManagersHost_TurnPatientZero,
         MessageReceive_GameManagerWithWinner_TreasureReached, MessageReceive_GameManagerAny_TakeChest,
         MessageReceive_GameManagerAny_ResetChest, MessageReceive_GameManagerAny_PlaceSeaChest,
         MessageReceive_GameManagerAny_PlaceLandChest, MessageReceive_GameManagerMaster_PowerUpDataChange)

// ---- questions ----

bool ControllerNetworkGame::_pIsHost() { return _pExists() && NetworkConnectionManager::_pIsMaster(); }

// False while there is no controller or no rules are bound, so it can be asked outside a match
// too.
bool ControllerNetworkGame::_pIsTeamGame() {
    return _pExists() && _pInstance()->_currentGameRules && _pInstance()->_currentGameRules->_pRuleData()._pIsTeamGame;
}

eGameModes ControllerNetworkGame::GameMode() const { return ControllerGameRules::_pInstance()->_pCurrentGameMode(); }
const SeaRules* ControllerNetworkGame::Rules() const { return _currentGameRules.Get(); }

bool ControllerNetworkGame::IsTreasureIslandRising() const {
    return _runningIsland && _runningIsland->_pCurrentIslandState() == RisingIsland::eIslandState::RISING;
}

std::string ControllerNetworkGame::_pGameTimePrint() const {
    if (!_pGameStarted()) return "--:--";
    // The ping is taken off, milliseconds turned to seconds: a clock at 95 s with a ping of 200 ms
    // prints 94.8 s.
    return PrintMinutesAndSeconds(_clock._pSeconds() - float(NetworkConnectionManager::_pPingTimeMs()) * 0.001f);
}

Ref<UserData> ControllerNetworkGame::LocalUser() const { return ControllerNetworkUsers::_pLocalPlayerUser(); }

Ref<ActorLogicBoat> ControllerNetworkGame::LocalShip() const { return ActorDataBoat::FindLocalPlayerBoat(); }

// ---- before the match ----

void ControllerNetworkGame::BeforeCreation() {
    ControllerBase::BeforeCreation();
    // Only the object that _pInstance() answers after the base's part registers itself; a second
    // one leaves both pointers alone.
    if (_pInstance() == this) _running = _seaMatch = this;
}

// The chosen rules may be null, which leaves the type at NONE. Otherwise they get this object's
// handler, so the end they decide on goes out through MessageSend_GameManagersAll_EndMatch.
void ControllerNetworkGame::BindRules() {
    _currentGameRules = ControllerGameRules::_pInstance()->GetCurrentRules()._rules;
    if (_currentGameRules)
        _currentGameRules->_OnMatchEnded = {this, &ControllerNetworkGame::MessageSend_GameManagersAll_EndMatch};
    _currentGameType = _currentGameRules ? _currentGameRules->_pGameType() : eGameTypes::NONE;
}

// The order matters: PrepareFor binds the rules that the border part reads further down, and the
// state turns FINISHED only after the last set-up, since EachFrame waits for that.
void ControllerNetworkGame::OnStartInitialising() {
    const eGameModes mode = GameMode();
    const Ref<GameData> data = GameData::_pInstance();
    _currentArena = data->GetArenaForMode(mode);
    _trophyArenaAtStart = ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId;
    _powerUpsInArea = Object().GetBelow<ControllerPowerUpsInArea>(true);
    if (const Ref<UserData> user = LocalUser()) {
        const auto level = [](const std::string& id) {
            return ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(id);
        };
        user->SetCurrentEnvironment(eGameEnvironment::SEA);
        user->SetCurrentLoadoutLevels(level(ControllerLoadout::_pCrew1InternalId()),
                                      level(ControllerLoadout::_pCrew2InternalId()),
                                      level(ControllerLoadout::_pShipInternalId()));
    }
    MatchDisplay::Get()->ForgetPowerUps();
    MatchDisplay::Get()->ShowOnlyBanners(false);
    const auto treasures = SceneObject::FindAll<FreeSailTreasureIsland>(true);
    _runningIsland = treasures.empty() ? nullptr : treasures.front();
    PrepareFor(mode);
    if (!_audioGroupAmbience.empty()) _loopingAmbience = SoundFacade::PlayLoopingSFX(_audioGroupAmbience, transform());

    if (ControllerBattleArea::_pExists()) {
        ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
        area.SetUp(_perimeterRadiusStart, _perimeterRadiusMin, _perimeterTimePerShrink, _perimeterShrinkParametric);
        // Whoever comes late takes the steps that the others have seen.
        const int* const steps = Rooms::Properties().Find<int>(KEY_BORDER_PROGRESS);
        // A stored 3 gives SetCurrentStep(2). Without the property, or if the border doesn't
        // shrink, the area stays as SetUp left it.
        if (steps && _currentGameRules && _currentGameRules->_pRuleData()._pIsShrinkingBoundary)
            area.SetCurrentStep(*steps - 1);
    }
    if (ControllerWindDirection::_pExists()) ControllerWindDirection::_pInstance()->SetUp();
    _chests.SetUp();
    _initialisationState = InitialisationState::FINISHED;
    // The flag is cleared as it is read, so a pending start is carried out once. StartMatch resets
    // _clock and _outcome, so whatever FollowHost may put there has to come after it.
    if (!std::exchange(_isStartPending, false)) return;
    StartMatch();
    FollowHost();
}

// Sets the state directly: SwitchToState would return early if it were WAITING_TO_START already,
// and leave the timer running.
void ControllerNetworkGame::PrepareFor(eGameModes mode) {
    BindRules();
    _stateCurrent = eState::WAITING_TO_START;
    _stateTimer = 0;
    _hasAutoLaunched = false;
    _hasLockedRoom = mode == eGameModes::FTUE;  // there it is hidden from the start
    WaitForNextBot(_autoPopulateDelay, _aloneDelay);
    Moments::_OnMatchPrepared();
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    if (mode == eGameModes::FTUE) {
        // Only the host makes the bot, or each machine would add its own.
        if (_pIsHost()) ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, true);
    } else if (screens && mode == eGameModes::FREE_MODE) screens->ShowNoScreen(true, false);
    else if (screens && screens->FindScreen("ScreenLobbySeaBattle"))
        screens->ShowScreen("ScreenLobbySeaBattle", true, false);
}

// ---- the match ----

void ControllerNetworkGame::SwitchToState(eState state) {
    // A repeated switch neither restarts the timer nor runs BeginPlay a second time.
    if (_stateCurrent == state) return;
    _stateCurrent = state;
    _stateTimer = 0;
    if (state == eState::PLAYING) BeginPlay();
}

void ControllerNetworkGame::EachFrame() {
    if (_initialisationState != InitialisationState::FINISHED) return;
    _stateTimer += Time::Delta();
    if (_pGameStarted()) _clock.CountMissed();
    const size_t users = size_t(ControllerNetworkUsers::_pNumberUsersInRoom());
    // Compares with the old count and stores the new one in one go: when 5 users become 4 the
    // rules are told once, and the next frame is quiet.
    if (std::exchange(_previousPlayerCount, users) != users && _currentGameRules)
        _currentGameRules->OnPlayerNumberChanged();
    switch (_stateCurrent) {
        case eState::WAITING_TO_START:
            // The host goes through UpdateHostWaiting on the free sea too; only the others start
            // by themselves there, once their ship exists.
            if (_pIsHost()) UpdateHostWaiting();
            // On the free sea nobody waits for the others.
            else if (GameMode() == eGameModes::FREE_MODE && LocalShip()) StartMatch();
            break;
        case eState::COUNTDOWN: _startCountDown.Update(); break;
        case eState::PLAYING: Play(); break;
        case eState::GAME_OVER:
            // The timer went back to zero on entering GAME_OVER, so the delay counts from the end
            // of the match.
            if (_stateTimer >= TIME_DELAY_GAMEOVER) LeaveThroughResults();
            break;
        case eState::NONE:  // on the way home, which is free once all is saved
            if (!TovakEngine::SaveSlotFacade::_pIsCurrentSlotSaving()) ScreenHelper::_pInstance()->ReadyToLoad();
            break;
        default: break;
    }
    if (_loopingAmbience && !_loopingAmbience->IsPlaying()) _loopingAmbience->Play();
}

// Readies a fresh match, then goes straight into play on the free sea and through the countdown
// elsewhere. On the free sea the rules and teams come before the switch, because BeginPlay runs
// within it. Elsewhere the countdown's callback does the switching, and EachFrame updates the
// countdown only in the state COUNTDOWN.
void ControllerNetworkGame::StartMatch() {
    // If _isOver stayed set from an earlier match, GameOver would return early in this one.
    _outcome = {};
    _clock = {};
    const Ref<GameData> data = GameData::_pInstance();
    data->_noMove = data->_noAttack = false;
    PrepareIslands();
    if (_powerUpsInArea) _powerUpsInArea->SetUpForUse();
    ControllerPlayerStats::RegisterCrewMemberUsed(ControllerLoadout::_pCrew1InternalId());
    ControllerPlayerStats::RegisterCrewMemberUsed(ControllerLoadout::_pCrew2InternalId());
    ControllerPlayerStats::RegisterShipUsed(ControllerLoadout::_pShipInternalId());
    MatchDisplay::Get()->OnGameStart();
    if (GameMode() == eGameModes::FREE_MODE) {
        if (_currentGameRules) {
            _currentGameRules->StartGameMode();
            _currentGameRules->SetTeams();
        }
        return SwitchToState(eState::PLAYING);
    }
    _startCountDown.StartCountdown(_startCountdownSecs, [this] { SwitchToState(eState::PLAYING); });
    SwitchToState(eState::COUNTDOWN);
    MatchDisplay::Get()->Appear();
    MatchDisplay::Get()->ShowMiniMap(true);
    if (const Ref<ActorLogicBoat> ship = LocalShip())
        ControllerCamera::Show(ship->transform(), eCameraMods::SHIP_FOLLOW);
    if (_currentGameRules) _currentGameRules->StartGameMode();
}

// In a battle royale there is nothing to fetch from them, and whoever is ashore can't be hurt: it would never end.
void ControllerNetworkGame::PrepareIslands() const {
    if (!IslandData::_pExists()) return;
    for (const Ref<ControllerIslandHop>& island : IslandData::_pInstance()->_pChestIslands()) {
        if (!island) continue;
        island->ResetIslandForRepeatUse();
        // Written either way, so an island that was locked for a ranked match opens again in the
        // other modes.
        island->_pIsLocked(GameMode() == eGameModes::RANKED_MODE);
    }
}

// False if the arena has no such island.
bool ControllerNetworkGame::TriggerShowIsland() { return _runningIsland && _runningIsland->RaiseIsland(); }
void ControllerNetworkGame::TriggerSinkIsland() {
    if (_runningIsland) _runningIsland->SinkIsland();
}

void ControllerNetworkGame::BeginPlay() {
    if (_pIsHost()) SetRoomProperties();
    _chests.Recall();
    // The list is taken out before its effects run, so one that adds to _toldTooSoon reaches the
    // new list and doesn't upset this loop.
    for (const auto& effect : std::exchange(_toldTooSoon, {})) effect();
    const bool isFreeSea = GameMode() == eGameModes::FREE_MODE;
    if (!isFreeSea) {
        SoundFacade::PlayOneShotSFX("GAME_STARTING_BELL");
        if (const Ref<ActorLogicBoat> ship = LocalShip())
            ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, false);
    }
    // Holds for a player who had already sunk for good when play begins on this machine; they get
    // the spectator's view.
    const bool onlyWatches = IsSinkingFinal() && LocalUser() && LocalUser()->_pWasKilledAtSea();
    MatchDisplay& hud = *MatchDisplay::Get();
    if (isFreeSea) hud.Appear();
    hud.ShowMiniMap(true);
    hud._pPlayerKills("0");
    hud.SetShipRemaining(ControllerNetworkUsers::_pNumberUsersInRoom());
    if (onlyWatches) hud._pSpectatorMode(true);
    if (onlyWatches) ControllerCamera::SwitchToMod(eCameraMods::SPECTATE);
}

// The host tells the clock before this frame's time is added, and checks the end only after
// UpdateRules, so that the check sees what this frame has changed. As the host alone checks, one
// machine decides the end for all.
void ControllerNetworkGame::Play() {
    if (_pIsHost()) {
        _clock.Tell();
        _chests.Tell();
        UpdateHostPlaying();
    }
    if (_currentGameRules) {
        _currentGameRules->UpdateRules();
        if (_pIsHost()) _currentGameRules->CheckEndCondition();
    }
    _clock.Advance(Time::Delta());
    UpdateStormEffect();
}

// The deeper the player is in the storm, the darker it gets.
void ControllerNetworkGame::UpdateStormEffect() {
    if (!_stormFXVolume) return;
    const Ref<ActorLogicBoat> ship = LocalShip();
    float weight = 0;
    if (_stateCurrent == eState::PLAYING && ship && ship->_pIsAlive() &&
        ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS)) {
        // A difference of squares: with a radius of 100 and a ship at 110 it is 12100 - 10000 =
        // 2100. With _sqrDistIntoStormMax at 4200 the weight is 0.5, and from 4200 on it stays 1.
        // The lower bound keeps it just above zero at the border.
        const float beyond =
            std::abs(Extensions::SqrMagnitudeXZ(ship->_pPosition()) - ControllerBattleArea::_pRadiusCurrentSqrd());
        weight = Clamp(beyond, 0.1f, _sqrDistIntoStormMax) / _sqrDistIntoStormMax;
    }
    // Set even when zero, so the picture clears once the ship is back inside or sunk, or play is
    // over.
    _stormFXVolume->SetWeight(weight);
}

// Books a sinking on this machine: time alive and kills, the local player's statistics, the notice
// of it, and then the rules, which thus find the kill already counted. Once the match is over,
// kills and time alive stay as they are, but the rest still runs. A ship without a user is
// ignored.
void ControllerNetworkGame::OnBoatDeath(int actorIdDeceased, int actorIdKiller, bool manualLeave) {
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    const Ref<UserData> deceased = roster ? roster->GetUserDataFromActorId(actorIdDeceased) : nullptr;
    // The others have gone with the line: whoever sinks now has not outlived them.
    const bool isCutOff = Rooms::CanMeetOthers() && !Rooms::IsInRoom();
    if (!deceased || isCutOff) return;
    const bool isLocal = deceased->_pIsUserLocalPlayer(), isOver = _pIsOver();  // then all keep the host's count
    if (isLocal) RegisterDistanceSailed();
    if (IsSinkingFinal()) {
        deceased->_pWasKilledAtSea(true);
        if (!isOver) deceased->_pTimeAlive(_pGameTime());
        if (isLocal) MatchDisplay::Get()->ForgetPowerUps();
        if (isLocal && !manualLeave) _outcome._hasPlayerDiedBR = true;
    }
    if (manualLeave) {
        ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actorIdDeceased);
        if (ship && ship->_pActorVisBoat()) ship->_pActorVisBoat()->RecallIslandHopper(true);
    }

    // Neither -1 nor the ship's own id gives anyone a kill. An id that belongs to no user leaves
    // killer null as well, and then no notice goes out.
    const Ref<UserData> killer = actorIdKiller != -1 && actorIdKiller != actorIdDeceased
                                     ? roster->GetUserDataFromActorId(actorIdKiller)
                                     : nullptr;
    if (killer) {
        if (!isOver) killer->_pNumKills(killer->_pNumKills() + 1);
        if (killer->_pIsUserLocalPlayer()) ControllerPlayerStats::RegisterShipDestroyed();
    }
    // Of the ghost ship's victims nobody is told.
    if (killer || actorIdKiller == -1 || actorIdKiller == actorIdDeceased)
        TellOfDeath(deceased, killer.Get(), actorIdKiller, manualLeave);
    if (_currentGameRules) _currentGameRules->OnShipDied(*deceased, killer.Get());
    // Counts the bots that are still to go: each bot that sinks uses up one, and at 0 they stay.
    // It comes last, since deceased is needed until here.
    if (deceased->_pIsUserBot() && _removeDeadBots > 0) {
        --_removeDeadBots;
        ReturnBot(*deceased);
    }
}

// ---- its end ----

bool ControllerNetworkGame::IsSinkingFinal() const { return _currentGameRules && !_currentGameRules->_pCanRespawn(); }

// Books the end once, however often it is called. _winningTeamId has to be set before
// HasOwnTeamWon is asked, and the place before the rewards. The state changes early, so that
// UpdateStormEffect further down no longer finds PLAYING and clears the storm.
void ControllerNetworkGame::GameOver(int winner) {
    if (_powerUpsInArea && _pIsHost()) _powerUpsInArea->ShutDown();
    if (_outcome._isOver || _outcome._givenEventRewards) return;
    SwitchToState(eState::GAME_OVER);
    _outcome._isOver = true;
    TakeCounts();
    const Ref<UserData> winnerUser = FindWinner(winner);
    // In a team game winner is the team itself; else it is a user id, and the team is that user's,
    // or -1 if nobody is found.
    _outcome._winningTeamId = _pIsTeamGame() ? winner : winnerUser ? winnerUser->_pTeamId() : -1;
    _outcome._placeAtEnd = FindPlaceAtEnd();
    AwardPlayerRewardsEvents(_outcome._placeAtEnd, HasOwnTeamWon());
    const bool hasWon = winnerUser && winnerUser == LocalUser();
    if (hasWon) ControllerPlayerStats::RegisterEventWon();
    const eGameModes mode = GameMode();
    if ((mode == eGameModes::EVENTS || mode == eGameModes::RANKED_MODE) && _currentGameType != eGameTypes::NONE)
        ControllerPlayerStats::RegisterEventCompleted(_currentGameType);
    UpdateStormEffect();
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship && ship->_pActorVisBoat()) ship->_pActorVisBoat()->ClearLinks();
    ShowEnd(_pIsTeamGame() ? HasOwnTeamWon() : hasWon, winnerUser);
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    // Whoever is still afloat has no time yet and gets the length of the match; times already set
    // are kept.
    if (roster && IsSinkingFinal())
        for (const Ref<UserData>& user : roster->_pFullUserList())
            if (!user->_pWasKilledAtSea() && user->_pTimeAlive() <= 0) user->_pTimeAlive(_pGameTime());
    SettleResults();
    if (PoolHubNetwork::_pInstance()) PoolHubNetwork::_pInstance()->ClearBufferedMessages();
}

// A team is named by its number, and its best player stands for it; else it is the user who has won.
Ref<UserData> ControllerNetworkGame::FindWinner(int winner) const {
    const bool isTeam = _pIsTeamGame(), hasNobodyScored = isTeam && winner < 0;
    if (!_currentGameRules || hasNobodyScored) return nullptr;
    // For a team the first in its order is the answer at once; otherwise everybody is searched for
    // the user id.
    for (const Ref<UserData>& user : _currentGameRules->GetResultsOrder(isTeam ? winner : -1))
        if (isTeam || user->_pUserId() == winner) return user;
    return nullptr;
}

int ControllerNetworkGame::FindPlaceAtEnd() const {
    constexpr int BehindAll = 100;
    if (!_currentGameRules) return BehindAll;
    if (_pIsTeamGame()) return _currentGameRules->GetPlayersPosition(-1);
    // Places count from 1, so index 0 gives first place. Whoever isn't in the order gets 100.
    const auto order = _currentGameRules->GetResultsOrder(-1);
    const auto own = std::ranges::find(order, LocalUser());
    return own == order.end() ? BehindAll : int(own - order.begin()) + 1;
}

// Relies on _winningTeamId, which GameOver sets first. Without teams it is false, even for the
// winner.
bool ControllerNetworkGame::HasOwnTeamWon() const {
    const Ref<UserData> local = LocalUser();
    return _pIsTeamGame() && local && local->_pTeamId() == _outcome._winningTeamId;
}

void ControllerNetworkGame::ShowEnd(bool hasWon, const Ref<UserData>& winner) const {
    const Ref<ActorLogicProject> ship = winner ? winner->_pActorAssigned() : nullptr;
    if (ship && ship->_pIsAlive()) ControllerCamera::Show(ship->transform(), eCameraMods::PAN, true);
    // A good place by the rules' own measure gets the winner's fanfare too, even without a win.
    const bool isGood = hasWon || (_currentGameRules && _currentGameRules->IsGoodPlace(_outcome._placeAtEnd));
    SoundFacade::PlayOneShotSFX("GAME_FINISHING_BELL");
    SoundFacade::PlayMusic(isGood ? "MUSIC_FANFARE_WIN" : "MUSIC_FANFARE_LOSE", 0, true, false);
    MatchDisplay& hud = *MatchDisplay::Get();
    hud.ShowMiniMap(false);
    hud.OnGameOver();
}

void ControllerNetworkGame::OnDestruction() {
    // Ends the loop that OnStartInitialising began; EachFrame, which restarts it when it stops, no
    // longer runs for this object.
    if (_loopingAmbience) SoundFacade::StopLoopingAudioByAudioSource(_loopingAmbience);
    _chests.PutAway();
}
