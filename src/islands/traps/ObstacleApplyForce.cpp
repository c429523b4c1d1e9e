/*
 * Pushes a hopper along an authored direction, away from the origin, or along both together.
 * ApplyForce returns false if it adds no force.
 */
#include "islands/traps/ObstacleApplyForce.h"

#include "islands/hopper/ActorLogicIslandHopper.h"

DESCRIBE(ObstacleApplyForce, ObstacleTrapBase, _dirForce, _mode, _forceAmount, _forceDirectionMode)

void ObstacleApplyForce::OnActivation() {
    // Only the direction of the authored vector counts; the strength comes from _forceAmount.
    _dirForce = _dirForce.Normalised();
    ObstacleTrapBase::OnActivation();
}

Vec3 ObstacleApplyForce::DirectionTo(const ActorLogicIslandHopper& hopper) const {
    const Vec3 away = (hopper._pTargetPos() - _pPosOrigin()).Normalised();
    switch (_forceDirectionMode) {
        case eForceDirMode::LOCAL_VECTOR: return _pDirDefinedWorldSpace();
        case eForceDirMode::FROM_ORIGIN: return away;
        case eForceDirMode::BOTH_ADDED: break;
    }
    // Up (0, 1, 0) and away (1, 0, 0) give about (0.71, 0.71, 0).
    return (_pDirDefinedWorldSpace() + away).Normalised();
}

bool ObstacleApplyForce::ApplyForce(const Hopper& hopper) {
    if (!hopper || hopper->_pIsKinematic() || !hopper->_pRigidbody() || !hopper->_pIsLocalActor()) return false;
    hopper->_pRigidbody()->AddForce(DirectionTo(*hopper) * _pForceAmountCurrent(), _mode);
    return true;
}
