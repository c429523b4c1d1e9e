/*
 * Answers which point of the arena is nearest, which holds a ship and how many each team has, and
 * decides which are awake. OnCreation gives each point its index as id and passes its captures on
 * through one event, so listeners need only this object. Both searches by distance share
 * FindClosest and differ only in their condition.
 */
#include "match/ControllerCapturePoints.h"

#include "runtime/core/Random.h"

DESCRIBE(ControllerCapturePoints, Component, _capturePoints)

void ControllerCapturePoints::OnCreation() {
    for (size_t i = 0; i < _capturePoints.size(); ++i) {
        _capturePoints[i]->Setup(int(i));
        _capturePoints[i]->_pOnZoneCaptured.Add([this](int id, int team) { _pOnPointCaptured(id, team); });
    }
}

void ControllerCapturePoints::EnableCaptureMode() {
    for (const Ref<SeaCapturePoint>& point : _capturePoints) point->EnableZone();
}
void ControllerCapturePoints::DisableCaptureMode() {
    for (const Ref<SeaCapturePoint>& point : _capturePoints) point->DisableZone();
}

std::map<int, int> ControllerCapturePoints::_pTeamControllingPoints() const {
    std::map<int, int> points;
    // A team that holds nothing has no entry, rather than a zero.
    for (const Ref<SeaCapturePoint>& point : _capturePoints)
        if (point->_pOccupyingTeam() >= 0) ++points[point->_pOccupyingTeam()];
    return points;
}

template <class Condition>
Ref<Transform> ControllerCapturePoints::FindClosest(Vec3 position, const Condition& fits) const {
    Ref<Transform> closest;
    // Squares are enough for comparing. Infinity lets the first fitting point win; of two equally
    // near ones the earlier in the list stays.
    float least = std::numeric_limits<float>::infinity();
    for (const Ref<SeaCapturePoint>& point : _capturePoints) {
        const float distance = (point->transform().Position() - position).LengthSqr();
        if (distance >= least || !fits(*point)) continue;
        least = distance;
        closest = point->transform();
    }
    return closest;
}

Ref<Transform> ControllerCapturePoints::FindClosestCapturePoint(Vec3 position) const {
    return FindClosest(position, [](const SeaCapturePoint&) { return true; });
}
Ref<Transform> ControllerCapturePoints::FindClosestUncapturedCapturePoint(Vec3 position, int teamId) const {
    return FindClosest(position, [&](const SeaCapturePoint& point) { return point._pOccupyingTeam() != teamId; });
}

Ref<SeaCapturePoint> ControllerCapturePoints::FindPointOfBoat(int actorId) const {
    const auto found = std::ranges::find_if(
        _capturePoints, [&](const Ref<SeaCapturePoint>& point) { return point->IsBoatInZone(actorId); });
    return found == _capturePoints.end() ? nullptr : *found;
}

void ControllerCapturePoints::SetCapturePoint(int index) {
    if (index < 0 || size_t(index) >= _capturePoints.size()) return;
    // All go to sleep before the chosen one wakes, so choosing the current point again leaves it
    // awake.
    DisableCaptureMode();
    _currentCapturePoint = size_t(index);
    _pCurrentCapturePoint()->EnableZone();
}
void ControllerCapturePoints::FindNewCapturePoint() {
    // With 3 points, a draw of 2 while 2 is current moves on to 0. An empty list gives -1, which
    // SetCapturePoint ignores; a lone point is chosen again.
    const int count = int(_capturePoints.size()), found = count > 0 ? Random::Int(0, count) : -1;
    SetCapturePoint(found == int(_currentCapturePoint) ? (found + 1) % count : found);
}
