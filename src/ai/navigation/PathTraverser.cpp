/*
 * Leads a brain along a way: a finder handed in is started, or waits until the one at work has
 * wound down, and then its path is taken over and followed. UpdateTraversal, called each frame,
 * moves the finder on and acts by state; while following, it hands the brain a point ahead on the
 * way. Changes of state go through SwitchToState, which resets the timers and does what the new
 * state begins with. Arrival, being stuck and a failed search all lead back to waiting.
 */
#include "ai/navigation/PathTraverser.h"

#include "ai/BrainActorBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"

PathTraverser::PathTraverser(BrainActorBase& brain) : _distLookAhead(brain._pLookAheadMin()), _brainOwner(brain) {}

// The brain may be gone by now, and has others to heed if it is not.
PathTraverser::~PathTraverser() {
    PathFinderPool::ReturnPathFinder(std::move(_pathFinder));
    PathFinderPool::ReturnPathFinder(std::move(_pathFinderNext));
}

bool PathTraverser::TraverseToDestUsingPathFinder(std::unique_ptr<PathFinder> finder) {
    _pathCurrent.reset();
    _atDestination = _inError = false;
    _distAlongPathCurrent = _distAlongPathCurrentNorm = _distAlongPathLast = 0;
    if (_brainOwner) _posOwnerCurrent = _posOwnerLast = _brainOwner->_pOurPos();
    if (!finder) {
        StopMovement();
        return false;
    }
    if (_pIsPathFinding()) {
        // One that was still waiting here has been overtaken and goes back to the pool; the
        // running one is cleaned up first, over the next frames.
        PathFinderPool::ReturnPathFinder(std::exchange(_pathFinderNext, std::move(finder)));
        SwitchToState(eState::MTDTP_STOPPING_LAST_PATHFIND);
    } else {
        PathFinderPool::ReturnPathFinder(std::exchange(_pathFinder, std::move(finder)));
        SwitchToState(eState::MTDTP_PATHFINDING);
    }
    return true;
}

void PathTraverser::StopMovement() {
    if (_brainOwner) _brainOwner->StopAllMovement(false);
    if (_stateCurrent != eState::MTDTP_WAITING) SwitchToState(eState::MTDTP_WAITING);
}

void PathTraverser::SwitchToState(eState state) {
    _stateCurrent = state;
    _timerLink = _timerStuck = 0;
    _linkTypeCurrent = eLinkType::WALK;
    switch (state) {
        case eState::MTDTP_WAITING:
            PathFinderPool::ReturnPathFinder(std::move(_pathFinderNext));
            return PathFinderPool::ReturnPathFinder(std::move(_pathFinder));
        case eState::MTDTP_STOPPING_LAST_PATHFIND: return _pathFinder->StopPathFind(false);
        // A refusal needs no handling here: the finder then does not work and has found nothing,
        // so the next update goes to waiting.
        case eState::MTDTP_PATHFINDING: _pathFinder->StartSearch(); return;
        case eState::MTDTP_FOLLOWING_PATH: return BeginToFollow();
    }
}

void PathTraverser::BeginToFollow() {
    // Before the finder goes back, as the pool's SetUp would drop the path.
    _pathCurrent = _pathFinder->TakePath();
    PathFinderPool::ReturnPathFinder(std::move(_pathFinder));
    _distLookAhead = _brainOwner->_pLookAheadMin();
    _uIdCurrentWp = _pathCurrent->_pUIdFirstPlot();
    if (const PathPlot* last = _pathCurrent->_pLastPlot()) _brainOwner->IssueMoveOrder(last->_posWorld, 1);
    // The order matters: the position sets the link's type and length, the look-ahead needs both,
    // and the follow point needs the results of the two.
    UpdatePosOnPath();
    UpdateLookAheadDist(true);
    _posFollowPoint = _pathCurrent->GetFollowPoint(_uIdCurrentWp, _posOnPathCurrent, _distLookAhead);
    _brainOwner->_pFollowPos(_posFollowPoint);
}

// ---- each frame ----

void PathTraverser::UpdateTraversal() {
    if (!_brainOwner) {
        if (_stateCurrent != eState::MTDTP_WAITING) SwitchToState(eState::MTDTP_WAITING);
        return;
    }
    if (_pathFinder) _pathFinder->Update();
    _posOwnerLast = std::exchange(_posOwnerCurrent, _brainOwner->_pOurPos());
    switch (_stateCurrent) {
        case eState::MTDTP_WAITING: return;
        case eState::MTDTP_STOPPING_LAST_PATHFIND:
            if (_pIsPathFinding()) return;
            PathFinderPool::ReturnPathFinder(std::exchange(_pathFinder, std::move(_pathFinderNext)));
            return SwitchToState(eState::MTDTP_PATHFINDING);
        case eState::MTDTP_PATHFINDING:
            if (_pIsPathFinding()) return;
            return SwitchToState(_pathFinder->_pHasFoundDestination() ? eState::MTDTP_FOLLOWING_PATH
                                                                      : eState::MTDTP_WAITING);
        case eState::MTDTP_FOLLOWING_PATH: return FollowPath();
    }
}

