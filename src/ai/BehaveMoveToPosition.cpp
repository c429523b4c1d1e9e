/*
 * Waits until it has a point other than zero, sets off once and from then on relies on the arrival
 * check of its base class, which repeats the order if need be.
 */
#include "ai/BehaveMoveToPosition.h"

#include "actors/ActorLogicBase.h"
#include "ai/BrainActorBase.h"

void BehaveMoveToPosition::InitialiseData() {
    BehaveMoveCore::InitialiseData();
    // The push runs this, so the point has to be set after it.
    _moveToPos = {};
    if (_pHasOwner()) _healthOnStart = _pActorLogic()->_pHealth();
}

void BehaveMoveToPosition::OnUpdate() {
    if ((_finishOnDamage && _pActorLogic()->_pHealth() != _healthOnStart) ||
        (_finishOnThreat && _pBrain()->_pHasTargetValid()))
        return Finish();
    if (_pIsUnderWay()) {
        if (HasArrived()) Finish();
    } else if (_moveToPos != Vec3()) {
        SetOff(_moveToPos);
    }
}
