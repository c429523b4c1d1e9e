/*
 * Works out in each frame where an actor is on the track and where a point ahead of him lies.
 * Update finds the position first, because the look-ahead starts from the distance just found; the
 * point may already be on the next path. Places on a path are given as a distance or in native
 * units, in which a way point's index is its own place. The look-ahead remembers both ends of its
 * last branch, so that it can stay on the chosen way.
 */
#include "race/TrackDataCollector.h"

#include "actors/ActorLogicBase.h"
#include "actors/ActorVisualBase.h"
#include "ai/BrainActorBase.h"
#include "engine/data/MathHelper.h"
#include "race/TrackManager.h"
#include "runtime/core/Time.h"

static constexpr float SPEED_OFFSET_MOVE = 1;  // a second

using Units = TrackPath::PositionUnits;

// ---- a point of the track ----

bool TrackDataCollector::TrackSplinePointData::_pNextWpOnDifferentSpline() const {
    return _wpCurrent && _wpNext && !_wpCurrent->_pathOwner->IsSameTrack(*_wpNext->_pathOwner);
}
bool TrackDataCollector::TrackSplinePointData::_pNextWpHasLooped() const {
    return _wpCurrent && _wpNext && _wpNext->_index == 0 &&
           _wpCurrent->_index == _wpCurrent->_pathOwner->_pIndexWpMax();
}

// Needs _wpCurrent on the path that the unit belongs to: unit 7.25 after way point 7 gives a
// proportion of 0.25.
void TrackDataCollector::TrackSplinePointData::PlaceAlong(float unit) {
    const TrackPath& path = *_wpCurrent->_pathOwner;
    _splineUnit = unit;
    _posCentreSpline = path.EvaluatePosition(unit);
    _dirCentreSpline = path.EvaluateTangent(unit).Normalised();
    _segmentProportion = unit - float(_wpCurrent->_index);
}

void TrackDataCollector::TrackSplinePointData::SpanEdges(float proportion) {
    const auto along = [proportion](Vec3 from, Vec3 to) { return from + (to - from) * proportion; };
    _posEdgeLeft = along(_wpCurrent->_posEdgeLeft, _wpNext->_posEdgeLeft);
    _posEdgeRight = along(_wpCurrent->_posEdgeRight, _wpNext->_posEdgeRight);
}

// A distance of 150 on a length of 600 is 0.25; a path without length gives 0 instead of a
// division by zero.
static float ShareOfPath(const TrackPath& path, float distance) {
    const float length = path._pPathLength();
    return length > 0 ? distance / length : 0;  // runners are ordered by it
}

// ---- start ----

TrackDataCollector::TrackDataCollector(ActorVisualBase& owner) : _ownerVisual(owner) {}

void TrackDataCollector::Initialise(const TrackSplinePointData* startingData) {
    // _hasInitialised stays false here, so Update tries again in the next frame.
    if (!TrackManager::_pExists() || !_ownerVisual) return;
    _hasInitialised = true;
    _dataLookAheadTrack = {};
    _dataPositionTrack = startingData ? *startingData : TrackSplinePointData();
    if (startingData) return;
    TrackSplinePointData& data = _dataPositionTrack;
    const Vec3 position = _ownerVisual->_pPosition();
    // Also fills _splineUnit, from which the distance and the share below are derived.
    const WayPoint* const start = TrackManager::_pInstance()->FindClosestWayPointOnPath(position, data._splineUnit);
    if (!start) return;
    data._wpCurrent = start;
    data._wpNext = start->CalculateNextTrackLookAheadWaypoint();
    data._splineDistance = start->_pathOwner->FromPathNativeUnits(data._splineUnit, Units::Distance);
    data._splineParametric = ShareOfPath(*start->_pathOwner, data._splineDistance);
    data._trackWidth = start->_pWidth();
    data._posCentreSpline = start->_position;
    data._dirCentreSpline = start->_dirForward;
    data._posEdgeLeft = start->_posEdgeLeft;
    data._posEdgeRight = start->_posEdgeRight;
    data._posOnWidthLine = MathHelper::ClosestPointOnLineSegment(position, data._posEdgeLeft, data._posEdgeRight);
}

