/*
 * Finds the way on from a waypoint, along its own path or through a branch into another one.
 * Branches and WayPointRef hold no waypoint but an index, and look it up through the path on each
 * use. At a fork two calls belong together: CalculateNextTrackLookAheadWaypoint picks a way, and
 * CalculateNextTrackPositionWaypoint follows that choice, so the result of the first has to be
 * handed to the second.
 */
#include "race/WayPoint.h"

#include <algorithm>

#include "race/TrackPath.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(TrackPathBranch, void, _pathObj, _wayPointIndex)
DESCRIBE(WayPoint, void, _position, _tangent, _roll, _upNormal, _dirForward, _posEdgeLeft, _posEdgeRight, _pathBranches,
         _flags)

TrackPath* TrackPathBranch::_pPath() const { return _pathObj ? _pathObj->Get<TrackPath>() : nullptr; }
const WayPoint* TrackPathBranch::_pWaypointToBranchTo() const {
    const TrackPath* const path = _pPath();
    return path ? path->WayPointAt(_wayPointIndex) : nullptr;
}

// ---- the place ----

Vec3 WayPoint::_pPosWorld() const { return _pathOwner ? _pathOwner->transform().PointToWorld(_position) : _position; }
bool WayPoint::IsLastWpOnPath() const {
    return _pathOwner && !_pathOwner->_pLooped() && _index == _pathOwner->_pIndexWpMax();
}
Vec3 WayPoint::GetPositionOnWidthLineFromProportion(float proportion) const {
    return Lerp(_posEdgeLeft, _posEdgeRight, proportion);
}

void WayPoint::CopyFrom(const WayPoint& from, bool includeBranchData) {
    // The assignment below replaces the branches too, so the list that shall survive is put aside
    // first: the source's or this one's own. Index and owner come from the source in both cases.
    std::vector<TrackPathBranch> branches = includeBranchData ? from._pathBranches : std::move(_pathBranches);
    *this = from;
    _pathBranches = std::move(branches);
}

// ---- the ways on ----

const WayPoint* WayPoint::Following() const {
    // Needs an owner, which the callers check first. With a highest index of 9, waypoint 9 leads
    // to 0 on a looped path and to none on an open one.
    if (_index < _pathOwner->_pIndexWpMax()) return _pathOwner->WayPointAt(_index + 1);
    return _pathOwner->_pLooped() ? _pathOwner->WayPointAt(0) : nullptr;
}

const WayPoint* WayPoint::CalculateNextTrackLookAheadWaypoint() const {
    if (!_pathOwner) return nullptr;
    if (!_pHasBranches()) return Following();
    std::vector<const WayPoint*> ways;  // at its end a path that forks leads into others only
    if (_index < _pathOwner->_pIndexWpMax()) ways.push_back(Following());
    for (const TrackPathBranch& branch : _pathBranches)
        if (const WayPoint* const target = branch._pWaypointToBranchTo()) ways.push_back(target);
    return ways.empty() ? nullptr : ways[size_t(Random::Int(0, int(ways.size())))];
}

const WayPoint* WayPoint::CalculateNextTrackPositionWaypoint(const WayPoint* lookAhead) const {
    if (!_pathOwner) return nullptr;
    // Held at the highest index: the last waypoint of an open path without branches gets itself
    // back, not null.
    const WayPoint* const onPath = _pathOwner->WayPointAt(std::min(_index + 1, _pathOwner->_pIndexWpMax()));
    if (!_pHasBranches()) return _pathOwner->_pLooped() ? Following() : onPath;
    if (!lookAhead || !lookAhead->_pathOwner) return nullptr;
    if (lookAhead->_pathOwner->IsSameTrack(*_pathOwner)) return onPath;
    for (const TrackPathBranch& branch : _pathBranches)
        if (const TrackPath* const path = branch._pPath(); path && path->IsSameTrack(*lookAhead->_pathOwner))
            return branch._pWaypointToBranchTo();
    return nullptr;
}

const WayPoint* WayPoint::CalculateNextRacePlottingWaypoint(const std::vector<std::string>& pathBlackList) const {
    if (!_pathOwner) return nullptr;
    // A target is there only if its path is, so the name can be read without a further check.
    for (const TrackPathBranch& branch : _pathBranches)
        if (const WayPoint* const target = branch._pWaypointToBranchTo();
            target && std::ranges::find(pathBlackList, branch._pPath()->_pName()) == pathBlackList.end())
            return target;
    return Following();
}

// ---- kept ----

WayPointRef::WayPointRef(const WayPoint* wayPoint) {
    if (!wayPoint) return;
    _path = wayPoint->_pathOwner;
    _index = wayPoint->_index;
}
const WayPoint* WayPointRef::Get() const { return _path ? _path->WayPointAt(_index) : nullptr; }
