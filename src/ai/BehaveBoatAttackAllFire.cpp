/*
 * Fires a ship's cannons, by itself at a target it sees or at the player's request. Both ways end
 * in Fire, which sets _timerCool to 0 after an accepted shot; OnUpdate lets it grow again while
 * the ship can't fire.
 */
#include "ai/BehaveBoatAttackAllFire.h"

#include "ai/KnowledgeSystemBase.h"
#include "match/ControllerNetworkGame.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

void BehaveBoatAttackAllFire::InitialiseData() {
    BehaveBoat::InitialiseData();
    ResetData();
}

void BehaveBoatAttackAllFire::ResetData() {
    // It starts with the whole cooling time behind it, not with a wait.
    if (_pIsValid()) _timerCool = _brainBoatOwner->_pTimeFireCool();
}

float BehaveBoatAttackAllFire::_pCoolParametric() const {
    const float whole = _brainBoatOwner->_pTimeFireCool();
    // 1 second out of 4 gives 0.25; without a cooling time it counts as cool.
    return whole > 0 ? Clamp01(_timerCool / whole) : 1;
}

bool BehaveBoatAttackAllFire::_pIsFiredByHand() const {
    return _actorBoatOwner->_pIsPlayer() && _actorBoatOwner->_pIsInUse() && GameData::_pInstance()->_manualFire;
}

void BehaveBoatAttackAllFire::RequestManualFire() {
    if (_pIsValid() && _pIsFiredByHand()) Fire();
}

void BehaveBoatAttackAllFire::Fire() {
    // The request stands last, so it is made only when the rest allows it. A refused one leaves
    // the timer alone.
    if (_pCanFire() && _actorBoatOwner->_pIsAllowedToFireCannons() && _actorBoatOwner->RequestFireCannons())
        _timerCool = 0;
}

void BehaveBoatAttackAllFire::OnUpdate() {
    if (!ControllerNetworkGame::_pGamePlayActive()) return;
    if (!_pCanFire()) _timerCool += Time::Delta() * _actorBoatOwner->_pTimeScale();
    const bool seesTarget = _pHasTarget() && _pTargetInfo()->_senseType == eSense::VISION;
    if (seesTarget && !_pIsFiredByHand()) Fire();
    if (ActorVisualBoat* const visual = _actorBoatOwner->_pActorVisBoat())
        visual->_pFireConeFillPort(_pCoolParametric());
}
