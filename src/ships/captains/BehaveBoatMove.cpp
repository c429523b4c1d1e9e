/*
 * Turns a destination into a steering direction. Setting the destination passes it to the island
 * avoidance or, without one, to the brain; OnFixedUpdate then steers at the avoidance's waypoint
 * or at the destination itself.
 */
#include "ships/captains/BehaveBoatMove.h"

#include "ai/BehaveBoatMiscAvoidIslands.h"

void BehaveBoatMove::InitialiseData() {
    BehaveProject::InitialiseData();
    _inputNormalised = {};
    // Until a destination is set, the ship's own place serves, so unpausing sends it nowhere else.
    _posDestination = _pPosition();
    _timerState = 0;
}

void BehaveBoatMove::_pPosDestination(Vec3 value) {
    _posDestination = value;
    if (!_pHasOwner()) return;
    if (const auto avoid = Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1)) avoid->RequestDestination(value);
    else _brainProjectOwner->IssueMoveOrder(value, 1);
}

bool BehaveBoatMove::_pIsAtDestination() const {
    return _pHasOwner() && _brainProjectOwner->_pIsAtCurrentDestination();
}

void BehaveBoatMove::OnFixedUpdate() {
    const auto avoid = Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1);
    Steer(((avoid ? avoid->_pPosDest() : _posDestination) - _pPosition()).Normalised());
}