// ---- each frame ----

void TrackDataCollector::Update() {
    if (!_ownerVisual) return;
    if (!_hasInitialised) Initialise();
    if (!_hasInitialised || !TrackManager::_pHasTrack()) return;
    // From edge to edge the offset changes by 2, so the point takes two seconds to glide across
    // the track.
    _offsetLookAheadActual =
        MoveTowards(_offsetLookAheadActual, _pCentreOffsetDesired(), SPEED_OFFSET_MOVE * Time::Delta());
    UpdatePosition();
    UpdateLookAhead();
}

void TrackDataCollector::SetLookAheadOffset(float offset, bool force) {
    _dataLookAheadTrack._centreOffsetDesired = offset;
    if (force) _offsetLookAheadActual = offset;
}

void TrackDataCollector::UpdatePosition() {
    TrackSplinePointData& data = _dataPositionTrack;
    const Vec3 position = _ownerVisual->_pPosition();
    float unit = data._splineUnit;
    const auto find = [&](const WayPointRef& near) {
        data._wpCurrent = TrackManager::_pInstance()->UpdateClosestWaypointOnPathFromPos(position, near.Get(), unit);
    };
    find(data._wpCurrent);
    if (!data._wpCurrent) return;
    // The search stays on one path, and before its end. Here he gets over the seam of a lap, or onto a branch.
    const auto far = [position](const WayPointRef& wp) { return (wp->_position - position).LengthSqr(); };
    // _wpNext is still that of the last frame. With the end of the lap 6 metres away and its
    // beginning 4, 16 is less than 36 and the search goes on from the beginning.
    if ((data._pNextWpOnDifferentSpline() || data._pNextWpHasLooped()) && far(data._wpNext) < far(data._wpCurrent))
        find(data._wpNext);
    TakeWayThatHeRuns(unit);
    const TrackPath& path = *data._wpCurrent->_pathOwner;
    data._splineUnit = unit;
    data._splineDistance = path.FromPathNativeUnits(unit, Units::Distance);
    data._splineParametric = ShareOfPath(path, data._splineDistance);
    // The look-ahead's way point is still that of the last frame, as UpdateLookAhead runs later,
    // unless TakeWayThatHeRuns has just moved it.
    data._wpNext = data._wpCurrent->CalculateNextTrackPositionWaypoint(_pWayPointLookAhead());
    if (!data._wpNext) return;

    data.PlaceAlong(unit);
    data.SpanEdges(data._segmentProportion);
    const Vec3 left = data._posEdgeLeft, right = data._posEdgeRight;
    data._posOnWidthLine = MathHelper::ClosestPointOnLineSegment(position, left, right);
    data._trackWidth = Distance(left, right);
    // 0 at the left edge and 1 at the right: 2 metres from the left on a width of 8 is 0.25.
    data._propPosOnWpLine = data._trackWidth > 0 ? Distance(data._posOnWidthLine, left) / data._trackWidth : 0;
    _onTrackRight = Dot(right - data._posCentreSpline, position - data._posCentreSpline) >= 0;
}

