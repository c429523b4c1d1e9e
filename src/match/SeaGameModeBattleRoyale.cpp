/*
 * Runs a match from a list of remaining users down to its end. StartGameMode fills the list,
 * OnShipDied thins it through TakeOut and then asks CheckEndCondition, which ends the match on the
 * host alone. UpdateRules drives the island by the shared clock, the wait until a sunk player
 * watches the others and, on the host, the hazard of the last duel. The final order comes from
 * sorting the users, while a sunk player's place is the length of the list just after the death.
 */
#include "match/SeaGameModeBattleRoyale.h"

#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatSinker.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(SeaGameModeBattleRoyale, BaseSeaGameModeRules, _hasIslandGameplay, _islandShowAfterSecs, _islandSinkDelay,
         _islandStaysSecs, _spectateOffset)

void SeaGameModeBattleRoyale::StartGameMode() {
    if (_debug) Log::Info("Start game mode...");
    _playersDeathPosition = -1;
    _remainingBoats = ControllerNetworkUsers::_pUsersWithBoatAssigned();
    _spectateWaitTime = 0;
    _islandSinksAt = -1;
    _islandTriggered = _hasShownHazard = _lockBoats = false;
    _hazardTimer = GetNextHazardTime();
    if (ControllerBattleArea::_pExists()) ControllerBattleArea::_pInstance()->EnableStorm();
    if (const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat())
        ControllerCamera::Show(ship->transform(), eCameraMods::SHIP_FOLLOW);
    const int count = int(_remainingBoats.size());
    MatchDisplay& hud = *MatchDisplay::Get();
    hud.SetShipRemaining(count, count);
    hud._pPlayerKills("0");
    hud.UpdateHudForGameMode();
}

void SeaGameModeBattleRoyale::ResumeGameMode() {
    if (_debug) Log::Info("Resume Game mode...");
    // Whoever resumes takes the island for shown already, which keeps UpdateIsland from raising it
    // again, and has it sink after the short delay, by default 2.5 seconds.
    _islandTriggered = true;
    _islandSinksAt = ControllerNetworkGame::_pInstance()->_pGameTime() + _islandSinkDelay;
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    _remainingBoats = roster ? roster->_pFullUserList() : std::vector<Ref<UserData>>();
    if (!_pCanRespawn())
        std::erase_if(_remainingBoats, [](const Ref<UserData>& user) { return user->_pWasKilledAtSea(); });
}

void SeaGameModeBattleRoyale::UpdateRules() {
    if (_hasIslandGameplay) UpdateIsland();
    // Fires once for each death: afterwards the wait is 0, and the first test fails until
    // OnShipDied sets it anew.
    if (!_pCanRespawn() && _spectateWaitTime > 0 && (_spectateWaitTime -= Time::Delta()) <= 0) WatchOthers();
    if (_isHost()) CheckForHazard();
}

// By the clock that all machines share: whoever began late or stood still would sail through it.
void SeaGameModeBattleRoyale::UpdateIsland() {
    ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    if (!_islandTriggered && game._pGameTime() > _islandShowAfterSecs) {
        // There is one try only, whatever TriggerShowIsland returns. The stay counts from the
        // planned time and not from now: by default 20 + 45 = 65, also on a machine that gets here
        // late.
        _islandTriggered = true;
        if (game.TriggerShowIsland()) _islandSinksAt = _islandShowAfterSecs + _islandStaysSecs;
    }
    // While the island is still rising the due time is kept, so the sinking is tried again on the
    // next frame.
    if (_islandSinksAt < 0 || game._pGameTime() < _islandSinksAt || ControllerNetworkGame::_pTreasureIslandRising())
        return;
    _islandSinksAt = -1;
    if (_debug) Log::Info("Trigger sink island delay...");
    game.TriggerSinkIsland();
}

void SeaGameModeBattleRoyale::SinkIslandAfter(float seconds) {
    const float now = ControllerNetworkGame::_pInstance()->_pGameTime();
    // Can only bring the sinking forward: at 50 with 65 due, a delay of 5 gives 55 and one of 20
    // leaves 65. If none is due, none is started.
    if (_islandSinksAt >= 0) _islandSinksAt = std::min(_islandSinksAt, now + seconds);
}

void SeaGameModeBattleRoyale::WatchOthers() {
    _spectateWaitTime = 0;
    ControllerCamera::SwitchToMod(eCameraMods::SPECTATE);
    MatchDisplay::Get()->_pSpectatorMode(true);
}

