/*
 * Keeps the storm's movement in line with its state on each fixed step: none while locked, roaming
 * when nothing moves it, pursuit once it has a target.
 */
#include "hazards/BehaveStormRoot.h"

#include "actors/ActorLogicProject.h"
#include "ai/BehaveBoatMiscAvoidIslands.h"

void BehaveStormRoot::OnFixedUpdate() {
    const bool isMoving = _brainProjectOwner->_pMoveBehaviour();
    if (_actorProjectOwner->_pIsLockedInPlace()) {
        if (isMoving) _brainProjectOwner->RemoveBehaviour(eBType::MOVE);
    } else if (!isMoving) {
        Push<BehaveStormMoveRoam>(eBType::MOVE, true);
        // Has a slot of its own, so it can still be there after the move behaviour was removed;
        // the check avoids a second push.
        if (!Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1)) Push<BehaveBoatMiscAvoidIslands>(eBType::MISC1, true);
    } else if (_pHasTarget() && !Beside<BehaveStormMoveEngage>(eBType::MOVE)) {
        Push<BehaveStormMoveEngage>(eBType::MOVE, false);
    }
}
