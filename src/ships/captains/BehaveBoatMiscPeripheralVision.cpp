#include "ships/captains/BehaveBoatMiscPeripheralVision.h"

#include "actors/users/ControllerNetworkUsers.h"
#include "actors/users/UserData.h"
#include "match/ControllerCTF.h"
#include "match/ControllerCapturePoints.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaCoinObj.h"
#include "match/SeaSkullObjVisual.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/PickupBoat.h"

void BehaveBoatMiscPeripheralVision::InitialiseData() {
    BehaveBoat::InitialiseData();
    ResetData();
    if (!_pIsValid()) return;
    _timerCheckPeripheral = Random::Float(0, 5);  // not all ships in the same frame
    ChooseWhatToLookFor();
}

void BehaveBoatMiscPeripheralVision::ResetData() {
    _checkForPickups = _checkForCoinDrops = _checkForCoinObjectives = _checkForSkulls = _checkForFlag = _checkForHill =
        _checkForZombieScum = false;
    _currentObjectOfInterest = _currentObjectOfAvoidance = nullptr;
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
}

void BehaveBoatMiscPeripheralVision::ChooseWhatToLookFor() {
    if (!ControllerGameRules::_pExists()) return;
    switch (ControllerGameRules::_pInstance()->_pCurrentGameMode()) {
        case eGameModes::RANKED_MODE: _checkForPickups = true; return;
        case eGameModes::FREE_MODE:
        case eGameModes::CUSTOM_GAME: _checkForPickups = _checkForCoinDrops = true; return;
        case eGameModes::EVENTS: break;
        default: return;
    }
    const auto& match = ControllerNetworkGame::_pInstance();
    if (!match || !match->_pCurrentGameRules()) return;
    switch (match->_pCurrentGameRules()->_pGameType()) {
        case eGameTypes::BATTLE_ROYALE: _checkForPickups = true; return;
        case eGameTypes::CAPTURE_THE_FLAG: _checkForFlag = true; return;
        case eGameTypes::HUNT: _checkForSkulls = true; return;
        case eGameTypes::MONEY_DASH: _checkForCoinObjectives = true; return;
        case eGameTypes::CURSE: _checkForZombieScum = true; return;
        case eGameTypes::KING_OF_THE_HILL: _checkForHill = true; return;
        default: return;
    }
}

float BehaveBoatMiscPeripheralVision::_pTimeBeforeNextCheck() const {
    const bool isHasty = _checkForFlag || _checkForZombieScum || _checkForHill;
    return isHasty ? Random::Float(0.5f, 1.5f) : Random::Float(5, 15);
}

void BehaveBoatMiscPeripheralVision::OnInterestPeaked() {
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
    _currentObjectOfInterest = nullptr;
}

void BehaveBoatMiscPeripheralVision::OnUpdate() {
    if (!ControllerNetworkGame::_pGamePlayActive()) return;
    _timerCheckPeripheral -= Time::Delta();
    if (_timerCheckPeripheral < 0) LookAround();
}

void BehaveBoatMiscPeripheralVision::LookAround() {
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
    _currentObjectOfInterest = nullptr;
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const Ref<UserData> user = roster ? roster->GetUserDataFromActorId(_actorBoatOwner->_pIdActor()) : nullptr;
    if (user && _checkForFlag) _currentObjectOfInterest = FindFlagOrDropOff(*user);
    if (user && _checkForHill) _currentObjectOfInterest = FindCapturePoint(*user);
    if (!_currentObjectOfInterest) _currentObjectOfInterest = FindNearestThing();
    _currentObjectOfAvoidance = _checkForZombieScum ? FindCursedShip() : nullptr;
}

Ref<Transform> BehaveBoatMiscPeripheralVision::FindNearestThing() const {
    Ref<Transform> nearest;
    float least = std::numeric_limits<float>::infinity();
    const auto consider = [&](const auto& things, float from, float to) {
        for (const auto& thing : things) {
            if (!thing || !thing->_pCanBeTaken()) continue;
            const float distance = Distance(thing->transform().Position(), _pPosition());
            if (distance < from || distance > to || distance >= least) continue;
            least = distance;
            nearest = thing->transform();
        }
    };
    if (_checkForPickups) consider(PickupBoat::_pPickupsActive(), DIST_GOFOR_MIN, DIST_GOFOR_MAX);
    if (_checkForCoinDrops) consider(BoatCoinDrop::_pCollectableBoatCoins(), DIST_GOFOR_MIN, DIST_GOFOR_MAX);
    if (_checkForCoinObjectives) consider(SeaCoinObj::_pCoinsActive(), DIST_GOFOR_MIN, DIST_GOFOR_MAX);
    if (_checkForSkulls) consider(SeaSkullObjVisual::_pSkullsActive(), 0, least);
    return nearest;
}

Ref<Transform> BehaveBoatMiscPeripheralVision::FindFlagOrDropOff(const UserData& user) const {
    const auto flags = ControllerCTF::_pInstance();
    if (!flags) return nullptr;
    const int team = user._pTeamId();
    if (flags->OurFlagIsNotAtHomePos(team)) return flags->GetFlagPosition(team);
    const bool hasTheirs = _actorBoatOwner->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::HAS_CTF_FLAG);
    return hasTheirs ? flags->GetDropOffPosition(team) : flags->GetFlagPositionOtherTeam(team);
}

Ref<Transform> BehaveBoatMiscPeripheralVision::FindCapturePoint(const UserData& user) const {
    const auto& points = ControllerCapturePoints::_pInstance();
    return points ? points->FindClosestUncapturedCapturePoint(_pPosition(), user._pTeamId()) : nullptr;
}

Ref<Transform> BehaveBoatMiscPeripheralVision::FindCursedShip() const {
    auto ships =
        ActorDataBoat::GetAllBoatsWithinRange(_pPosition(), DIST_AVOIDANCE, true, {_actorBoatOwner->_pIdActor()});
    SortNearestFirst(ships);
    for (const ActorBoatInRange& ship : ships)
        if (ship._actorLogicBoat->_pAllegiance() != _pAllegiance() &&
            ship._actorLogicBoat->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::IS_ZOMBIE))
            return ship._actorLogicBoat->transform();
    return nullptr;
}
