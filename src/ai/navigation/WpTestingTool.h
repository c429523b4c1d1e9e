// For developers: tries the ways over an island between objects of a scene, and tells what it found and how long it took.
#pragma once

#include "ai/navigation/PathFinderInDir.h"
#include "ai/navigation/WpMaps.h"

class WpTestingTool : public Component {
    DESCRIBED(WpTestingTool)
public:
    void TestClosestWp(bool belowOnly);
    void TestPathFindInDir();
    void _pIterate() { _iterate = true; }  // one call of the search, where it does not run by itself
    bool _pIsDone() const { return _done; }
    const Wp* _pWp() const { return _wp; }  // found last, or none
    const PathFinder& _pPathFinder() const { return _pathFinderInDir; }

    void EachFrame() override;
    bool RunsInTools() const override { return true; }

    // Authored: whether gizmos show it, and what of it: the search, and the way it has found.
    bool _debugRender = false, _renderProcess = false, _renderPath = false;

private:
    WpMap* FindMap(std::initializer_list<std::pair<const char*, bool>> needs);

    // Authored.
    bool _autoRun = false;       // the search goes on each frame
    int _stepsPerFrame = 10000;  // of the search
    Ref<Transform> _transTestStart, _transTestEnd, _transTestDir;
    Ref<WpMaps> _maps;
    int _actorTypeIndex = 0;

    bool _iterate = false, _done = true;
    const Wp* _wp = nullptr;
    PathFinderInDir _pathFinderInDir;
    double _started = 0;  // real time
};
