// The points of an arena that two teams fight for. They sleep unless that is what is played.
#pragma once

#include <map>

#include "engine/core/ControllerBase.h"
#include "match/SeaCapturePoint.h"

class ControllerCapturePoints : public ControllerBase<ControllerCapturePoints> {
    DESCRIBED(ControllerCapturePoints)
public:
    Event<int, int> _pOnPointCaptured;  // the point's id, the team

    void EnableCaptureMode();
    void DisableCaptureMode();

    const std::vector<Ref<SeaCapturePoint>>& _pCapturePoints() const { return _capturePoints; }
    std::map<int, int> _pTeamControllingPoints() const;  // how many points a team holds; not those without any

    // Each answers none when there is no such point.
    Ref<Transform> FindClosestCapturePoint(Vec3 position) const;
    Ref<Transform> FindClosestUncapturedCapturePoint(Vec3 position, int teamId) const;
    Ref<SeaCapturePoint> FindPointOfBoat(int actorId) const;  // where that ship is

    // For a fight about one point at a time: the others sleep. Without a call of these all are awake.
    const Ref<SeaCapturePoint>& _pCurrentCapturePoint() const { return _capturePoints.at(_currentCapturePoint); }
    void SetCapturePoint(int index);
    void FindNewCapturePoint();  // by chance, but another one

    void OnCreation() override;

private:
    template <class Condition>
    Ref<Transform> FindClosest(Vec3 position, const Condition& fits) const;

    std::vector<Ref<SeaCapturePoint>> _capturePoints;  // authored
    size_t _currentCapturePoint = 0;
};
