// Tracks that tests draw: 10 metres wide, with smooth bends.
#pragma once

#include "race/TrackManager.h"
#include "runtime/core/SceneObject.h"

// All paths drawn by one TestTrack hang below one root. Draw them first and call Open last, since
// Open needs the root that the first Draw makes.
class TestTrack {
public:
    TrackPath& Draw(const std::string& name, const std::vector<Vec3>& places, bool looped = false) {
        if (!root) root = SceneObject::Create("Track");
        std::vector<WayPoint> wayPoints(places.size());
        const size_t count = places.size();
        for (size_t i = 0; i < count; ++i) {
            // An open path has no neighbour beyond its ends, and a zero vector stands for it; a
            // looped one wraps round, so that the first place follows the last.
            const Vec3 before = i > 0 || looped ? places[i] - places[(i + count - 1) % count] : Vec3();
            const Vec3 after = i + 1 < count || looped ? places[(i + 1) % count] - places[i] : Vec3();
            WayPoint& wp = wayPoints[i];
            wp._position = places[i];
            wp._dirForward = (before.Normalised() + after.Normalised()).Normalised();
            const float next = before == Vec3() ? after.Length() : before.Length();
            // A third of the shorter gap beside it, so that a long gap doesn't make the bend
            // overshoot a short one: gaps of 10 and 80 give 3.33. At an end the only gap counts.
            wp._tangent = wp._dirForward * (after == Vec3() ? next : std::min(next, after.Length())) / 3;
            const Vec3 right = Cross(Vec3::Up(), wp._dirForward);
            wp._posEdgeLeft = places[i] - right * 5;
            wp._posEdgeRight = places[i] + right * 5;
        }
        auto& path = SceneObject::Create(name, &*root).Add<TrackPath>();
        path.SetWayPoints(wayPoints, looped, 20);
        return path;
    }
    static void Branch(TrackPath& from, int index, TrackPath& to, int at) {
        // Works on a copy and sets it anew, keeping whether the path is looped.
        std::vector<WayPoint> wayPoints = from._pWayPoints();
        TrackPathBranch& branch = wayPoints[size_t(index)]._pathBranches.emplace_back();
        branch._pathObj = to.Object();
        branch._wayPointIndex = at;
        from.SetWayPoints(wayPoints, from._pLooped(), 20);
    }
    void Open() { root->Add<TrackManager>(); }

    Ref<SceneObject> root;
};
