#include "match/MatchFinale.h"

#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "match/VictoryFeast.h"
#include "match/cameras/CamModPan.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatSinker.h"
#include "ships/shots/AbilitySpawner.h"
#include "ships/shots/ActorLogicCannonBall.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/NetworkCannonBallSeeker.h"
#include "weather/ControllerBattleArea.h"

namespace {

constexpr float TIME_OWN_WRECK = 1.6f, TIME_LAST_WRECK = 1.3f;  // seconds: the player's, or the one by which he has won

Ref<ActorLogicBoat> ShipOf(const Ref<UserData>& user) {
    return user ? user->_pActorAssigned().As<ActorLogicBoat>() : nullptr;
}

// With a curse the last to sink may be the first of all: then the view shows who has got him.
Ref<UserData> FindShown(const Ref<UserData>& winner) {
    const Ref<ActorLogicBoat> ship = ShipOf(winner);
    const ActorLogicBoat* const victor =
        ship && !ship->_pIsAlive() ? ActorDataBoat::FindActorLogicBoat(ship->_pSunkBy()) : nullptr;
    UserData* const user = victor && victor->_pIsAlive() ? victor->_pActorDataBoat()->_pUserData() : nullptr;
    return user ? Ref<UserData>(user) : winner;
}

void ShowPlain(ActorVisualBoat& ship) {
    ship.OnHandedOver();
    ship.ToggleOutline(false);
    ship.ShowSights(false);
}

bool IsOwnShipSinking() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const BoatSinker* const wreck = own && own->_pActorVisBoat() ? own->_pActorVisBoat()->_pBoatSinker() : nullptr;
    return wreck && wreck->_pCurrentState() == BoatSinker::eSinkState::SINKING;
}

// The nearest place in the battle's last circle with much room round it, so that no rock fills an edge of the picture.
// Nor may another ship lie between it and the camera.
Vec3 OpenWaterNear(const ActorLogicBoat& ship) {
    constexpr float Step = 2, Turn = 30, RoomForShips = 24;  // metres; degrees; metres
    const Vec3 place = ship._pPosition();
    const auto hasShips = [&](Vec3 there) {
        return std::ranges::any_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& other) {
            return other.Get() != &ship && other->_pIsAlive() && Distance(other->_pPosition(), there) < RoomForShips;
        });
    };
    const float circle = ControllerBattleArea::_pRadiusCurrent() * 0.95f;
    std::array<Ref<Collider>, 1> found;
    for (const float room : {18, 15, 12, 10, 8})
        for (float away = 0; away <= 2 * circle; away += Step)
            for (float turn = 0; turn < (away > 0 ? 360 : Turn); turn += Turn) {
                const Vec3 there = place + Quat::About(Vec3::Up(), turn) * Vec3{0, 0, away};
                if (there.Length() < circle && !hasShips(there) &&
                    Physics::Overlap(there, room, GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore, found) == 0)
                    return there;
            }
    return place;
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
    if (_outcome.isByLastWreck && !IsOwnShipSinking()) _untilWinnerIsShown = ShowLastWreck() ? TIME_LAST_WRECK : 0;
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
    // The camera comes near: no signs, no lines round them, and he doesn't sail before the wreck.
    ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    for (const ActorLogicBoat* const seen : {ship.Get(), own})
        if (seen && seen->_pActorVisBoat()) ShowPlain(*seen->_pActorVisBoat());
    if (own) own->StopMovement();
    if (ControllerCamera::_pExists()) {
        ControllerCamera::_pInstance()->_pTarget(ship->transform());
        ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW, true);
    }
    // One sees it go under before the feast begins.
    if (BoatSinker* const sinker = ship->_pActorVisBoat()->_pBoatSinker()) sinker->GoDownWithin(TIME_LAST_WRECK);
    MatchDisplay::Get()->ShowLastSunk(_lastSunkStory, _lastSunkBy);
    return true;
}

