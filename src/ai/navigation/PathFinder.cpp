/*
 * Takes a search through its phases: SetUp clears the last one, a subclass starts it, and Update
 * spends each call either on looking or, once that has ended, on cleaning up the path. After a
 * normal end the finder goes on working until the clean-up is through, and only then is its path
 * complete. The pool keeps idle finders for reuse.
 */
#include "ai/navigation/PathFinder.h"

#include <algorithm>

#include "ai/navigation/PathFinderInDir.h"

void PathFinder::SetUp(Vec3 start, Vec3 destination, WpMap* map, bool canJump, int stepsPerFrame) {
    _map = map;
    _path = map ? std::make_unique<PathAi>(*map) : nullptr;
    _posStart = start;
    _posDestination = destination;
    _canJump = canJump;
    _stepsPerFrame = stepsPerFrame;
    _numIterationsTotal = 0;
    _isWorking = _foundDestination = _aborted = _inError = false;
}

void PathFinder::Update() {
    if (!_isWorking) return;
    if (!_map || !_path) _isWorking = _foundDestination = false;  // the island is gone
    else if (_pFinishedLooking()) UpdateCleanUp();
    else UpdatePathFinding();
}

void PathFinder::StopPathFind(bool forceImmediate) {
    if (!_isWorking) return;
    _aborted = true;
    _foundDestination = false;
    _isWorking = !forceImmediate;
}

void PathFinder::DestinationFound(PathPlot* plot) {
    if (plot) _path->SetEnd(*plot);
    (plot ? _foundDestination : _inError) = true;
}

void PathFinder::UpdateCleanUp() {
    // At most 200 plots go per call: of 450 to drop, three calls take 200, 200 and 50, and the
    // fourth finishes.
    if (_path->RemoveAnyNonFinalPlots(NUM_REMOVALS_PER_FRAME) > 0) return;
    _inError |= _path->_pLengthTotal() <= 0;
    for (PathPlot* plot = _path->_pLastPlot(); plot && plot->_prev; plot = plot->_prev)
        plot->_linkType = plot->_prev->_wp->GetLinkTypeToWp(plot->_wpUId);
    _isWorking = false;
}

// ---- the pool ----

std::unique_ptr<PathFinder> PathFinderPool::GetPathFinder(ePathFinders type) {
    const auto idle = std::ranges::find(_pathfinders, type, [](const auto& finder) { return finder->_pType(); });
    if (idle == _pathfinders.end()) return std::make_unique<PathFinderInDir>();
    std::unique_ptr<PathFinder> finder = std::move(*idle);
    _pathfinders.erase(idle);
    return finder;
}

void PathFinderPool::ReturnPathFinder(std::unique_ptr<PathFinder> finder) {
    if (!finder) return;
    // Without a map SetUp drops the path, so an idle finder holds no plots.
    finder->SetUp({}, {}, nullptr, false);
    _pathfinders.push_back(std::move(finder));
}
