#include "ships/captains/BehaveBoatMiscPeripheralVision.h"

#include "actors/users/ControllerNetworkUsers.h"
#include "actors/users/UserData.h"
#include "match/BaseSeaGameModeRules.h"
#include "match/ControllerCTF.h"
#include "match/ControllerCapturePoints.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaCoinObj.h"
#include "match/SeaSkullObjVisual.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/PickupBoat.h"

void BehaveBoatMiscPeripheralVision::InitialiseData() {
    BehaveBoat::InitialiseData();
    ResetData();
    if (!_pIsValid()) return;
    _timerCheckPeripheral = Random::Float(0, 5);  // not all ships in the same frame
    const auto& match = ControllerNetworkGame::_pInstance();
    _rules = match ? match->_pCurrentGameRules() : nullptr;
}

void BehaveBoatMiscPeripheralVision::ResetData() {
    _rules = nullptr;
    _currentObjectOfInterest = _currentObjectOfAvoidance = nullptr;
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
}

// In a team there is always something to do.
float BehaveBoatMiscPeripheralVision::_pTimeBeforeNextCheck() const {
    return _rules && _rules->_pRuleData()._pIsTeamGame ? Random::Float(0.5f, 1.5f) : Random::Float(5, 15);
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
    _currentObjectOfInterest = _rules ? _rules->FindGoal(*_actorBoatOwner) : nullptr;
    _currentObjectOfAvoidance = _rules ? _rules->FindDanger(*_actorBoatOwner) : nullptr;
}
