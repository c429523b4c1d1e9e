/*
 * Draws a curve through waypoints and answers for position, tangent and orientation at any place
 * on it. Each of these asks SegmentAt for the two waypoints around the place, blends between them
 * in the path's own space and then applies the object's transform. Directions and tangents that
 * were not authored are filled in at creation, before the waypoints learn their index and owner.
 * The tools replace or rebuild the same waypoints, so they renew those links as well.
 */
#include "race/TrackPath.h"

#include <algorithm>
#include <limits>

#include "ai/navigation/PathSpline.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(TrackPath, TrackPathBase, _looped, _wayPoints)

// ---- waypoints ----

const std::string& TrackPath::_pName() const { return Object().Name; }

const WayPoint* TrackPath::WayPointAt(int index) const {
    return index >= 0 && index <= _pIndexWpMax() ? &_wayPoints[size_t(index)] : nullptr;
}
const WayPoint* TrackPath::WayPointBefore(float pos) const {
    return _wayPoints.empty() ? nullptr : WayPointAt(std::clamp(int(std::floor(pos)), 0, _pIndexWpMax()));
}

void TrackPath::OnCreation() {
    // Goes upwards because the last waypoint of an open path copies the direction of the one
    // before it. Either a tangent or a direction is enough to keep a waypoint as authored.
    for (size_t i = 0; i < _wayPoints.size(); ++i)
        if (_wayPoints[i]._tangent == Vec3() && _wayPoints[i]._dirForward == Vec3()) LeadOn(_wayPoints, i, _looped);
    OwnWayPoints();
}

// Has to run whenever the list is replaced, since searches start from a waypoint's index and find
// its path through its owner.
void TrackPath::OwnWayPoints() {
    for (size_t i = 0; i < _wayPoints.size(); ++i) {
        _wayPoints[i]._index = int(i);
        _wayPoints[i]._pathOwner = *this;
    }
}

// ---- the curve ----

float TrackPath::_pMaxPos() const {
    if (_wayPoints.size() < 2) return 0;
    // Four waypoints make four segments when looped, but three when open.
    return float(_looped ? _wayPoints.size() : _wayPoints.size() - 1);
}

// Needs at least one waypoint, as the index is taken modulo their count. On a loop of four, place
// 3.25 lies between waypoints 3 and 0 with share 0.25, and ends the lap.
TrackPath::Segment TrackPath::SegmentAt(float pos) const {
    constexpr float ON_WAYPOINT = 0.0001f;
    const size_t count = _wayPoints.size();
    const float place = StandardizePos(pos), nearest = std::round(place);
    const auto waypoint = [&](float index) -> const WayPoint& { return _wayPoints[size_t(index) % count]; };
    // So close to a waypoint both ends are the same object, which the callers recognise by its
    // address; they then take its values without blending.
    if (std::abs(place - nearest) < ON_WAYPOINT) return {waypoint(nearest), waypoint(nearest), 0, false};
    const float from = std::floor(place);
    return {waypoint(from), waypoint(from + 1), place - from, size_t(from) + 1 == count};
}

Vec3 TrackPath::EvaluatePosition(float pos) const {
    if (_wayPoints.empty()) return transform().Position();
    const auto [a, b, share, endsLap] = SegmentAt(pos);
    // The tangents give the inner control points: forwards from the first waypoint, backwards from
    // the second.
    const Vec3 point = &a == &b ? a._position
                                : PathSplineTools::GetPoint(a._position, a._position + a._tangent,
                                                            b._position - b._tangent, b._position, share);
    return transform().PointToWorld(point);
}

Vec3 TrackPath::EvaluateTangent(float pos) const {
    if (_wayPoints.empty()) return transform().Forward();
    const auto [a, b, share, endsLap] = SegmentAt(pos);
    const Vec3 tangent = &a == &b ? a._tangent
                                  : PathSplineTools::GetFirstDerivative(a._position, a._position + a._tangent,
                                                                        b._position - b._tangent, b._position, share);
    return transform().DirectionToWorld(tangent);
}