void PathTraverser::FollowPath() {
    _timerLink += Time::Delta();
    UpdatePosOnPath();
    UpdateLookAheadDist(false);
    _posFollowPoint = _pathCurrent->GetFollowPoint(_uIdCurrentWp, _posOnPathCurrent, _distLookAhead);
    _brainOwner->_pFollowPos(_posFollowPoint);
    UpdateArrival();
    // Arrival may have ended the way, and a check after that could still set _inError.
    if (_stateCurrent == eState::MTDTP_FOLLOWING_PATH) UpdateStuckDetection();
}

void PathTraverser::UpdatePosOnPath() {
    const uint32_t before = _uIdCurrentWp;
    _posOnPathCurrent = _pathCurrent->GetPositionOnPath(_uIdCurrentWp, _posOwnerCurrent, _brainOwner->_pArrivalRange());
    if (_uIdCurrentWp != before) _timerLink = 0;
    _linkTypeCurrent = _pathCurrent->GetCurrentLinkType(_uIdCurrentWp);
    _lengthLink = _pathCurrent->GetCurrentLinkLength(_uIdCurrentWp);
    const float distance = _pathCurrent->GetDistanceAlongPath(_uIdCurrentWp, _posOwnerCurrent);
    // Lags one value behind and changes only when a distance beats it: after going back from 5 to
    // 3 with 4 kept here, 3.5 is no progress yet, but 4.2 is.
    if (distance > _distAlongPathLast) _distAlongPathLast = _distAlongPathCurrent;
    _distAlongPathCurrent = distance;
    _distAlongPathCurrentNorm = _pathCurrent->GetDistanceAlongPathNormalised(_uIdCurrentWp, _posOwnerCurrent);
}

void PathTraverser::UpdateLookAheadDist(bool snap) {
    const float least = _brainOwner->_pLookAheadMin(), most = _brainOwner->_pLookAheadMax();
    float wanted = least;
    if (_linkTypeCurrent == eLinkType::DROP || _linkTypeCurrent == eLinkType::FALL) wanted = most;
    else if (_linkTypeCurrent != eLinkType::JUMP)
        wanted = least + (most - least) * _brainOwner->_pSpeedNormalised() * (1 - _pStuckTimeNormalised());
    // With 1 and 5 metres, speed 0.5 and a stuck share of 0.25, walking wants 1 + 4 * 0.5 * 0.75 =
    // 2.5; a link of 7 metres makes it 7. The distance shrinks at once but grows by 4 metres a
    // second at most.
    wanted = std::max(wanted, _lengthLink);
    const bool isAtOnce = snap || wanted < _distLookAhead;
    _distLookAhead = isAtOnce ? wanted : MoveTowards(_distLookAhead, wanted, (most - least) * Time::Delta());
}

void PathTraverser::UpdateArrival() {
    const PathPlot* const last = _pathCurrent->_pLastPlot();
    // In a straight line, not along the way, so passing close to the end early counts as well.
    if (last && Distance(_posOwnerCurrent, last->_posWorld) <= _brainOwner->_pArrivalRange()) End(_atDestination);
}

// Beyond the first link only places that were passed count as progress.
void PathTraverser::UpdateStuckDetection() {
    const bool stands = GlobalDefines::IsApproximately(_posOwnerCurrent, _posOwnerLast, DIST_STUCK_LEEWAY);
    const bool isStuck = _distAlongPathLast >= _distAlongPathCurrent || stands;
    _timerStuck = isStuck ? _timerStuck + Time::Delta() : 0;
    // Creeping along the first link keeps clearing the stuck timer, so the link's own timer puts a
    // limit on it.
    const bool isLate = !isStuck && _lengthLink > 0 && _timerLink > TIME_STUCK_CUTOFF;
    if (_timerStuck >= TIME_STUCK_CUTOFF || isLate) End(_inError);
}

void PathTraverser::End(bool& how) {
    // The outcome outlives the state: SwitchToState leaves it alone, and the next order clears it.
    how = true;
    SwitchToState(eState::MTDTP_WAITING);
}
