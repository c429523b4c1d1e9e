// For developers: steps a search between objects of a scene, as slowly as one wants to watch it.
#pragma once

#include "ai/navigation/PathFinderInDir.h"
#include "ai/navigation/WpMaps.h"

class PathFindTester : public Component {
    DESCRIBED(PathFindTester)
public:
    const PathFinder& _pPathFinder() const { return _pathFinder; }
    int _pNumIterations() const { return _resultNumIterations; }

    void EachFrame() override;
    bool RunsInTools() const override { return true; }

    // Authored, and switched while it runs.
    bool _startNewPathFind = false;                  // in the next frame
    bool _autoFinish = false;                        // the search goes on each frame
    bool _iterateAlgorithm = false;                  // or once
    bool _renderProcess = true, _renderPath = true;  // what of it gizmos show: the search, and the way it has found

private:
    // Authored.
    int _stepsPerFrame = 1;
    Ref<Transform> _startPos, _endPos, _dirMarker;
    Ref<WpMaps> _maps;
    std::string _actorTypeNameId;

    int _resultNumIterations = 0, _framesTaken = 0;
    float _timeTaken = 0;  // real seconds
    double _timeStarted = 0;
    int _framesStart = 0;
    PathFinderInDir _pathFinder;
};
