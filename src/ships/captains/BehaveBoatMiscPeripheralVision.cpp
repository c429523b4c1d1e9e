/*
 * Asks the match's rules at random intervals for a goal and a danger, and keeps both for the move
 * behaviours to read. A look replaces both answers, with null if there is nothing, so a reader has
 * to test them first.
 */
#include "ships/captains/BehaveBoatMiscPeripheralVision.h"

#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/SeaMatch.h"

void BehaveBoatMiscPeripheralVision::InitialiseData() {
    BehaveBoat::InitialiseData();
    // Must precede the lines below, because it clears the rules and sets a longer first wait.
    ResetData();
    if (!_pIsValid()) return;
    _timerCheckPeripheral = Random::Float(0, 5);  // not all ships in the same frame
    _rules = SeaMatch::_pRules();
}

void BehaveBoatMiscPeripheralVision::ResetData() {
    _rules = nullptr;
    _currentObjectOfInterest = _currentObjectOfAvoidance = nullptr;
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
}

// In a team there is always something to do.
float BehaveBoatMiscPeripheralVision::_pTimeBeforeNextCheck() const {
    const bool isHasty = _rules && _rules->_pRuleData()._pIsTeamGame;
    return isHasty ? Random::Float(0.5f, 1.5f) : Random::Float(5, 15);
}

// Drops the goal once it is taken up, so that it isn't offered again before the next look. The
// danger stays.
void BehaveBoatMiscPeripheralVision::OnInterestPeaked() {
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
    _currentObjectOfInterest = nullptr;
}

void BehaveBoatMiscPeripheralVision::OnUpdate() {
    if (!SeaMatch::_pGamePlayActive()) return;
    _timerCheckPeripheral -= Time::Delta();
    if (_timerCheckPeripheral < 0) LookAround();
}

void BehaveBoatMiscPeripheralVision::LookAround() {
    _timerCheckPeripheral = _pTimeBeforeNextCheck();
    _currentObjectOfInterest = _rules ? _rules->FindGoal(*_actorBoatOwner) : nullptr;
    _currentObjectOfAvoidance = _rules ? _rules->FindDanger(*_actorBoatOwner) : nullptr;
}
