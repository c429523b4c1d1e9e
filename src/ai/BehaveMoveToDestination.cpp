#include "ai/BehaveMoveToDestination.h"

#include "runtime/core/Log.h"

void BehaveMoveToDestination::SetDestination(Vec3 destination) {
    auto finder = PathFinderPool::GetPathFinder();
    if (!finder) {
        Log::Warning("BehaveMoveFollowPlayer::CreateMovementTowardsPlayer - Creation of pathfinder failed.");
        return StopMovement();
    }
    finder->SetUp(_pPosition(), destination, WpMaps::GetMapForActorType(_pPosition(), _pBrain()->_pWpMapNameId()), true,
                  PathFinder::NUM_STEPS_PER_FRAME);
    finder->_pDirection((destination - _pPosition()).Normalised());
    MoveToDestUsingPathFinder(std::move(finder));
}

void BehaveMoveToDestination::OnUpdate() {
    BehaveMoveToDestTraversePath::OnUpdate();
    if (_pIsFinishedPathTraversal()) Finish();
}