bool SeaGameModeBattleRoyale::CheckEndCondition() {
    // A ship can sink before the match begins.
    if (!_isHost() || !ControllerNetworkGame::_pGamePlayActive()) return false;
    const Ref<ControllerNetworkGame>& game = ControllerNetworkGame::_pInstance();
    // With two or more left only the game timer can end the match. A winner is named just when one
    // is left; none, or several at the end of time, give -1.
    if (_remainingBoats.size() >= 2 && !CheckGameTimer(game->_pGameTime())) return false;
    _OnMatchEnded(_remainingBoats.size() == 1 ? _remainingBoats.front()->_pUserId() : -1);
    return true;
}

void SeaGameModeBattleRoyale::TakeOut(const UserData& deceased) {
    // Where ships can respawn nobody is struck off. Else the list is walked from the back, so an
    // erase shifts only entries already seen. Empty entries and users marked as killed go too, the
    // latter unless just one is left at that moment.
    if (!_pCanRespawn())
        for (size_t i = _remainingBoats.size(); i-- > 0;) {
            const Ref<UserData>& user = _remainingBoats[i];
            if (!user || user->_pUserId() == deceased._pUserId() ||
                (user->_pWasKilledAtSea() && _remainingBoats.size() > 1))
                _remainingBoats.erase(_remainingBoats.begin() + int(i));
        }
    MatchDisplay::Get()->SetShipRemaining(int(_remainingBoats.size()));
}

void SeaGameModeBattleRoyale::OnShipDied(UserData& deceased, UserData*) {
    const bool isLocal = deceased._pIsUserLocalPlayer();
    const size_t before = _remainingBoats.size();
    TakeOut(deceased);
    // Read after TakeOut, so the player no longer counts: with three others left the place is 3,
    // the fourth from 0.
    if (isLocal) _playersDeathPosition = int(_remainingBoats.size());
    // The end is checked first, so on the host a death that ends the match starts no wait for
    // watching.
    if (!CheckEndCondition() && isLocal) {
        const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
        const bool sinks = ship && ship->_pActorVisBoat() && ship->_pActorVisBoat()->_pBoatSinker();
        _spectateWaitTime = (sinks ? ship->_pActorVisBoat()->_pBoatSinker()->_pSinkTime() : 0) + _spectateOffset;
        SoundFacade::PlayOneShotSFX("GAME_PLAYER_DIE");
    }
    // Without the look at the count before, a later call with two still left would show the banner
    // again.
    const bool isDuelNew = _remainingBoats.size() == 2 && before > 2;  // or somebody who only watched has left
    if (isDuelNew && _playersDeathPosition < 0 && ControllerCamera::_pCurrentModType() != eCameraMods::SPECTATE)
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_BR_2.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_BR_2.SUBTITLE");
}

std::vector<Ref<UserData>> SeaGameModeBattleRoyale::GetResultsOrder(int) const {
    std::vector<Ref<UserData>> users = ControllerNetworkUsers::_pUsersWithBoatAssigned();
    std::ranges::sort(users, [](const Ref<UserData>& a, const Ref<UserData>& b) { return *a < *b; });
    return users;
}

// The winner outlived the second also where both went down together.
void SeaGameModeBattleRoyale::CompleteResults() {
    const std::vector<Ref<UserData>> users = GetResultsOrder(-1);
    if (!users.empty()) users.front()->_pTimeAlive(users.front()->_pTimeAlive() + 1);
}

int SeaGameModeBattleRoyale::GetPlayersPosition(int team) const {
    const Ref<UserData> local = ControllerNetworkUsers::_pLocalPlayerUser();
    const bool isOver = ControllerNetworkGame::_pIsOver();
    // It stays until all have the host's count, also when the line is lost and with it the player's own entry.
    if (_playersDeathPosition >= 0 && !_pCanRespawn() && !(isOver && local)) return _playersDeathPosition;
    if (!isOver) return int(_remainingBoats.size()) + 1;
    const std::vector<Ref<UserData>> order = GetResultsOrder(team);
    // A user who isn't in the list gets its length, one past the last place.
    return int(std::ranges::find(order, local) - order.begin());
}

// Only in the last duel: at once, and then now and then.
void SeaGameModeBattleRoyale::CheckForHazard() {
    if (!_ruleData._pHasEnvironmentHazard || _remainingBoats.size() > 2 || !ControllerBattleArea::_pExists() ||
        !ControllerBattleArea::_pInstance()->_pOnFinalStep())
        return;
    // The first pass goes on to the trigger while the timer still runs, as _hasShownHazard was
    // false. Later ones return until the timer runs out and is set anew.
    if ((_hazardTimer -= Time::Delta()) <= 0) _hazardTimer = GetNextHazardTime();
    else if (std::exchange(_hasShownHazard, true)) return;
    ControllerNetworkGame::_pInstance()->TriggerHazard(false);
}
