/*
 * Drives one search by hand for watching: the start flag sets it up from scene objects and begins
 * it, and the other two let it go on, once or each frame. The results are copied out whenever it
 * goes on.
 */
#include "ai/navigation/PathFindTester.h"

#include "runtime/core/Time.h"

DESCRIBE(PathFindTester, Component, _startNewPathFind, _autoFinish, _iterateAlgorithm, _renderProcess, _renderPath,
         _stepsPerFrame, _startPos, _endPos, _dirMarker, _maps, _actorTypeNameId, State(_resultNumIterations),
         State(_framesTaken), State(_timeTaken))

void PathFindTester::EachFrame() {
    if (std::exchange(_startNewPathFind, false)) {
        _timeStarted = Time::RealNow();
        _framesStart = int(Time::Frame());
        WpMap* const map = _maps ? _maps->GetMapForActorType(_actorTypeNameId) : nullptr;
        if (!map || !_startPos || !_endPos || !_dirMarker) return;
        _pathFinder.SetUp(_startPos->Position(), _endPos->Position(), map, true, _stepsPerFrame);
        _pathFinder._pDirection((_dirMarker->Position() - _startPos->Position()).Normalised());
        // Places and direction must be set by now, since StartSearch reads them and runs the first
        // steps at once.
        _pathFinder.StartSearch();
    } else if (std::exchange(_iterateAlgorithm, false) || _autoFinish) {
        if (_pathFinder._pIsWorking()) {
            _pathFinder.Update();
            _timeTaken = float(Time::RealNow() - _timeStarted);
            _framesTaken = int(Time::Frame()) - _framesStart;
        }
        _resultNumIterations = _pathFinder._pNumIterations();
    }
}
