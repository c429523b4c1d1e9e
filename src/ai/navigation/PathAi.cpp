/*
 * Keeps places as plots, joins the chosen ones into a path and tells a walker where on it to go.
 * AddPathPlot only links backwards; SetEnd then goes back from the last plot and fills in what
 * following needs. RemoveAnyNonFinalPlots belongs after it, since until then no plot is marked as
 * final by this code. The methods for following look up the plot of the current id and give a
 * neutral answer without one.
 */
#include "ai/navigation/PathAi.h"

#include <algorithm>

PathPlot* PathAi::GetPlot(uint32_t wpUId) const {
    const Wp* const wp = _map ? _map->FindWpFromId(wpUId) : nullptr;
    return wp ? GetPlot(*wp) : nullptr;
}

PathPlot& PathAi::AddPathPlot(float score, PathPlot* previous, Wp& wp, eLinkType linkType) {
    // Each plot has its own allocation, so the plain pointers to it stay good when _plots grows.
    PathPlot& plot = *_plots.emplace_back(std::make_unique<PathPlot>());
    plot._index = _plots.size() - 1;
    plot._wp = &wp;
    plot._wpUId = wp._uId;
    plot._posWorld = wp._pPosition();
    plot._score = score;
    plot._prev = previous;
    plot._linkType = linkType;
    return *(_plotOfWp[wp._index] = &plot);
}

void PathAi::SetEnd(PathPlot& last) {
    _uIdFirstPlot = _uIdLastPlot = last._wpUId;
    last._final = true;
    _lengthTotal = 0;
    // Distance, direction and _next are kept at the earlier of two plots. A single plot makes no
    // round: it is first and last, with length 0.
    for (PathPlot* plot = &last; plot->_prev; plot = plot->_prev) {
        PathPlot& before = *plot->_prev;
        const Vec3 way = plot->_posWorld - before._posWorld;
        before._heightDiff = way.y;
        before._distToNextPlot = way.Length();
        before._dirToNextPlot = way.Normalised();
        before._next = plot;
        before._final = true;
        _uIdFirstPlot = before._wpUId;
        _lengthTotal += before._distToNextPlot;
    }
}

int PathAi::RemoveAnyNonFinalPlots(int maxToRemove) {
    int removed = 0;
    // Goes from the back, so an erase leaves the indices still to come alone. A result below
    // maxToRemove means that none are left.
    for (size_t i = _plots.size(); i-- > 0 && removed < maxToRemove;) {
        if (_plots[i]->_final) continue;
        _plotOfWp[_plots[i]->_wp->_index] = nullptr;
        _plots.erase(_plots.begin() + ptrdiff_t(i));
        ++removed;
    }
    return removed;
}

// ---- following it ----

Vec3 PathAi::GetPositionOnPath(uint32_t& currentWpId, Vec3 position, float arrivalRange) const {
    const PathPlot* const current = GetPlot(currentWpId);
    if (!current) return position;
    const PathPlot* const next = current->_next;
    if (!next) return current->_posWorld;
    const auto moveOn = [&] {
        currentWpId = next->_wpUId;
        return next->_posWorld;
    };
    // Two places at one point: there is no way between them that one could be on.
    if (current->_distToNextPlot <= 0) return moveOn();
    if (Dot(position - current->_posWorld, current->_dirToNextPlot) <= 0) return current->_posWorld;

    // On a bend, next counts as passed only beyond the plane square to the new direction.
    const Vec3 onwards = (next->_pHasNext() ? next : current)->_dirToNextPlot;
    // Who is far below it is still on his way up, on a lift perhaps.
    const bool isBelow = position.y < next->_posWorld.y - 1;
    const bool hasPassed = !isBelow && Dot(position - next->_posWorld, onwards) > 0;
    // A jump does not end by passing; the point on the path has to come within arrivalRange.
    if (next->_linkType != eLinkType::JUMP && hasPassed) return moveOn();
    const Vec3 onPath =
        current->_posWorld + current->_dirToNextPlot * Dot(position - current->_posWorld, current->_dirToNextPlot);
    const Vec3 off = onPath - next->_posWorld;
    // Compares the largest axis, not the length. On a straight path from (0,0,0) to (10,0,0) with
    // range 1, (4,0,2) gives (4,0,0) and stays, while (9.5,0,2) is 0.5 away and moves on.
    const float farthest = std::max({std::abs(off.x), std::abs(off.y), std::abs(off.z)});
    return farthest < arrivalRange ? moveOn() : onPath;
}

Vec3 PathAi::GetFollowPoint(uint32_t currentWpId, Vec3 pointOnPath, float lookAhead) const {
    const PathPlot* plot = lookAhead > 0 ? GetPlot(currentWpId) : nullptr;
    if (!plot) return pointOnPath;
    if (!plot->_next) return plot->_posWorld;
    float toNext = Distance(pointOnPath, plot->_next->_posWorld);
    if (toNext >= lookAhead) return pointOnPath + plot->_dirToNextPlot * lookAhead;
    do {
        plot = plot->_next;
        if (!plot->_next) return plot->_posWorld;
        // With 5 to look ahead and 2 left to the next place, 3 remain; if the next stretch is 4
        // long, the point lies 3 along it.
        lookAhead -= toNext;
        toNext = plot->_distToNextPlot;
    } while (lookAhead > toNext);
    return plot->_posWorld + plot->_dirToNextPlot * lookAhead;
}

float PathAi::GetDistanceAlongPath(uint32_t currentWpId, Vec3 position) const {
    const PathPlot *const current = GetPlot(currentWpId), *const first = GetPlot(_uIdFirstPlot);
    if (!current || !first) return 0;
    if (current == first) return Distance(first->_posWorld, position);
    float distance = 0;
    for (const PathPlot* plot = first; plot && plot != current; plot = plot->_next) distance += plot->_distToNextPlot;
    return distance;
}
float PathAi::GetDistanceAlongPathNormalised(uint32_t currentWpId, Vec3 position) const {
    // On the first stretch the distance is a straight line from the start and can exceed the
    // total, hence the clamp. A path of one place has length 0 and must not be divided by.
    return _lengthTotal > 0 ? std::clamp(GetDistanceAlongPath(currentWpId, position) / _lengthTotal, 0.f, 1.f) : 0;
}

eLinkType PathAi::GetCurrentLinkType(uint32_t currentWpId) const {
    const PathPlot* const plot = GetPlot(currentWpId);
    // The type of a link is kept at its far end, its length at the near one.
    return plot && plot->_next ? plot->_next->_linkType : eLinkType::WALK;
}
float PathAi::GetCurrentLinkLength(uint32_t currentWpId) const {
    const PathPlot* const plot = GetPlot(currentWpId);
    return plot && plot->_next ? plot->_distToNextPlot : -1;
}
