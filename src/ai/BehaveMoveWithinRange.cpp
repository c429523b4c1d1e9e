/*
 * Backs off from a target nearer than 20, closes in on one beyond 40, and stands again only past
 * the middle, at 30, so that it doesn't waver at either edge.
 */
#include "ai/BehaveMoveWithinRange.h"

#include "ai/BrainActorBase.h"
#include "runtime/core/Time.h"

void BehaveMoveWithinRange::OnUpdate() {
    _timerState += Time::Delta();
    if (!_pBrain()->_pHasTarget()) return Stand();
    const float distance = _pBrain()->_pTargetInfo()._distToTarget,
                middle = (RANGE_MIN_DEFAULT + RANGE_MAX_DEFAULT) / 2;
    const bool isTooNear = distance<RANGE_MIN_DEFAULT, isTooFar = distance> RANGE_MAX_DEFAULT;
    if (!_pIsUnderWay()) {
        if (isTooNear || isTooFar) Move(isTooNear);
    } else if (_pBrain()->_pIsAtCurrentDestination()) {
        Stand();
    } else if (_isAway ? isTooFar : isTooNear) {
        // The target has crossed the whole range in the meantime, so the actor turns round at once
        // instead of waiting for the next plan.
        Move(!_isAway);
    } else if (_isAway ? distance > middle : distance < middle) {
        Stand();
    } else if (_timerState >= TIME_BEFORE_PATH_REPLAN) {
        Move(_isAway);
    }
}

void BehaveMoveWithinRange::Move(bool isAway) {
    const TargetInfo& target = _pBrain()->_pTargetInfo();
    _isAway = isAway;
    _timerState = 0;
    // The direction points at the target, so going back along it gives a point on the actor's own
    // side. With the actor at 40 and the target at 50 on one axis, that is 50 - 40 = 10.
    SetOff(isAway ? target._positionFloor - target._dirToTarget * RANGE_MAX_DEFAULT : target._positionFloor);
}
