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
#include "ships/ActorVisualBoat.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(RulesSeaEvent, BaseSeaGameModeRules, _introTime, _timeRemainToShowMsg)

void RulesSeaEvent::StartGameMode() {
    _timeRemaining = _ruleData._pGameTimer;
    _timer = _introTimer = 0;
    _leader = -1;
    _nextLead = 0;
    _hasToldOfEnd = _hasToldOfLastBeats = false;
    ShowTimeRemaining();
    if (ControllerBattleArea::_pExists()) ControllerBattleArea::_pInstance()->EnableStorm();  // where the sea ends
    _isShowingIntroCam = _lockBoats = _introTime > 0;
    if (!_isShowingIntroCam) EndIntro();
}

void RulesSeaEvent::UpdateRules() {
    UpdateIntro();
    _timeRemaining = _ruleData._pGameTimer - ControllerNetworkGame::_pInstance()->_pGameTime();
    if ((_timer += Time::Delta()) <= _timerFreq) return;
    _timer -= _timerFreq;  // the rest is kept, so that all machines look equally often
    ShowTimeRemaining();
    UpdateHud();
    TellOfLead();
    TellOfEnd();
}

void RulesSeaEvent::TellOfLead() {
    const int leader = FindLeader(), own = OwnSide();
    if (leader == -1 || leader == _leader || Time::Now() < _nextLead) return;
    if (leader == own || _leader == own) _nextLead = Time::Now() + BETWEEN_LEADS;
    const int before = std::exchange(_leader, leader);
    if (leader == own) MatchDisplay::Get()->ShowTurn("IN_GAME_MESSAGING.EVENT_LEAD.TITLE", Standing(), true);
    else if (before == own) MatchDisplay::Get()->ShowTurn("IN_GAME_MESSAGING.EVENT_LEAD_LOST.TITLE", Standing(), false);
    else if (_hasToldOfEnd) MatchDisplay::Get()->ShowWarning("", Standing(), 2);
}

void RulesSeaEvent::TellOfEnd() {
    MatchDisplay& hud = *MatchDisplay::Get();
    if (_timeRemaining < float(_timeRemainToShowMsg) && !std::exchange(_hasToldOfEnd, true)) {
        SoundFacade::PlayMusic("MUSIC_TENSE_END_OF_ROUND", 1);
        WarnOfTheEnd();
    }
    const bool isLast = _timeRemaining < LAST_BEATS && _timeRemaining > 0;
    if (isLast && !std::exchange(_hasToldOfLastBeats, true)) hud.ShowWarning("", Standing(), 2);
    hud.HurryTimer(_hasToldOfEnd && _timeRemaining > 0);
    if (isLast) SoundFacade::PlayOneShotSFX("GUI_COUNTDOWN_BEEP_LOW");
}

void RulesSeaEvent::WarnOfTheEnd() {
    MatchDisplay::Get()->PulseTimer();
    MatchDisplay::Get()->ShowTurn("IN_GAME_MESSAGING.EVENT_STRONG_4.TITLE", Standing(), false);
}

void RulesSeaEvent::ShowTimeRemaining() const {
    MatchDisplay::Get()->_pTimeRemaining(PrintMinutesAndSeconds(Clamp(_timeRemaining, 0, _ruleData._pGameTimer)));
}

std::string RulesSeaEvent::ScoreText(const UserData& user) const {
    return LocalisationFacade::Instance().PrintWhole(Score(user));
}

const ActorMessagesBoat* RulesSeaEvent::SyncedOf(const UserData& user) {
    return user._pActorAssigned().As<ActorLogicBoat>()->_pActorMsgsBoat();
}

void RulesSeaEvent::Crown(const Users& users) {
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pActorVisBoat())
            ship->_pActorVisBoat()->SetCrownVisibility(std::ranges::any_of(
                users, [&](const auto& user) { return user->_pAssignedActorId() == ship->_pIdActor(); }));
}

Ref<Transform> RulesSeaEvent::FindNearestFoe(const ActorLogicBoat& ship) {
    const auto foes = ActorDataBoat::FindFoesNear(ship, std::numeric_limits<float>::max());
    const auto nearest = std::ranges::min_element(
        foes, {}, [&](const Ref<ActorLogicBoat>& foe) { return Distance(foe->_pPosition(), ship._pPosition()); });
    return nearest == foes.end() ? nullptr : Ref<Transform>((*nearest)->transform());
}

// ---- the film at the beginning ----

void RulesSeaEvent::SwoopTo(const Ref<Transform>& place) {
    if (!place || !ControllerCamera::_pExists()) return;
    ControllerCamera::SwitchToMod(eCameraMods::LOOK_SWOOP_PAN);
    if (const auto view = ControllerCamera::_pCurrentMod().As<CamModLookSwoopPan>()) view->_pTarget(place);
}

void RulesSeaEvent::UpdateIntro() {
    if (_isShowingIntroCam && (_introTimer += Time::Delta()) >= _introTime) EndIntro();
}

void RulesSeaEvent::EndIntro() {
    _isShowingIntroCam = _lockBoats = false;
    if (const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat(); ship && ControllerCamera::_pExists()) {
        ControllerCamera::_pInstance()->_pTarget(ship->transform());
        ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW);
    }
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
    std::erase_if(users, [team](const Ref<UserData>& user) { return team >= 0 && user->_pTeamId() != team; });
    std::ranges::stable_sort(users, std::greater(), [this](const Ref<UserData>& user) { return Score(*user); });
    return users;
}
