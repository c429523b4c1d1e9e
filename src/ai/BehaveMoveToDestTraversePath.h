// Follows a path: the actor chases a point that runs ahead of it.
#pragma once

#include "ai/BehaveBase.h"
#include "ai/navigation/PathFinder.h"

class BehaveMoveToDestTraversePath : public BehaveBase {
public:
    // One that is set up. False for none.
    bool MoveToDestUsingPathFinder(std::unique_ptr<PathFinder> finder);
    void StopMovement();
    bool _pIsFinishedPathTraversal() const { return _atDestination || _inError; }
    bool _pIsFinishedInError() const { return _inError; }  // it was stuck

    void InitialiseData() override;
    void OnUpdate() override;
    void OnPause() override { StopMovement(); }
    void OnShutdown() override;

protected:
    virtual void UpdateLookAheadDist();

    float _distLookAhead = 0;  // metres

private:
    static constexpr float TIME_STUCK_CUTOFF = 3;  // seconds
    static constexpr float DIST_STUCK_LEEWAY = 0.1f, SPEED_LOOKAHEAD_DIST_CHANGE = 2.5f;
    enum class eState { WAITING, STOPPING_LAST_PATHFIND, PATHFINDING, FOLLOWING_PATH };

    void Abandon();
    void StartSearch(std::unique_ptr<PathFinder> finder);
    void UpdateStoppingLastPathFind();
    void UpdatePathFinding();
    void FollowPath();
    float DistanceAlongPath(Vec3 pointOnPath) const;  // metres
    void UpdateStuckDetection(float progress);
    void End(bool& how);

    eState _stateCurrent = eState::WAITING;
    std::unique_ptr<PathFinder> _pathFinder, _pathFinderNext;  // the second waits until the first has stopped
    std::unique_ptr<PathAi> _path;
    uint32_t _uIdCurrentWp = 0;
    float _distAlongPath = 0, _timerStuck = 0;
    bool _atDestination = false, _inError = false;
};
