/*
 * Chooses on each fixed step what moves the ghost ship. The cases are ranked: locked in place, not
 * moving yet, too far out, and only then a target.
 */
#include "hazards/BehaveGhostRoot.h"

#include "actors/ActorLogicProject.h"
#include "ai/BehaveBoatMiscAvoidIslands.h"

void BehaveGhostRoot::OnFixedUpdate() {
    // Read once at the start, so a ship that begins to roam in this step looks at edge and target
    // in a later one.
    const bool isMoving = _brainProjectOwner->_pMoveBehaviour();
    if (_actorProjectOwner->_pIsLockedInPlace()) {
        if (isMoving) _brainProjectOwner->RemoveBehaviour(eBType::MOVE);
    } else if (!isMoving) {
        Push<BehaveGhostMoveRoam>(eBType::MOVE, true);
        if (!Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1)) Push<BehaveBoatMiscAvoidIslands>(eBType::MISC1, true);
    } else if (_actorProjectOwner->_pPos2dNormalised().Length() >= NORM_DIST_MAX) {
        // Goes before the target: at 0.95 of the radius it turns back even with somebody to chase.
        if (!Beside<BehaveGhostMoveEnterArena>(eBType::MOVE)) Push<BehaveGhostMoveEnterArena>(eBType::MOVE, true);
    } else if (_pHasTarget() && !Beside<BehaveGhostMoveEngage>(eBType::MOVE)) {
        Push<BehaveGhostMoveEngage>(eBType::MOVE, true);
    }
}
