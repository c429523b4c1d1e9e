// The ring of points that ships follow to sail round an island.
#pragma once

#include <optional>
#include <vector>

#include "ai/AvoidableBase.h"
#include "runtime/core/Maths.h"
#include "runtime/physics/Physics.h"

class AvoidancePoint {
    DESCRIBED(AvoidancePoint)
public:
    Vec3 _pPosWp() const { return _posWp; }                // where ships sail, at height 0
    Vec3 _pPosCollision() const { return _posCollision; }  // the coast behind it
    Vec3 _pNormalOfCollider() const { return _normalOfCollider; }
    Vec3 _pTangentToIsland() const { return _tangent; }  // along the ring, anticlockwise
    Vec3 _pDirFromRoot() const { return _dirFromRoot; }  // out to sea

private:
    friend class AvoidableIsland;

    // As the island's file keeps it: in the island's own space.
    Vec3 _posLocal, _normalOfColliderLocal, _tangentLocal, _dirFromRootLocal;
    // In the world, as long as the island stays.
    Vec3 _posWp, _posCollision, _normalOfCollider, _tangent, _dirFromRoot;
};

// One on each island's root object. The points follow the island when it moves. An island whose scene stores none lays
// them at its first frame.
class AvoidableIsland : public AvoidableBase {
    DESCRIBED(AvoidableIsland)
public:
    AvoidableIsland* _pIslandData() override { return this; }

    bool _pHasWps() const { return !_wps.empty(); }
    // Clockwise, seen from above. They hold for the present call.
    const std::vector<AvoidancePoint>& _pWps() const;
    const AvoidancePoint* GetWpByIndex(int index) const;  // none beyond the ring
    int GetWpIndexClosestToPos(Vec3 position) const;      // -1: no ring
    // The next point clockwise, or anticlockwise; the first follows the last.
    int WrapIndex(int index, bool clockwise) const;
    // For who is there and heads so: the first point that lies ahead, and which way on from it. The ring has points.
    struct WayRound {
        int index;
        bool clockwise;
    };
    WayRound FindWayRound(Vec3 position, Vec3 forward) const;
    // How far they lie off the coast.
    float _pDistAvoidance() const { return _avoidanceDist; }
    void _pDistAvoidance(float value);

    // Lays the ring anew, by rays from all around to the colliders on and below this object: the physics must know them.
    // Colliders below that the rays meet are marked. False, with an error, and no ring, when a ray misses the island.
    bool MapWaypoints();
    void ClearWaypoints() { _wps.clear(); }
    Vec3 _pPosAvoidanceRoot() const;  // the middle of the ring, at height 0

    void BeforeFirstFrame() override {
        if (!_pHasWps()) MapWaypoints();
    }

private:
    bool MapPoint(Vec3 outward, const std::vector<Collider*>& own);

    // Authored.
    Vec2 _rootPos;          // the ring's middle, from that of the island's collider
    float _baseRadius = 5;  // of a circle round all of the island
    int _numWayPoints = 8;
    float _avoidanceDist = 5.5f;

    mutable std::vector<AvoidancePoint> _wps;
    mutable uint64_t _worldAt = 0;  // the transform's changes when the points were reckoned
};
