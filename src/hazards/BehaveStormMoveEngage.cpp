/*
 * Renews the destination from the target's position at each update, and finishes in either kind of
 * step once the target is gone.
 */
#include "hazards/BehaveStormMoveEngage.h"

void BehaveStormMoveEngage::OnUpdate() {
    if (!_pHasTarget()) return Finish();
    _pPosDestination(_pTargetInfo()->_positionFloor);
}

void BehaveStormMoveEngage::OnFixedUpdate() {
    BehaveBoatMove::OnFixedUpdate();
    if (!_pHasTarget()) Finish();
}