Quat TrackPath::EvaluateOrientation(float pos) const {
    const Quat own = transform().Rotation();
    if (_wayPoints.empty()) return own;
    const auto [a, b, share, endsLap] = SegmentAt(pos);
    const auto knowsGround = [](const WayPoint& wp) {
        return !SamePoint(wp._upNormal, {}) && !SamePoint(wp._dirForward, {});
    };
    // Both ends must have a normal and a direction; otherwise the tangent and the rolls decide.
    if (knowsGround(a) && knowsGround(b))
        return own * Slerp(Quat::Look(a._dirForward, a._upNormal), Quat::Look(b._dirForward, b._upNormal), share);

    const Vec3 forward = EvaluateTangent(pos);
    if (forward.LengthSqr() < 1e-8f) return own;
    // Over the seam a track that has turned over once goes on where it began.
    const float roll =
        endsLap ? Lerp(std::fmod(a._roll, 360.f), std::fmod(b._roll, 360.f), share) : Lerp(a._roll, b._roll, share);
    // The tangent is in the world already, so the object's rotation comes in only through its up
    // direction. The roll turns about the local forward axis before the look rotation applies.
    return Quat::Look(forward, own.Up()) * Quat::About(Vec3::Forward(), roll);
}

// ---- for tools ----

void TrackPath::SetWayPoints(std::vector<WayPoint> wayPoints, bool looped, int resolution) {
    _wayPoints = std::move(wayPoints);
    _looped = looped;
    m_Resolution = resolution;
    OwnWayPoints();
    // The lengths measured so far belong to the old curve.
    InvalidateDistanceCache();
}

void TrackPath::LeadOn(std::vector<WayPoint>& wayPoints, size_t index, bool looped) {
    if (wayPoints.size() < 2) return;
    WayPoint& wp = wayPoints[index];
    const bool isLast = index + 1 == wayPoints.size();
    const Vec3 onwards = wayPoints[isLast ? 0 : index + 1]._position - wp._position;
    if (isLast && !looped) {
        // Nothing follows the end of an open path, so the waypoint before it must have its
        // direction by now.
        wp._dirForward = wayPoints[index - 1]._dirForward;
        wp._tangent = wp._dirForward * 2;
    } else {
        const Vec3 before = index > 0 ? wp._position - wayPoints[index - 1]._position : Vec3();
        // Unit directions are added, so a long segment does not outweigh a short one.
        wp._dirForward = (before.Normalised() + onwards.Normalised()).Normalised();
        // A quarter of the way to the next waypoint: 40 metres give a tangent of 10.
        wp._tangent = wp._dirForward * (onwards.Length() * 0.25f);
    }
    wp._upNormal = Cross(wp._dirForward, wp._pRight());
    // The clamp keeps rounding from pushing the sine out of range, where asin gives no number. A
    // right vector with y at 0.5 gives a roll of 30 degrees.
    wp._roll = -std::asin(Clamp(-wp._pRight().y, -1, 1)) * RadiansToDegrees;  // negative with the left edge higher
}

void TrackPath::GenWpsFromManualSpline() {
    if (_wayPoints.size() < 2) return;
    const auto way = [this](size_t from) {
        return (_wayPoints[from + 1]._position - _wayPoints[from]._position).Normalised();
    };
    const size_t last = _wayPoints.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        WayPoint& wp = _wayPoints[i];
        wp._posEdgeLeft = wp._posEdgeRight = wp._position;
        wp._dirForward = i == 0      ? way(0)
                         : i == last ? _wayPoints[i - 1]._dirForward
                                     : (way(i - 1) + way(i)).Normalised();
        // Without a normal, EvaluateOrientation falls back on tangents and rolls.
        wp._upNormal = {};
    }
    OwnWayPoints();
}

void TrackPath::ClearWaypointFlags() {
    for (WayPoint& wp : _wayPoints) wp._flags = 0;
}

TrackPath::Closest TrackPath::FindClosestTrackPath(Vec3 position) {
    Closest closest;
    float nearest = std::numeric_limits<float>::max();
    for (TrackPath* const path : SceneObject::FindAll<TrackPath>()) {
        // With the default steps each path is searched at its own resolution.
        const float pos = path->FindClosestPoint(position, 0, WHOLE_PATH, DEFAULT_STEPS);
        const Vec3 point = path->EvaluatePosition(pos);
        const float distance = (point - position).LengthSqr();
        if (distance >= nearest) continue;
        nearest = distance;
        closest = {*path, point, path->EvaluateOrientation(pos), pos};
    }
    return closest;
}
