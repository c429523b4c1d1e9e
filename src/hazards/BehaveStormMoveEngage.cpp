#include "hazards/BehaveStormMoveEngage.h"

void BehaveStormMoveEngage::OnUpdate() {
    if (!_pHasTarget()) return Finish();
    ChaseTo(_pTargetInfo()->_positionFloor);
}

void BehaveStormMoveEngage::OnFixedUpdate() {
    BehaveBoatMove::OnFixedUpdate();
    if (!_pHasTarget()) Finish();
}
