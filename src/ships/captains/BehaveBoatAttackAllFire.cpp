#include "ships/captains/BehaveBoatAttackAllFire.h"

#include "ai/KnowledgeSystemBase.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Fairness.h"
#include "ships/SeaMatch.h"

void BehaveBoatAttackAllFire::InitialiseData() {
    BehaveProject::InitialiseData();
    _brainVesselOwner = _brainProjectOwner.As<BrainVessel>();
    ResetData();
}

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
    if (_pCanFire() && vessel._pIsAllowedToFireCannons() && vessel.RequestFireCannons()) _timerCool = 0;
}

bool BehaveBoatAttackAllFire::IsFair() {
    auto* const ship = dynamic_cast<ActorLogicBoat*>(_actorProjectOwner.Get());
    return !ship || Fairness::MayFire(*ship, _pActorTarget(), _afloatFor, _sparesFor);
}

void BehaveBoatAttackAllFire::OnUpdate() {
    if (!SeaMatch::_pGamePlayActive()) return _brainVesselOwner->_pActorVesselOwner()->ShowReloading(0);
    if (!_pCanFire()) _timerCool += Time::Delta() * _actorProjectOwner->_pTimeScale();
    const auto* const ship = dynamic_cast<const ActorLogicBoat*>(_actorProjectOwner.Get());
    _afloatFor = ship && ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING) ? 0 : _afloatFor + Time::Delta();
    const bool seesTarget = _pHasTarget() && _pTargetInfo()->_senseType == eSense::VISION;
    if (seesTarget && !_pIsFiredByHand() && _pCanFire() && IsFair()) Fire();
    _brainVesselOwner->_pActorVesselOwner()->ShowReloading(_pCoolParametric());
}
