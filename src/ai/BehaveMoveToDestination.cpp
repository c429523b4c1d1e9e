/*
 * Takes a finder from the pool, sets it up from where the actor stands, on the waypoint map found
 * there for its brain, and leaves the search and the walk to its base class.
 */
#include "ai/BehaveMoveToDestination.h"

#include "ai/navigation/WpMaps.h"

void BehaveMoveToDestination::SetDestination(Vec3 destination) {
    auto finder = PathFinderPool::GetPathFinder();
    finder->SetUp(_pPosition(), destination, WpMaps::FindMapAt(_pPosition(), _pBrain()->_pWpMapNameId()), true);
    finder->_pDirection((destination - _pPosition()).Normalised());
    MoveToDestUsingPathFinder(std::move(finder));
}

void BehaveMoveToDestination::OnUpdate() {
    BehaveMoveToDestTraversePath::OnUpdate();
    if (_pIsFinishedPathTraversal()) Finish();
}
