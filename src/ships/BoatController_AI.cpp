/*
 * Turns what a ship's brain wants into steering: each tick clears the direction, then copies that
 * of the move behaviour if there is one.
 */
#include "ships/BoatController_AI.h"

#include "actors/ActorLogicProject.h"
#include "ai/BrainActorBase.h"
#include "progression/GameData.h"
#include "ships/captains/BehaveBoatMove.h"

void BoatController_AI::Tick() {
    _normMovementInput = {};
    // The order matters: _pIsLocked is true without a ship, so the brain is only asked for when
    // there is one.
    if (_pIsLocked() || !_pIsEnabled() || !_pBoat()->_pBrain() || GameData::_pInstance()->_noMove) return;
    const auto* const move = dynamic_cast<const BehaveBoatMove*>(_pBoat()->_pBrain()->_pMoveBehaviour());
    if (move) _normMovementInput = {move->_pNormMoveInput().x, move->_pNormMoveInput().y};
}
