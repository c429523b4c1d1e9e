// Searches a way over an island, some steps each frame.
#pragma once

#include "ai/navigation/PathAi.h"

enum class ePathFinders { TO_DEST_IN_DIRECTION = 0, NUM_PATHFINDERS = 1 };

// Comes from the pool, is set up, and started; who owns it calls Update each frame until it no longer works.
class PathFinder {
public:
    static constexpr int NUM_STEPS_PER_FRAME = 300, NUM_REMOVALS_PER_FRAME = 200;

    virtual ~PathFinder() = default;
    virtual ePathFinders _pType() const = 0;

    void SetUp(Vec3 start, Vec3 destination, WpMap* map, bool canJump, int stepsPerFrame = NUM_STEPS_PER_FRAME);
    void _pDirection(Vec3 value) { _dir = value; }  // to look first
    // False, after a warning, when the map has no place for the start or the destination.
    virtual bool StartSearch() = 0;
    void Update();
    // Not at once: over the next frames.
    void StopPathFind(bool forceImmediate);

    bool _pIsWorking() const { return _isWorking; }
    // What can't be reached counts as found at the nearest place that can.
    bool _pHasFoundDestination() const { return _foundDestination && !_inError; }
    bool _pFinishedLooking() const { return _inError || _foundDestination || _aborted; }
    int _pNumIterations() const { return _numIterationsTotal; }
    const PathAi* _pPath() const { return _path.get(); }
    Vec3 _pPosStart() const { return _posStart; }
    Vec3 _pPosDestination() const { return _posDestination; }
    std::unique_ptr<PathAi> TakePath() { return std::move(_path); }

protected:
    virtual void UpdatePathFinding() = 0;   // one call's steps
    void DestinationFound(PathPlot* plot);  // none: the search has failed

    int _stepsPerFrame = 0, _numIterationsTotal = 0;
    bool _isWorking = false, _canJump = false;
    std::unique_ptr<PathAi> _path;
    Ref<WpMap> _map;
    Vec3 _posStart, _posDestination, _dir = Vec3::Forward();

private:
    void UpdateCleanUp();

    bool _foundDestination = false, _aborted = false, _inError = false;
};

// Of those that nobody uses.
class PathFinderPool {
public:
    static std::unique_ptr<PathFinder> GetPathFinder(ePathFinders type = ePathFinders::TO_DEST_IN_DIRECTION);
    static void ReturnPathFinder(std::unique_ptr<PathFinder> finder);  // with its path, unless that was taken

private:
    static inline std::vector<std::unique_ptr<PathFinder>> _pathfinders;
};
