/*
 * Takes a path finder that is set up, polls its search on each update and then leads the actor
 * along the path it found. One state decides what an update does: wait, let an older search stop,
 * search, or follow. Once there is a path, the brain gets its last plot as the destination, while
 * the follow point is moved ahead of the actor on each update. Arrival and being stuck each set a
 * flag of their own, and both lead back to WAITING, from where a new finder can start it all
 * again.
 */
#include "ai/BehaveMoveToDestTraversePath.h"

#include "actors/ActorLogicBase.h"
#include "actors/MovementSystemBase.h"
#include "ai/BrainActorBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"

void BehaveMoveToDestTraversePath::InitialiseData() {
    _path.reset();
    _atDestination = _inError = false;
}

bool BehaveMoveToDestTraversePath::MoveToDestUsingPathFinder(std::unique_ptr<PathFinder> finder) {
    // The result of the last walk goes first, so that a caller who polls for the end doesn't take
    // it for that of the new one.
    _atDestination = _inError = false;
    _distAlongPath = _timerStuck = 0;
    if (!finder) return false;
    if (!_pathFinder || !_pathFinder->_pIsWorking()) {
        StartSearch(std::move(finder));
        return true;
    }
    // A finder that still works can't go back to the pool yet, so the new one waits here. A third
    // request in the meantime replaces the waiting one.
    _pathFinderNext = std::move(finder);
    _pathFinder->StopPathFind(false);
    _stateCurrent = eState::STOPPING_LAST_PATHFIND;
    return true;
}

void BehaveMoveToDestTraversePath::StartSearch(std::unique_ptr<PathFinder> finder) {
    PathFinderPool::ReturnPathFinder(std::exchange(_pathFinder, std::move(finder)));
    _stateCurrent = eState::PATHFINDING;
    _pathFinder->StartSearch();
}

void BehaveMoveToDestTraversePath::StopMovement() {
    // While it waits, the actor may be moving on somebody else's order, which a stop would cancel.
    if (_stateCurrent == eState::WAITING) return;
    if (_pHasOwner()) _pBrain()->StopAllMovement(false);
    Abandon();
}

void BehaveMoveToDestTraversePath::Abandon() {
    PathFinderPool::ReturnPathFinder(std::move(_pathFinderNext));
    if (_pathFinder && _pathFinder->_pIsWorking()) _pathFinder->StopPathFind(true);
    PathFinderPool::ReturnPathFinder(std::move(_pathFinder));
    _stateCurrent = eState::WAITING;
}

void BehaveMoveToDestTraversePath::OnShutdown() {
    // Unlike StopMovement this gives the brain no order to stand.
    Abandon();
    _path.reset();
}

void BehaveMoveToDestTraversePath::OnUpdate() {
    // The finder goes first, so that the state below sees a search that ends in this update.
    if (_pathFinder) _pathFinder->Update();
    switch (_stateCurrent) {
        case eState::WAITING: return;
        case eState::STOPPING_LAST_PATHFIND: return UpdateStoppingLastPathFind();
        case eState::PATHFINDING: return UpdatePathFinding();
        case eState::FOLLOWING_PATH: return FollowPath();
    }
}

void BehaveMoveToDestTraversePath::UpdateStoppingLastPathFind() {
    if (!_pathFinder->_pIsWorking()) StartSearch(std::move(_pathFinderNext));
}

void BehaveMoveToDestTraversePath::UpdatePathFinding() {
    if (_pathFinder->_pIsWorking()) return;
    // The path must be taken out before Abandon gives the finder back to the pool. Abandon also
    // sets WAITING, which is why FOLLOWING_PATH is set after it.
    _path = _pathFinder->_pHasFoundDestination() ? _pathFinder->TakePath() : nullptr;
    Abandon();
    if (!_path || !_path->_pLastPlot()) return;
    _stateCurrent = eState::FOLLOWING_PATH;
    _distLookAhead = _pBrain()->_pLookAheadMin();
    _uIdCurrentWp = _path->_pUIdFirstPlot();
    _pBrain()->IssueMoveOrder(_path->_pLastPlot()->_posWorld, 1);
}

void BehaveMoveToDestTraversePath::FollowPath() {
    const PathPlot* const last = _path->_pLastPlot();
    if (!last) return End(_inError);  // its map is gone
    const Vec3 onPath = _path->GetPositionOnPath(_uIdCurrentWp, _pPosition(), _pBrain()->_pArrivalRange());
    // The old distance is kept for the difference below: from 4 to 4.5 metres is a progress of
    // 0.5.
    const float before = std::exchange(_distAlongPath, DistanceAlongPath(onPath));
    UpdateLookAheadDist();
    _pBrain()->_pFollowPos(_path->GetFollowPoint(_uIdCurrentWp, onPath, _distLookAhead));
    if (Distance(_pPosition(), last->_posWorld) <= _pBrain()->_pArrivalRange()) End(_atDestination);
    else UpdateStuckDetection(_distAlongPath - before);
}

// Beyond its second place the path counts places only, but who walks slowly between two of them is not stuck.
float BehaveMoveToDestTraversePath::DistanceAlongPath(Vec3 pointOnPath) const {
    const float distance = _path->GetDistanceAlongPath(_uIdCurrentWp, _pPosition());
    const PathPlot* const plot = _path->GetPlot(_uIdCurrentWp);
    if (!plot || _uIdCurrentWp == _path->_pUIdFirstPlot()) return distance;
    return distance + Distance(plot->_posWorld, pointOnPath);
}

// The caller picks the outcome by the flag it passes, which is set in place.
void BehaveMoveToDestTraversePath::End(bool& how) {
    how = true;
    Abandon();
}

void BehaveMoveToDestTraversePath::UpdateStuckDetection(float progress) {
    const bool stands = GlobalDefines::IsApproximately(_ourPosCurrent, _ourPosLast, DIST_STUCK_LEEWAY);
    // Progress or a move beyond the leeway sets the timer back to 0, so only an unbroken stand of
    // 3 seconds counts. Two seconds of standing, a step and two more seconds end nothing.
    _timerStuck = progress <= 0 && stands ? _timerStuck + Time::Delta() : 0;
    if (_timerStuck >= TIME_STUCK_CUTOFF) End(_inError);
}

void BehaveMoveToDestTraversePath::UpdateLookAheadDist() {
    const PathPlot* const plot = _path->GetPlot(_uIdCurrentWp);
    if (plot && plot->_pHasNext() && plot->_heightDiff < 0)
        _distLookAhead = plot->_distToNextPlot;  // down, not through
    const float least = _pBrain()->_pLookAheadMin(), most = _pBrain()->_pLookAheadMax();
    const MovementSystemBase* const moves = _pActorLogic()->_pMovementSystem();
    const bool isJumping = moves && moves->_pIsJumping();
    // Faster actors look farther ahead: with limits of 2 and 6, half speed gives 4, while a jump
    // gives 2 at any speed.
    const float wanted = isJumping ? least : least + (most - least) * _pBrain()->_pSpeedNormalised();
    // The distance changes by at most 2.5 metres a second, 0.25 in a step of 0.1 seconds, so the
    // followed point doesn't leap when the speed does.
    _distLookAhead = MoveTowards(_distLookAhead, wanted, SPEED_LOOKAHEAD_DIST_CHANGE * Time::Delta());
}
