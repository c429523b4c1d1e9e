/*
 * Keeps the reload clock of a vessel's guns and fires them. OnUpdate advances the clock and fires
 * at a seen target, unless a player fires by hand; then RequestManualFire does it. Both ways end
 * in Fire, which checks the clock and the vessel's permission.
 */
#include "ships/captains/BehaveBoatAttackAllFire.h"

#include "ai/KnowledgeSystemBase.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicVessel.h"
#include "ships/SeaMatch.h"

void BehaveBoatAttackAllFire::InitialiseData() {
    BehaveProject::InitialiseData();
    _brainVesselOwner = _brainProjectOwner.As<BrainVessel>();
    ResetData();
}

// Starts with loaded guns: the clock is set to the full reload time, not to zero.
void BehaveBoatAttackAllFire::ResetData() {
    if (_pIsValid()) _timerCool = _brainVesselOwner->_pTimeFireCool();
}

float BehaveBoatAttackAllFire::_pCoolParametric() const {
    const float whole = _brainVesselOwner->_pTimeFireCool();
    return whole > 0 ? Clamp01(_timerCool / whole) : 1;
}

bool BehaveBoatAttackAllFire::_pIsFiredByHand() const {
    return _actorProjectOwner->_pIsPlayer() && _actorProjectOwner->_pIsInUse() && GameData::_pInstance()->_manualFire;
}

void BehaveBoatAttackAllFire::RequestManualFire() {
    if (_pIsValid() && _pIsFiredByHand() && SeaMatch::_pGamePlayActive()) Fire();
}

void BehaveBoatAttackAllFire::Fire() {
    ActorLogicVessel& vessel = *_brainVesselOwner->_pActorVesselOwner();
    // The clock restarts after an accepted request; a refused one leaves the guns ready for the
    // next try.
    if (_pCanFire() && vessel._pIsAllowedToFireCannons() && vessel.RequestFireCannons()) _timerCool = 0;
}

void BehaveBoatAttackAllFire::OnUpdate() {
    if (!SeaMatch::_pGamePlayActive()) return;
    if (!_pCanFire()) _timerCool += Time::Delta() * _actorProjectOwner->_pTimeScale();
    const bool seesTarget = _pHasTarget() && _pTargetInfo()->_senseType == eSense::VISION;
    if (seesTarget && !_pIsFiredByHand()) Fire();
    _brainVesselOwner->_pActorVesselOwner()->ShowReloading(_pCoolParametric());
}
