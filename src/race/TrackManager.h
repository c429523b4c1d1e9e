// All paths of the race, and who is where on them.
#pragma once

#include "engine/core/ControllerBase.h"
#include "race/TrackPath.h"

// Its own object and those below it hold the paths.
class TrackManager : public ControllerBase<TrackManager> {
    DESCRIBED(TrackManager)
public:
    static bool _pHasTrack() { return _pExists() && !_pInstance()->_paths.empty(); }

    // Places on paths are counted in segments; see TrackPathBase.
    // Of all waypoints the one of which the middle or an edge is nearest. None without a track.
    const WayPoint* FindClosestWayPointOnPath(Vec3 position, float& unitCurrent) const;
    // The same for somebody who was at a waypoint a moment ago; he stays on its path.
    const WayPoint* UpdateClosestWaypointOnPathFromPos(Vec3 position, const WayPoint* currentWp,
                                                       float& unitCurrent) const;
    // Side ways lead off the first path and back to it. How far that one has come beside a place, 0 to 1.
    bool IsMainPath(const TrackPath& path) const { return !_paths.empty() && _paths.front() == &path; }
    float ShareOfMainPath(Vec3 position) const;
    // On the first path, 0 to 1; false without one.
    bool GetPathPositionAndForwardFromNormalisedDistance(float distNorm, Vec3& pos, Vec3& forward) const;

    void OnCreation() override;

protected:
    bool TakesPlaceOf(TrackManager&) override { return false; }

private:
    std::vector<Ref<TrackPath>> _paths;
};
