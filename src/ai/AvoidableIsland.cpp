/*
 * Keeps a ring of points round an island and tells callers where to join it and which way to
 * follow it. MapWaypoints casts a ray inwards for each direction and stores what it hits in the
 * island's own space. _pWps turns that into world space, and does so again only when the
 * transform's change count differs from the one in _worldAt. Lookups of points go through _pWps,
 * so they follow a moved island.
 */
#include "ai/AvoidableIsland.h"

#include <array>

#include "engine/data/MathHelper.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/physics/Collider.h"

DESCRIBE(AvoidancePoint, void, _posLocal, _normalOfColliderLocal, _tangentLocal, _dirFromRootLocal)
DESCRIBE(AvoidableIsland, AvoidableBase, _rootPos, _baseRadius, _numWayPoints, _avoidanceDist, _wps, MapWaypoints)

// ---- the ring ----

const std::vector<AvoidancePoint>& AvoidableIsland::_pWps() const {
    const Transform& island = transform();
    // The exchange stores the present count and yields the old one, so test and update are one
    // step.
    if (std::exchange(_worldAt, island.Changes()) == island.Changes()) return _wps;
    for (AvoidancePoint& wp : _wps) {
        wp._posCollision = island.PointToWorld(wp._posLocal);
        wp._normalOfCollider = island.DirectionToWorld(wp._normalOfColliderLocal);
        wp._tangent = island.DirectionToWorld(wp._tangentLocal);
        wp._dirFromRoot = island.DirectionToWorld(wp._dirFromRootLocal);
        // The distance is added along the ray's direction, not along the collider's normal: with
        // 5.5, a coast 20 m from the middle gives a point at 25.5 m.
        wp._posWp = wp._posCollision + wp._dirFromRoot * _avoidanceDist;
        wp._posWp.y = 0;
    }
    return _wps;
}

const AvoidancePoint* AvoidableIsland::GetWpByIndex(int index) const {
    return index >= 0 && size_t(index) < _wps.size() ? &_pWps()[size_t(index)] : nullptr;
}

// The points all lie at height 0, so the height of the position does not change which one is
// nearest.
int AvoidableIsland::GetWpIndexClosestToPos(Vec3 position) const {
    const auto nearer = [&](const AvoidancePoint& a, const AvoidancePoint& b) {
        return (a._posWp - position).LengthSqr() < (b._posWp - position).LengthSqr();
    };
    const auto& wps = _pWps();
    return wps.empty() ? -1 : int(std::min_element(wps.begin(), wps.end(), nearer) - wps.begin());
}

// With 8 points, 7 leads clockwise to 0, and 0 leads anticlockwise to 7.
int AvoidableIsland::WrapIndex(int index, bool clockwise) const {
    return MathHelper::Wrap(index + (clockwise ? 1 : -1), 0, int(_wps.size()));
}

AvoidableIsland::WayRound AvoidableIsland::FindWayRound(Vec3 position, Vec3 forward) const {
    const int closest = GetWpIndexClosestToPos(position);
    const AvoidancePoint& point = *GetWpByIndex(closest);
    // The tangent points anticlockwise, so heading against it means clockwise.
    const bool clockwise = Dot(point._pTangentToIsland(), forward) <= 0;
    const bool isClockwiseOfIt = Dot(position - point._pPosWp(), point._pTangentToIsland()) <= 0;
    // A ship that has already passed the closest point gets the next one. On the clockwise side of
    // point 3, one heading clockwise gets 4, one heading anticlockwise gets 3.
    return {isClockwiseOfIt == clockwise ? WrapIndex(closest, clockwise) : closest, clockwise};
}

void AvoidableIsland::_pDistAvoidance(float value) {
    _avoidanceDist = value;
    // No longer matches the transform's count, provided that is not 0 itself, so the next _pWps
    // reckons the points with the new distance.
    _worldAt = 0;
}

// ---- laying it ----

Vec3 AvoidableIsland::_pPosAvoidanceRoot() const {
    const Collider* const own = Object().Get<Collider>();
    const Vec3 middle = (own ? own->WorldBox().centre : transform().Position()) +
                        transform().VectorToWorld({_rootPos.x, 0, _rootPos.y});
    return {middle.x, 0, middle.z};
}

bool AvoidableIsland::MapWaypoints() {
    ClearWaypoints();
    const auto own = Object().GetAllBelow<Collider>(true);
    if (own.empty()) {
        Log::Error("AvoidableIsland - no colliders found, exit with fail", this);
        return false;
    }
    const Vec3 forward = transform().Forward();
    for (int i = 0; i < _numWayPoints; ++i) {
        // With 8 points the rays stand 45 degrees apart, beginning at the island's forward; number
        // 3 is at 135.
        const Quat turn = Quat::About(Vec3::Up(), 360.f / float(_numWayPoints) * float(i));
        if (MapPoint(turn * Vec3{forward.x, 0, forward.z}.Normalised(), own)) continue;
        ClearWaypoints();
        return false;
    }
    _worldAt = 0;
    return true;
}

bool AvoidableIsland::MapPoint(Vec3 outward, const std::vector<Collider*>& own) {
    std::array<RayHit, 20> buffer;
    const int count = Physics::RayAll(_pPosAvoidanceRoot() + outward * _baseRadius, -outward, _baseRadius,
                                      GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore, buffer);
    if (count == 0) {
        Log::Error(
            "AvoidableIsland - ERROR raycast missed island, quitting out for safety, Count: " + ToText(_wps.size()),
            this);
        Log::Error("AvoidableIsland - Is your base radius large enough to encapsulate the whole island?", this);
        return false;
    }
    const std::span hits(buffer.begin(), size_t(count));
    // The nearest hit to the start of the ray is the outermost coast, so the search below needs
    // them in order.
    std::sort(hits.begin(), hits.end(), [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    // Colliders of other islands may lie within the radius; they are passed over.
    const auto hit = std::find_if(hits.begin(), hits.end(), [&](const RayHit& h) {
        return std::find(own.begin(), own.end(), h.collider.Get()) != own.end();
    });
    if (hit == hits.end()) {
        Log::Error("AvoidableIsland - ERROR raycast did not hit island ", this);
        return false;
    }
    SceneObject& coast = hit->collider->Object();
    // The island itself and the marker from an earlier ray are both an AvoidableBase, so no object
    // is marked twice.
    if (!coast.Get<AvoidableBase>()) coast.Add<AvoidableIslandChild>();

    AvoidancePoint& wp = _wps.emplace_back();
    wp._posLocal = transform().PointToLocal(hit->point);
    wp._normalOfColliderLocal = transform().DirectionToLocal(hit->normal);
    wp._tangentLocal = transform().DirectionToLocal(Cross(outward, Vec3::Up()));
    wp._dirFromRootLocal = transform().DirectionToLocal(outward);
    return true;
}