// At a fork he may run another way than the point ahead: then that comes to him.
void TrackDataCollector::TakeWayThatHeRuns(float& unit) {
    constexpr float STRAYED = 2;  // metres beside the track
    const Vec3 position = _ownerVisual->_pPosition();
    const auto strayed = [position](const WayPoint& wp, float at) {
        // Half the width comes off: 7 metres from the centre of a track 8 wide is 3 metres beside
        // it.
        return Distance(position, wp._pathOwner->EvaluatePosition(at)) - wp._pWidth() / 2;
    };
    const float beside = strayed(*_dataPositionTrack._wpCurrent.Get(), unit);
    if (beside < STRAYED) return;
    float unitThere = 0;
    const WayPoint* const there = TrackManager::_pInstance()->FindClosestWayPointOnPath(position, unitThere);
    // The other path must be at least a metre better, which keeps him from changing back and forth
    // between two that are about equally near.
    if (!there || there->_pathOwner->IsSameTrack(*_pTrackPathCurrent()) || strayed(*there, unitThere) > beside - 1)
        return;
    _dataPositionTrack._wpCurrent = _dataLookAheadTrack._wpCurrent = there;
    // The old branch began on the path he has left. Without a next way point UpdateLookAhead
    // chooses a new one.
    _dataLookAheadTrack._wpNext = {};
    _dataLookAheadTrack._distAlongPreviousSplineAtBranch = 0;
    // The caller goes on measuring on the new path, so it needs the unit that belongs to it.
    unit = unitThere;
}

static float DistanceOf(const WayPoint& wp) {
    return wp._pathOwner->FromPathNativeUnits(float(wp._index), Units::Distance);
}

// The short way round between two places.
static float OnThisLap(const TrackPath& path, float distance) {
    // On a loop of 400 a difference of -390 rounds to -1 lap and becomes 10; on an open path it
    // stays as it is.
    const float length = path._pPathLength();
    return path._pLooped() && length > 0 ? distance - length * std::round(distance / length) : distance;
}

void TrackDataCollector::UpdateLookAhead() {
    if (!_dataPositionTrack._wpCurrent) return;
    TrackSplinePointData& data = _dataLookAheadTrack;
    const ActorLogicBase* const owner = _ownerVisual->_pActorLogic();
    const BrainActorBase* const brain = owner ? owner->_pBrain() : nullptr;
    const TrackPath* path = _pTrackPathCurrent();
    // Without a brain the point lies at the actor's own distance.
    data._splineDistance = _dataPositionTrack._splineDistance + (brain ? brain->_pLookAheadMax() : 0);
    // Who fell off the track may have been put back before the branch.
    const float over = OnThisLap(*path, data._splineDistance - data._distAlongPreviousSplineAtBranch);
    // The point has passed its branch, but he has not yet. With the branch left at 100 and the
    // next path joined at 20, a point at 112 is 12 over and lies at 32 there.
    if (over >= 0 && data._wpCurrent && !data._wpCurrent->_pathOwner->IsSameTrack(*path)) {
        data._splineDistance = over + data._distAlongNextSplineAtBranch;
        path = data._wpCurrent->_pathOwner.Get();
    } else if (path->_pLooped()) data._splineDistance = path->StandardizePathDistance(data._splineDistance);
    const float unit = path->ToNativePathUnits(data._splineDistance, Units::Distance);
    const WayPointRef reached = path->WayPointBefore(unit);
    // At a fork the point chooses once: who chose in every frame would always leave the main way in the end. Then it stays on
    // its way from there to the next path, unless he is put back.
    const bool isCrossing = data._pNextWpOnDifferentSpline() && data._wpCurrent->_pathOwner->IsSameTrack(*path) &&
                            OnThisLap(*path, data._splineDistance - DistanceOf(*data._wpCurrent.Get())) >= 0;
    // At a crossing the exchange is not run, so _wpCurrent stays the way point before the gap.
    // Elsewhere a next one is chosen when the way point has changed or none is known.
    const bool isNew = !isCrossing && (std::exchange(data._wpCurrent, reached) != reached || !data._wpNext);
    data.PlaceAlong(unit);
    if (isNew) data._wpNext = data._wpCurrent->CalculateNextTrackLookAheadWaypoint();
    if (!data._wpNext || (data._pNextWpOnDifferentSpline() && !CrossToNextPath())) return;

    data._trackWidth = data._wpCurrent->_pWidth();
    data._splineParametric = ShareOfPath(*data._wpCurrent->_pathOwner, data._splineDistance);
    data.SpanEdges(data._segmentProportion);
    data._dirCentreSpline = data._wpCurrent->_pathOwner->EvaluateTangent(data._splineUnit).Normalised();
    // The offset runs from -1 at the left edge to 1 at the right: 0.5 lies at 0.75 of the way
    // across.
    _posLookAheadWithOffset = _offsetLookAheadActual == 0
                                  ? data._posCentreSpline
                                  : Lerp(data._posEdgeLeft, data._posEdgeRight, (_offsetLookAheadActual + 1) * 0.5f);
}