// Nothing may hide the ship that is shown: the sky clears, and what somebody has still set off is gone.
void MatchFinale::CalmSea() {
    if (ControllerBattleArea::_pExists()) ControllerBattleArea::_pInstance()->DisableBorderFX();
    if (BaseEnvironmentHazard::_pExists()) BaseEnvironmentHazard::_pInstance()->Vanish();
    for (NetworkCannonBallSeeker* const ball : SceneObject::FindAll<NetworkCannonBallSeeker>())
        ball->StopAndReturn(false, {}, true);
    for (ActorLogicCannonBall* const ball : SceneObject::FindAll<ActorLogicCannonBall>())
        if (ball->_pIsInUse() && ball->_pIsAlive()) ball->ReturnActor();
    for (ActorLogicTurret* const turret : SceneObject::FindAll<ActorLogicTurret>())
        if (turret->_pIsInUse() && turret->_pIsLocalActor()) turret->ReturnActor();
    for (AbilitySpawner* const trick : SceneObject::FindAll<AbilitySpawner>())
        if (trick->_pInUse()) trick->OnAnimTrigEnd();
}

void MatchFinale::ShowWinner() const {
    if (!_outcome.winner) return;
    const UserData& winner = *_outcome.winner;
    const Ref<UserData> shown = _outcome.isByLastWreck ? FindShown(_outcome.winner) : _outcome.winner;
    const Ref<ActorLogicBoat> ship = ShipOf(shown);
    ActorVisualBoat* const visual = ship ? ship->_pActorVisBoat() : nullptr;
    // Sunk in the last seconds he has won all the same.
    if (_outcome.canComeBack && ship && ship->_pIsLocalActor() && ship->_pIsDead()) ship->OnRespawn();
    if (visual) ShowPlain(*visual);
    // The last wreck's masts would stand in the way.
    const Ref<ActorLogicBoat> wreck = ShipOf(_lastSunk);
    if (wreck && wreck->_pIsDead() && wreck->_pActorVisBoat()->_pBoatSinker())
        wreck->_pActorVisBoat()->_pBoatSinker()->GoDownWithin(0);
    const bool isSeen = LookAt(*shown);
    CalmSea();

    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    const int ownKills = player ? player->_pNumKills() : 0;
    // A feast would want a reason.
    if (_outcome.isEven)
        return MatchDisplay::Get()->ShowOutcome(
            _outcome.title,
            _outcome.standing + "    " + LocalisationFacade::Instance().GetString("SCREEN_RESULTS.EVEN"));
    const bool hasWon = _outcome.isTeamGame ? _outcome.hasOwnTeamWon : winner._pIsUserLocalPlayer();
    if (!_outcome.title.empty() && !hasWon) MatchDisplay::Get()->ShowOutcome(_outcome.title, _outcome.standing);
    else if (isSeen && player && !hasWon && !_outcome.isTeamGame)
        MatchDisplay::Get()->ShowWinner(winner._pNickName(), player->_pNickName(), _outcome.place, ownKills);
    if (!hasWon) return;
    if (isSeen && visual) {
        SceneObject* const feast = Clone(Resources::Load<SceneObject>("Match/VictoryFeast"), &ship->Object());
        feast->Get<VictoryFeast>()->Begin(*visual, winner._pNumKills());
    }
    MatchDisplay::Get()->ShowVictory(ownKills, ControllerPlayerStats::GetNumEventsWon(), _outcome.standing);
}

bool MatchFinale::LookAt(const UserData& user) {
    const Ref<ActorLogicProject> actor = user._pActorAssigned();
    if (!actor || !actor->_pIsAlive() || !ControllerCamera::_pExists()) return false;
    const auto ship = actor.As<ActorLogicBoat>();
    // Behind the cut it can be moved. Others who see it would see it jump.
    if (ship && ship->_pIsLocalActor() && NetworkConnectionManager::_pNumberOfPlayersInRoom() == 1)
        ship->Teleport(OpenWaterNear(*ship), ship->_pForward());
    ControllerCamera::_pInstance()->_pTarget(actor->transform());
    ControllerCamera::SwitchToMod(eCameraMods::PAN);
    const auto view = ControllerCamera::_pCurrentMod().As<CamModPan>();
    if (view && ship && ship->_pActorVisBoat()) {
        // It can also be turned to its best side, and mended, so that it doesn't smoke.
        if (ship->_pIsLocalActor()) {
            ship->StopMovement();
            ship->_pHealth(ship->_pHealthMax());
        }
        ship->_pActorVisBoat()->TurnModelTo(view->ShowWinner(user._pIsUserLocalPlayer()));
    } else if (view) view->ShowBestSide();
    ControllerCamera::_pInstance()->SnapCamera();
    return true;
}
