/*
 * Spreads from the place nearest the start, giving the plots found so far a step in turn until the
 * end place is reached or no plot can step. A step tries at most one link, which may add a plot or
 * give a known one a cheaper predecessor. Plots look into three directions at first, and into the
 * rest when those gave nothing or a plot found from them is spent. If the end is never reached,
 * the nearest plot found takes its place.
 */
#include "ai/navigation/PathFinderInDir.h"

#include <limits>

#include "runtime/core/Log.h"

bool PathFinderInDir::StartSearch() {
    const auto refuse = [](const char* problem) {
        Log::Warning(std::string("PathFinderInDir - ") + problem);
        return false;
    };
    if (!_path) return refuse("Path has not been set, can not start pathfind.");
    if (!_map) return false;
    Wp* const wpStart = _map->FindClosestWpToPosition(_posStart, true);
    _wpEnd = _map->FindClosestWpToPosition(_posDestination, false);
    if (!wpStart) return refuse("starting pos not in WP space, pathfind will not start.");
    if (!_wpEnd) return refuse("finish pos not in WP space, pathfind will not start.");

    _posDestination.y = _wpEnd->_pPosition().y;
    _closeestPointSoFarSqrd = std::numeric_limits<float>::max();
    _closestPlot = nullptr;
    _linkSectorIndexToStart = wpStart->GetSectorIndexFromWorldSpaceDirection(_dir);
    _nextIndex = 0;
    _awake.clear();
    AddPlot(0, nullptr, *wpStart, eLinkType::WALK)._linksInSector =
        wpStart->GetLinksInSectorByIndex(_linkSectorIndexToStart);
    _isWorking = true;
    Update();
    return true;
}

PathPlot& PathFinderInDir::AddPlot(float score, PathPlot* previous, Wp& wp, eLinkType linkType) {
    // Entry i of _awake speaks for plot i of the path, so both must grow together.
    _awake.push_back(true);
    return _path->AddPathPlot(score, previous, wp, linkType);
}

void PathFinderInDir::UpdatePathFinding() {
    Round round;
    for (int steps = 0; steps < _stepsPerFrame && !_pFinishedLooking();) {
        PathPlot* const plot = NextInTurn(round);
        // There is no closest plot when not a single link could be followed from the start, and
        // then the search fails.
        if (!plot) return DestinationFound(_closestPlot);
        round.wasStep = MayStep(*plot);
        if (round.wasStep) {
            ++steps;
            Step(*plot);
        } else _awake[plot->_index] = false;
    }
}

// None when all have had their turn in vain: after a step each one, at the beginning of a call one less.
PathPlot* PathFinderInDir::NextInTurn(Round& round) {
    const size_t count = _awake.size();
    if (_nextIndex >= count) _nextIndex = 0;
    size_t next = _awake.find(char(true), _nextIndex);
    if (next == std::string::npos) next = _awake.find(char(true));
    if (next == std::string::npos) return nullptr;
    // Counts turns, sleepers included: of 5 plots, with the turn at 3 and only 1 awake, 3 are
    // passed over (3, 4 and 0). After a step the count begins anew with those; otherwise they are
    // added, plus one for the turn that failed.
    const size_t passedOver = (next + count - _nextIndex) % count;
    round.inVain = round.wasStep ? passedOver : round.inVain + passedOver + 1;
    _nextIndex = next + 1;
    return round.inVain > std::max<size_t>(count - 1, 1) ? nullptr : &(*_path)[next];
}

bool PathFinderInDir::MayStep(PathPlot& plot) {
    if (plot._deadEnd) return false;
    // Done with all directions: the predecessor may now look beyond its first three, and remembers
    // this plot so that Reparent can wake it.
    if (plot._linksInSector.empty() && plot._sectorsChecked >= Wp::NUM_SECTORS) {
        plot._deadEnd = plot._linksTraversed == 0;
        if (plot._prev) {
            LookEverywhere(*plot._prev);
            plot._prev->_spent.push_back(&plot);
        }
    } else if (plot._linksInSector.empty() && plot._sectorsChecked == NUM_SECTORS_FIRST_PASS && !plot._linksTraversed)
        plot._backTracked = true;
    return MayLookOn(plot);
}
bool PathFinderInDir::MayLookOn(const PathPlot& plot) {
    return !plot._deadEnd && plot._sectorsChecked < Wp::NUM_SECTORS &&
           (plot._backTracked || plot._sectorsChecked < NUM_SECTORS_FIRST_PASS);
}

void PathFinderInDir::LookEverywhere(PathPlot& plot) {
    plot._backTracked = true;
    _awake[plot._index] = true;
}

void PathFinderInDir::Step(PathPlot& plot) {
    ++_numIterationsTotal;
    if (plot._linksInSector.empty()) {
        static constexpr int Order[] = {0, 1, 7, 2, 6, 3, 5, 4};  // ahead, then ever farther to both sides
        // Directions count from that of the search, not of the plot: with a start sector of 6, the
        // third look goes to (6 + 7) % 8 = 5.
        const int sector = (_linkSectorIndexToStart + Order[plot._sectorsChecked++]) % Wp::NUM_SECTORS;
        plot._linksInSector = plot._wp->GetLinksInSectorByIndex(sector);
    }
    if (plot._linksInSector.empty()) return;
    const WpLink& link = plot._linksInSector.front();
    plot._linksInSector = plot._linksInSector.subspan(1);
    const bool isWayBack = plot._prev && plot._prev->_wp == link._wplinked;
    if (link._wplinked && !isWayBack && (link._type != eLinkType::JUMP || _canJump)) Follow(plot, link);
}

static float CostOf(eLinkType type, bool isAfterJump) {
    switch (type) {
        case eLinkType::DROP: return 1;
        case eLinkType::FALL: return 3;
        case eLinkType::JUMP: return isAfterJump ? 16 : 8;
        default: return 0;
    }
}

void PathFinderInDir::Follow(PathPlot& from, const WpLink& link) {
    Wp& target = *link._wplinked;
    // Each direction looked into costs 1: from a plot at 2 with three checked, a first jump gives
    // 2 + 3 + 8 = 13, one after a jump 21.
    const float score =
        from._score + float(from._sectorsChecked) + CostOf(link._type, from._linkType == eLinkType::JUMP);
    PathPlot* plot = _path->GetPlot(target);
    if (!plot) {
        plot = &AddPlot(score, &from, target, link._type);
        ++from._linksTraversed;
        const float distance = (plot->_posWorld - _posDestination).LengthSqr();
        if (distance < _closeestPointSoFarSqrd) {
            _closeestPointSoFarSqrd = distance;
            _closestPlot = plot;
        }
    } else if (plot->_score > score) {
        // No link costs less than 0 and scores only fall, so descendants never score below their
        // ancestors; the strict comparison thus keeps the chain of _prev free of loops.
        Reparent(*plot, from, score, link._type);
        ++from._linksTraversed;
    }
    // The first arrival ends the search, even when a cheaper way might still turn up.
    if (&target == _wpEnd) DestinationFound(plot);
}

void PathFinderInDir::Reparent(PathPlot& plot, PathPlot& from, float score, eLinkType linkType) {
    plot._backTracked = plot._deadEnd = false;
    plot._score = score;
    plot._prev = &from;
    plot._linkType = linkType;
    _awake[plot._index] = true;
    // They will tell it anew that they are done.
    for (const PathPlot* spent : std::exchange(plot._spent, {})) _awake[spent->_index] = true;
}
