/*
 * Chases the place where the target stood when the plan was made, and plans anew once that is too
 * old or too far off. Without a target the distance counts as 0, so the actor stands.
 */
#include "ai/BehaveMoveToTarget.h"

#include "ai/BrainActorBase.h"
#include "runtime/core/Time.h"

void BehaveMoveToTarget::OnUpdate() {
    const TargetInfo& target = _pBrain()->_pTargetInfo();
    const float distance = _pBrain()->_pHasTarget() ? target._distToTarget : 0;
    _timerState += Time::Delta();
    if (_pIsUnderWay() && distance < RANGE_DEFAULT * 2 / 3) return Stand();
    const bool isPlanOld =
        _timerState >= TIME_BEFORE_PATH_REPLAN ||
        Distance(target._positionFloor, _posAtPathPlanTarget) >= DISPLACEMENT_TARGET_BEFORE_PATH_REPLAN;
    // Between 13.3 and 20 a walking actor walks on and a standing one stays, so it doesn't stop
    // and start at each small move.
    if (_pIsUnderWay() ? !isPlanOld : distance <= RANGE_DEFAULT) return;
    SetOff(_posAtPathPlanTarget = target._positionFloor);
    _timerState = 0;
}
