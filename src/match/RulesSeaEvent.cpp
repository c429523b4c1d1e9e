/*
 * Drives a match against the clock. StartGameMode resets clock and intro, UpdateRules moves both
 * on and once a second refreshes the display, and CheckEndCondition reports the winner as soon as
 * IsOver agrees. Derived rules supply Score and FindWinner, on which the score text, the order of
 * results and the end rest. The ships stay locked until EndIntro frees them and gives the camera
 * to the player's ship.
 */
#include "match/RulesSeaEvent.h"

#include "actors/MatchDisplay.h"
#include "engine/core/TimePrint.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/CamModReveal.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(RulesSeaEvent, BaseSeaGameModeRules, _introTime)

void RulesSeaEvent::StartGameMode() {
    _timeRemaining = _ruleData._pGameTimer;
    _timer = _introTimer = 0;
    _isLastAct = false;
    ShowTimeRemaining();
    if (ControllerBattleArea::_pExists()) ControllerBattleArea::_pInstance()->EnableStorm();  // where the sea ends
    _isShowingIntroCam = _lockBoats = _introTime > 0;
    // UpdateIntro does nothing without the flag, so with no intro time the camera and HUD must be
    // set up here.
    if (!_isShowingIntroCam) EndIntro();
}

void RulesSeaEvent::UpdateRules() {
    UpdateIntro();
    // Taken anew from the game's time instead of counted down, so frame errors don't add up. It
    // can fall below 0; the display clamps it.
    _timeRemaining = _ruleData._pGameTimer - ControllerNetworkGame::_pInstance()->_pGameTime();
    if ((_timer += Time::Delta()) <= _timerFreq) return;
    _timer -= _timerFreq;  // the rest is kept, so that all machines look equally often
    ShowTimeRemaining();
    UpdateHud();
    if (_timeRemaining < LAST_ACT && !std::exchange(_isLastAct, true))
        SoundFacade::PlayMusic("MUSIC_TENSE_END_OF_ROUND", 1);
}

void RulesSeaEvent::ShowTimeRemaining() const {
    MatchDisplay::Get()->_pTimeRemaining(PrintMinutesAndSeconds(Clamp(_timeRemaining, 0, _ruleData._pGameTimer)));
}

std::string RulesSeaEvent::ScoreText(const UserData& user) const {
    return LocalisationFacade::Instance().PrintWhole(Score(user));
}

ActorMessagesBoat* RulesSeaEvent::SyncedOf(const UserData& user) {
    return user._pActorAssigned().As<ActorLogicBoat>()->_pActorMsgsBoat();
}

// ---- the film at the beginning ----

void RulesSeaEvent::SwoopTo(const Ref<Transform>& place) {
    if (!place || !ControllerCamera::_pExists()) return;
    ControllerCamera::SwitchToMod(eCameraMods::LOOK_SWOOP_PAN);
    // The view exists only after the switch, and the target is set only if the current one is of
    // the expected type.
    if (const auto view = ControllerCamera::_pCurrentMod().As<CamModLookSwoopPan>()) view->_pTarget(place);
}

void RulesSeaEvent::UpdateIntro() {
    if (_isShowingIntroCam && (_introTimer += Time::Delta()) >= _introTime) EndIntro();
}

void RulesSeaEvent::EndIntro() {
    _isShowingIntroCam = _lockBoats = false;
    if (const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat())
        ControllerCamera::Show(ship->transform(), eCameraMods::SHIP_FOLLOW);
    MatchDisplay::Get()->UpdateHudForGameMode();
}

// ---- the end ----

bool RulesSeaEvent::IsOver() const { return CheckGameTimer(ControllerNetworkGame::_pInstance()->_pGameTime()); }

bool RulesSeaEvent::CheckEndCondition() {
    if (!IsOver()) return false;
    const int winner = FindWinner();
    if (_debug) Log::Info("Winner id: " + std::to_string(winner));
    _OnMatchEnded(winner);
    return true;
}

RulesSeaEvent::Users RulesSeaEvent::GetResultsOrder(int team) const {
    Users users = ControllerNetworkUsers::_pUsersWithBoatAssigned();
    // A negative team keeps everybody.
    std::erase_if(users, [team](const Ref<UserData>& user) { return team >= 0 && user->_pTeamId() != team; });
    // Highest score first. The sort must be stable: equals keep the order of the user list.
    std::ranges::stable_sort(users, std::greater(), [this](const Ref<UserData>& user) { return Score(*user); });
    return users;
}
