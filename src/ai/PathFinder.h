// Not built yet: ways over the waypoints of islands. So far nobody finds one.
#pragma once

#include <memory>
#include <string>

#include "runtime/core/Maths.h"

class WpMap;

struct WpMaps {
    // Of the island at that place, for a kind of actor; or none.
    static WpMap* GetMapForActorType(Vec3 /*position*/, const std::string& /*actorType*/) { return nullptr; }
};

// A point of a path, known by its waypoint's number.
struct PathPlot {
    Vec3 _posWorld;
    float _distToNextPlot = 0, _heightDiff = 0;  // up to the next one
    bool _pHasNext = false;
};

class PathAi {
public:
    virtual ~PathAi() = default;

    virtual uint32_t _pUIdFirstPlot() const = 0;
    virtual const PathPlot* GetPlot(uint32_t wpUId) const = 0;  // or none
    virtual const PathPlot* _pLastPlot() const = 0;
    // The point of the path nearest to a position; counts the plot on when that has been passed.
    virtual Vec3 GetPositionOnPath(uint32_t& currentWpId, Vec3 position, float arrivalRange) const = 0;
    virtual Vec3 GetFollowPoint(uint32_t currentWpId, Vec3 pointOnPath, float lookAhead) const = 0;
    virtual float GetDistanceAlongPath(uint32_t currentWpId, Vec3 position) const = 0;
};

// Searches some steps each frame.
class PathFinder {
public:
    static constexpr int NUM_STEPS_PER_FRAME = 300;

    virtual ~PathFinder() = default;

    virtual void SetUp(Vec3 start, Vec3 destination, WpMap* map, bool canJump, int stepsPerFrame) = 0;
    virtual void _pDirection(Vec3 value) = 0;  // to look first
    virtual bool StartSearch() = 0;
    virtual void Update() = 0;
    virtual void StopPathFind(bool forceImmediate) = 0;
    virtual bool _pIsWorking() const = 0;
    virtual bool _pHasFoundDestination() const = 0;
    virtual std::unique_ptr<PathAi> TakePath() = 0;
};

struct PathFinderPool {
    static std::unique_ptr<PathFinder> GetPathFinder() { return nullptr; }  // or none
    static void ReturnPathFinder(std::unique_ptr<PathFinder> /*finder*/) {}
};
