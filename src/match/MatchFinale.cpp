#include "match/MatchFinale.h"

#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "match/VictoryFeast.h"
#include "match/cameras/CamModPan.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatSinker.h"
#include "ships/shots/AbilitySpawner.h"
#include "ships/shots/NetworkCannonBallSeeker.h"
#include "weather/ControllerBattleArea.h"

namespace {

constexpr float TIME_OWN_WRECK = 1.6f, TIME_LAST_WRECK = 0.8f;  // seconds: the player's, or the one by which he has won

Ref<ActorLogicBoat> ShipOf(const Ref<UserData>& user) {
    return user ? user->_pActorAssigned().As<ActorLogicBoat>() : nullptr;
}

bool IsOwnShipSinking() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const BoatSinker* const wreck = own && own->_pActorVisBoat() ? own->_pActorVisBoat()->_pBoatSinker() : nullptr;
    return wreck && wreck->_pCurrentState() == BoatSinker::eSinkState::SINKING;
}

}  // namespace

void MatchFinale::RememberSunk(const Ref<UserData>& sunk, eHarm by, std::string story) {
    _lastSunk = sunk;
    _lastSunkBy = by;
    _lastSunkStory = std::move(story);
}
void MatchFinale::Forget() { *this = {}; }

void MatchFinale::Begin(Outcome outcome) {
    _outcome = std::move(outcome);
    if (_outcome.isByLastWreck) _untilWinnerIsShown = ShowLastWreck() ? TIME_LAST_WRECK : 0;
    else _untilWinnerIsShown = IsOwnShipSinking() && !_outcome.hasOwnTeamWon ? TIME_OWN_WRECK : 0;
    if (_untilWinnerIsShown == 0) ShowWinner();
}

void MatchFinale::Update() {
    if (_untilWinnerIsShown <= 0 || (_untilWinnerIsShown -= Time::Delta()) > 0) return;
    ShowWinner();
}

bool MatchFinale::ShowLastWreck() const {
    const Ref<ActorLogicBoat> ship = ShipOf(_lastSunk);
    if (!ship || !ship->_pIsInUse() || ship->_pIsAlive() || !ship->_pActorVisBoat()) return false;
    CalmSea();
    if (ControllerCamera::_pExists()) {
        ControllerCamera::_pInstance()->_pTarget(ship->transform());
        // A far one at once: on the way one sees only sky.
        ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW, true);
    }
    MatchDisplay::Get()->ShowLastSunk(_lastSunkStory, _lastSunkBy);
    return true;
}

// Nothing may hide the ship that is shown: the sky clears, and what somebody has still set off is gone.
void MatchFinale::CalmSea() {
    if (ControllerBattleArea::_pExists()) ControllerBattleArea::_pInstance()->DisableBorderFX();
    if (BaseEnvironmentHazard::_pExists()) BaseEnvironmentHazard::_pInstance()->Vanish();
    for (NetworkCannonBallSeeker* const ball : SceneObject::FindAll<NetworkCannonBallSeeker>())
        ball->StopAndReturn(false, {}, true);
    for (AbilitySpawner* const trick : SceneObject::FindAll<AbilitySpawner>())
        if (trick->_pInUse()) trick->OnAnimTrigEnd();
}

void MatchFinale::ShowWinner() const {
    if (!_outcome.winner) return;
    const UserData& winner = *_outcome.winner;
    const Ref<ActorLogicBoat> ship = ShipOf(_outcome.winner);
    ActorVisualBoat* const visual = ship ? ship->_pActorVisBoat() : nullptr;
    if (visual) {  // the camera comes near: no effects, no line round it
        visual->OnHandedOver();
        visual->ToggleOutline(false);
    }
    // The last wreck's masts would stand in the way.
    const Ref<ActorLogicBoat> wreck = ShipOf(_lastSunk);
    if (wreck && wreck->_pIsDead() && wreck->_pActorVisBoat()->_pBoatSinker())
        wreck->_pActorVisBoat()->_pBoatSinker()->GoDownNow();
    const bool isSeen = LookAt(winner);
    CalmSea();

    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    const int ownKills = player ? player->_pNumKills() : 0;
    const bool isPlayer = winner._pIsUserLocalPlayer();
    if (isSeen && player && !isPlayer && !_outcome.isTeamGame)
        MatchDisplay::Get()->ShowWinner(winner._pNickName(), player->_pNickName(), _outcome.place, ownKills);
    if (!isPlayer && !_outcome.hasOwnTeamWon) return;
    if (isSeen && visual) {
        SceneObject* const feast = Clone(Resources::Load<SceneObject>("Match/VictoryFeast"), &ship->Object());
        feast->Get<VictoryFeast>()->Begin(*visual);
    }
    MatchDisplay::Get()->ShowVictory(ownKills, ControllerPlayerStats::GetNumEventsWon());
}

bool MatchFinale::LookAt(const UserData& user) {
    const Ref<ActorLogicProject> actor = user._pActorAssigned();
    if (!actor || !actor->_pIsAlive() || !ControllerCamera::_pExists()) return false;
    ControllerCamera::_pInstance()->_pTarget(actor->transform());
    ControllerCamera::SwitchToMod(eCameraMods::PAN);
    const auto view = ControllerCamera::_pCurrentMod().As<CamModPan>();
    const auto ship = actor.As<ActorLogicBoat>();
    if (view && ship && ship->_pActorVisBoat()) {
        // Behind the cut it can be turned to its best side, and mended, so that it doesn't smoke.
        if (ship->_pIsLocalActor()) {
            ship->StopMovement();
            ship->_pHealth(ship->_pHealthMax());
        }
        ship->_pActorVisBoat()->TurnModelTo(view->ShowWinner(user._pIsUserLocalPlayer()));
    } else if (view) view->ShowBestSide();
    ControllerCamera::_pInstance()->SnapCamera();
    return true;
}
