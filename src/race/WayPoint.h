// A place on the track, and the ways that lead on from there.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Describe.h"
#include "runtime/core/Maths.h"

class SceneObject;
class TrackPath;
struct WayPoint;

// Leaves a path at a waypoint, and joins another one at one of its. Between the two lies less than runners look ahead,
// or they never get across.
struct TrackPathBranch {
    DESCRIBED(TrackPathBranch)

    // None when the object has no path, or that has no such waypoint.
    TrackPath* _pPath() const;
    const WayPoint* _pWaypointToBranchTo() const;

    Ref<SceneObject> _pathObj;
    int _wayPointIndex = 0;
};

// All is authored but the last two, which its path sets.
struct WayPoint {
    DESCRIBED(WayPoint)
    enum eFlags { COVERED = 1, MAGLOCK = 2, IN_AIR = 4, FORCE_MIN_LOOKAHEAD = 8 };

    Vec3 _pPosWorld() const;
    float _pWidth() const { return Distance(_posEdgeLeft, _posEdgeRight); }
    Vec3 _pRight() const { return (_posEdgeRight - _posEdgeLeft).Normalised(); }
    bool _pHasBranches() const { return !_pathBranches.empty(); }
    bool IsLastWpOnPath() const;                                        // of an open one
    Vec3 GetPositionOnWidthLineFromProportion(float proportion) const;  // 0: the left edge, 1: the right one
    void CopyFrom(const WayPoint& from, bool includeBranchData);

    // What comes next; none at the end of an open path.
    const WayPoint* CalculateNextTrackLookAheadWaypoint() const;  // by chance, where the way forks
    // Where it forks, the way that somebody looks along already.
    const WayPoint* CalculateNextTrackPositionWaypoint(const WayPoint* lookAhead) const;
    // The first branch, unless its path is one of those names.
    const WayPoint* CalculateNextRacePlottingWaypoint(const std::vector<std::string>& pathBlackList) const;

    Vec3 _position, _tangent;          // in the space of its path
    float _roll = 0;                   // degrees about the way
    Vec3 _upNormal, _dirForward;       // of the ground; zero when not set
    Vec3 _posEdgeLeft, _posEdgeRight;  // of the track
    std::vector<TrackPathBranch> _pathBranches;
    int _flags = 0;  // eFlags

    int _index = 0;
    Ref<TrackPath> _pathOwner;

private:
    const WayPoint* Following() const;  // on the same path
};

// A waypoint to keep; none once its path is gone.
class WayPointRef {
public:
    WayPointRef() = default;
    WayPointRef(const WayPoint* wayPoint);

    const WayPoint* Get() const;  // for use within this call only
    const WayPoint* operator->() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const WayPointRef& other) const = default;

private:
    Ref<TrackPath> _path;
    int _index = -1;
};