// From one path to the next it goes straight. False when the next one ends at once.
bool TrackDataCollector::CrossToNextPath() {
    TrackSplinePointData& data = _dataLookAheadTrack;
    // Both are kept for the next frames, in which UpdateLookAhead turns distances on one path into
    // distances on the other.
    data._distAlongPreviousSplineAtBranch = DistanceOf(*data._wpCurrent.Get());
    data._distAlongNextSplineAtBranch = DistanceOf(*data._wpNext.Get());
    const Vec3 gap = data._wpNext->_position - data._wpCurrent->_position;
    const float over = data._splineDistance - data._distAlongPreviousSplineAtBranch;
    // Still in the gap: 4 past the way point in a gap of 10 is 0.4 of the way. A gap of zero comes
    // in here only when over is not above 0, so nothing is divided by it.
    if (gap.Length() >= over) {
        data._segmentProportion = over > 0 ? over / gap.Length() : 0;
        data._posCentreSpline = data._wpCurrent->_position + gap * data._segmentProportion;
        return true;
    }
    // Must change first, as the lines below measure on the path of _wpCurrent.
    data._wpCurrent = data._wpNext;
    data._splineDistance = over + data._distAlongNextSplineAtBranch;
    data.PlaceAlong(data._wpCurrent->_pathOwner->ToNativePathUnits(data._splineDistance, Units::Distance));
    data._wpNext = data._wpCurrent->CalculateNextTrackLookAheadWaypoint();
    return bool(data._wpNext);
}

// ---- asked ----

TrackPath* TrackDataCollector::_pTrackPathCurrent() const {
    return _pWayPointCurrent() ? _pWayPointCurrent()->_pathOwner.Get() : nullptr;
}

Vec3 TrackDataCollector::_pDirTrackNormal() const {
    const WayPoint *const from = _pWayPointCurrent(), *const to = _pWayPointNext();
    // Turns from one way point's normal to the next along the segment; without both it is straight
    // up.
    return from && to ? Slerp(from->_upNormal, to->_upNormal, _dataPositionTrack._segmentProportion) : Vec3::Up();
}

// Walks on from his way point and takes a branch where it leads to the look-ahead's path. With
// numAhead 0 the answer is his own way point, and without a position there is none.
const WayPoint* TrackDataCollector::GetWpAheadOfUs(int numAhead) const {
    const WayPoint* wp = _pWayPointCurrent();
    const WayPoint* const ahead = _pWayPointLookAhead();
    for (int i = 0; wp && i < numAhead; ++i) {
        const WayPoint* branch = nullptr;
        for (const TrackPathBranch& way : wp->_pathBranches)
            if (const WayPoint* const target = way._pWaypointToBranchTo();
                !branch && ahead && target && target->_pathOwner->IsSameTrack(*ahead->_pathOwner))
                branch = target;
        // At the end of a path with no branch to follow the walk stops early, at the look-ahead's
        // way point or else at this last one.
        if (!branch && wp->IsLastWpOnPath()) return ahead ? ahead : wp;
        const TrackPath& path = *wp->_pathOwner;
        wp = branch ? branch : path.WayPointAt(wp->_index == path._pIndexWpMax() ? 0 : wp->_index + 1);
    }
    return wp;
}
