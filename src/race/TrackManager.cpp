/*
 * Turns a position in the world into a place on one of the race's paths, and a share of the first
 * path back into a position and direction. The paths are gathered once at creation; a search then
 * asks a curve for its nearest place and goes back to the waypoint before it. A waypoint found
 * once can be handed in again, which keeps the next search short and on the same path.
 */
#include "race/TrackManager.h"

#include <algorithm>
#include <limits>

DESCRIBE(TrackManager, Component)

static constexpr int STEPS_PER_SEGMENT = 2;
static constexpr int SEGMENT_RADIUS = 5;  // so far somebody gets in a frame at most

void TrackManager::OnCreation() {
    // The order counts: the path that comes first here is the main one, by which shares are
    // measured.
    for (TrackPath* const path : Object().GetAllBelow<TrackPath>()) _paths.emplace_back(path);
}

const WayPoint* TrackManager::FindClosestWayPointOnPath(Vec3 position, float& unitCurrent) const {
    const WayPoint* closest = nullptr;
    float nearest = std::numeric_limits<float>::max();
    for (const Ref<TrackPath>& path : _paths) {
        if (!path) continue;
        const float unit = path->FindClosestPoint(position, 0, TrackPath::WHOLE_PATH, STEPS_PER_SEGMENT);
        const WayPoint* const candidate = path->WayPointBefore(unit);
        if (!candidate) continue;
        // Paths compete by the waypoint before the place, not by the place itself; a tie keeps the
        // earlier path.
        const float distance =
            std::min({(candidate->_position - position).LengthSqr(), (candidate->_posEdgeLeft - position).LengthSqr(),
                      (candidate->_posEdgeRight - position).LengthSqr()});
        if (distance >= nearest) continue;
        nearest = distance;
        closest = candidate;
        unitCurrent = unit;
    }
    return closest;
}

const WayPoint* TrackManager::UpdateClosestWaypointOnPathFromPos(Vec3 position, const WayPoint* currentWp,
                                                                 float& unitCurrent) const {
    if (!currentWp || !currentWp->_pathOwner) return nullptr;
    const auto path = std::ranges::find_if(_paths, [&](const Ref<TrackPath>& candidate) {
        return candidate && candidate->IsSameTrack(*currentWp->_pathOwner);
    });
    // The unit keeps its old value here.
    if (path == _paths.end()) return currentWp;
    // Begins one waypoint back, so that at index 10 of a long path the first pass covers places 4
    // to 15.
    unitCurrent =
        (*path)->FindClosestPoint(position, std::max(currentWp->_index - 1, 0), SEGMENT_RADIUS, STEPS_PER_SEGMENT);
    return (*path)->WayPointBefore(unitCurrent);
}

float TrackManager::ShareOfMainPath(Vec3 position) const {
    if (_paths.empty() || !_paths.front()) return 0;
    const TrackPath& path = *_paths.front();
    return path.FromPathNativeUnits(path.FindClosestPoint(position, 0, TrackPath::WHOLE_PATH, STEPS_PER_SEGMENT),
                                    TrackPath::PositionUnits::Normalized);
}

bool TrackManager::GetPathPositionAndForwardFromNormalisedDistance(float distNorm, Vec3& pos, Vec3& forward) const {
    if (_paths.empty() || !_paths.front()) return false;
    const TrackPath& path = *_paths.front();
    const float place = path.ToNativePathUnits(distNorm, TrackPath::PositionUnits::Normalized);
    pos = path.EvaluatePosition(place);
    forward = path.EvaluateTangent(place).Normalised();
    return true;
}
