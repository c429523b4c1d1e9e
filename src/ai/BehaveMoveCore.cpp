/*
 * Gives an actor's brain one move order at a time and remembers whether the actor has begun to
 * move, so that a stop short of the destination can be told from a slow start.
 */
#include "ai/BehaveMoveCore.h"

#include "ai/BrainActorBase.h"

void BehaveMoveCore::InitialiseData() {
    _isUnderWay = false;
    if (_pBrain()) _pBrain()->StopAllMovement(false);
}

void BehaveMoveCore::SetOff(Vec3 destination) {
    _isUnderWay = true;
    _hasMoved = false;
    _destination = destination;
    _pBrain()->IssueMoveOrder(destination, 1);
}

void BehaveMoveCore::Stand() {
    if (std::exchange(_isUnderWay, false) && _pBrain()) _pBrain()->StopAllMovement(false);
}

bool BehaveMoveCore::HasArrived() {
    if (_pBrain()->_pIsAtCurrentDestination()) return true;
    const bool isMoving = _pBrain()->_pIsMoving();
    // Just after an order the actor may still stand. Without _hasMoved the same order would go out
    // again on every update until it starts.
    if (_hasMoved && !isMoving) SetOff(_destination);
    else _hasMoved = isMoving;
    return false;
}
