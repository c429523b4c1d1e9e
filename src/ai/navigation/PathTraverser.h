// Walks its brain's actor along a way: the actor chases a point that runs ahead of it.
#pragma once

#include "ai/navigation/PathFinder.h"

class BrainActorBase;

// Steps with UpdateTraversal, each frame. After a search that fails it is neither finished nor has it a path.
class PathTraverser {
public:
    static constexpr float TIME_STUCK_CUTOFF = 3;      // seconds
    static constexpr float DIST_STUCK_LEEWAY = 0.05f;  // metres a frame

    explicit PathTraverser(BrainActorBase& brain);
    virtual ~PathTraverser();
    PathTraverser(const PathTraverser&) = delete;
    PathTraverser& operator=(const PathTraverser&) = delete;

    // One that is set up, but not started. False for none.
    bool TraverseToDestUsingPathFinder(std::unique_ptr<PathFinder> finder);
    void UpdateTraversal();
    void StopMovement();
    void Rest() { _timerStuck = _timerLink = 0; }  // each frame in which the actor has a reason to stand still

    bool _pIsFinishedPathTraversal() const { return _atDestination || _inError; }
    bool _pIsFinishedInError() const { return _inError; }  // stuck, or too long on one link
    bool _pIsPathFinding() const { return _pathFinder && _pathFinder->_pIsWorking(); }
    bool _pHasPath() const { return _pathCurrent != nullptr; }
    const PathAi* _pPath() const { return _pathCurrent.get(); }
    uint32_t _pUIdCurrentWp() const { return _uIdCurrentWp; }
    float _pDistAlongPathNorm() const { return _distAlongPathCurrentNorm; }  // 0 to 1
    Vec3 _pPosFollowPoint() const { return _posFollowPoint; }
    float _pStuckTimeNormalised() const { return std::min(_timerStuck / TIME_STUCK_CUTOFF, 1.f); }
    eLinkType _pLinkTypeCurrent() const { return _linkTypeCurrent; }

protected:
    virtual void UpdateLookAheadDist(bool snap);

    float _distLookAhead;  // metres

private:
    enum class eState { MTDTP_WAITING, MTDTP_STOPPING_LAST_PATHFIND, MTDTP_PATHFINDING, MTDTP_FOLLOWING_PATH };

    void SwitchToState(eState state);
    void BeginToFollow();
    void FollowPath();
    void UpdatePosOnPath();
    void UpdateArrival();
    void UpdateStuckDetection();
    void End(bool& how);

    Ref<BrainActorBase> _brainOwner;
    eState _stateCurrent = eState::MTDTP_WAITING;
    std::unique_ptr<PathFinder> _pathFinder, _pathFinderNext;  // the second waits until the first has stopped
    std::unique_ptr<PathAi> _pathCurrent;
    bool _atDestination = false, _inError = false;
    uint32_t _uIdCurrentWp = PathPlot::UID_LAST_PLOT;
    eLinkType _linkTypeCurrent = eLinkType::WALK;
    float _lengthLink = -1;                                          // metres; -1: there is none
    float _timerStuck = 0, _timerLink = 0;                           // seconds
    float _distAlongPathCurrent = 0, _distAlongPathCurrentNorm = 0;  // metres; 0 to 1
    float _distAlongPathLast = 0;
    Vec3 _posOnPathCurrent, _posFollowPoint, _posOwnerCurrent, _posOwnerLast;
};
