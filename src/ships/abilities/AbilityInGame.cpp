#include "ships/abilities/AbilityInGame.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/ControllerPowerUps.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

AbilityInGame::AbilityInGame(eAbility type)
    : _data(GameData::_pInstance()->GetAbilityDataByInternalId(type)), _type(type) {}

bool AbilityInGame::_pValidToRun() const {
    return _data && _actorBoatOwner && _actorBoatOwner->_pIsInUse() && _actorBoatOwner->_pIsLocalActor() &&
           _actorBoatOwner->_pIsAlive() &&
           !_actorBoatOwner->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND) &&
           ControllerNetworkGame::_pGamePlayActive();
}

float AbilityInGame::FrameTime() const { return Time::Delta() * _actorBoatOwner->_pTimeScale(); }

AbilityActive::AbilityActive(eAbility type) : AbilityInGame(type) {
    if (!_pData()) return;
    _timeActive = _pData()->_pTimeActive();
    _timeCoolDown = _pData()->_pTimeCoolDown();
}

bool AbilityActive::_pCanActivate() const {
    return _timerCoolDown <= 0 && _pValidToRun() && !Ship()._pIsLockedInPlace();
}

float AbilityActive::_pTimeCoolDown() const {
    const bool isRanked = ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::RANKED_MODE;
    const ControllerPowerUps* const powerUps = isRanked ? Ship()._pPowerUps() : nullptr;
    return _timeCoolDown * (powerUps ? powerUps->_pAbilityCooldownMultiplier() : 1);
}

bool AbilityActive::Activate() {
    if (!_pCanActivate() || !Prepare()) return false;
    _timerActive = _pTimeActive();
    Begin();
    if (_timerActive <= 0) Deactivate();
    return true;
}

void AbilityActive::Deactivate() {
    _timerActive = 0;
    _timerCoolDown = _pTimeCoolDown();
    End();
}

void AbilityActive::Tick() {
    if (!_pValidToRun()) {
        // It comes back fresh.
        _timerCoolDown = 0;
        if (std::exchange(_timerActive, 0.f) > 0) End();
        return;
    }
    if (_timerActive > 0) {
        Work();
        _timerActive -= FrameTime();
        if (_timerActive <= 0 && _timerCoolDown <= 0) Deactivate();
    } else if (_timerCoolDown > 0) _timerCoolDown -= FrameTime();

    const bool can = _pCanActivate();
    if (!std::exchange(_couldActivatePrevFrame, can) && can) _OnCanActivate(*this);
}
