/*
 * Tries out the lookup of the closest place and the path search in a direction, by hand in a
 * scene, and reports to the log. Both tests get their map from FindMap, which also starts the
 * clock. The lookup is over within its call; the search is only started there, and EachFrame steps
 * it until it stops working and then reports.
 */
#include "ai/navigation/WpTestingTool.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

DESCRIBE(WpTestingTool, Component, _debugRender, _renderProcess, _renderPath, _autoRun, _stepsPerFrame, _transTestStart,
         _transTestEnd, _transTestDir, _maps, _actorTypeIndex, TestClosestWp, TestPathFindInDir)

static void Tell(const std::string& text) { Log::Info("WpTestingTool - " + text); }

// None, after a warning for the first thing that is missing.
WpMap* WpTestingTool::FindMap(std::initializer_list<std::pair<const char*, bool>> needs) {
    const auto refuse = [](const std::string& problem) {
        Log::Warning("WpTestingTool - " + problem);
        return nullptr;
    };
    // Checked in the order given, before the map, so the caller's list decides which problem is
    // named first.
    for (const auto& [problem, isThere] : needs)
        if (!isThere) return refuse(problem);
    if (!_maps) return refuse("No maps defined, cant carry out test.");
    const WpActorData* const list = WpActorData::Get();
    if (!list) return refuse("No actor Data selected, cant test");
    const WpActor* const actor = list->GetActorDataByIndex(_actorTypeIndex);
    if (!actor) return refuse("Actor Waypoint data not found, cant test. ");
    WpMap* const map = _maps->GetMapForActorType(actor->_name);
    // The root is needed too, as its name is logged below.
    if (!map || !map->_pGoWpRoot()) return refuse("Map not found for Actor type Id, Test Failed");
    Tell("Actor Data Type Name Id: " + actor->_name);
    Tell("Map for Actor Type found: " + map->_pGoWpRoot()->Name);
    // Set last, so that finding the map is not part of the time measured.
    _started = Time::RealNow();
    return map;
}

void WpTestingTool::TestClosestWp(bool belowOnly) {
    Tell("Testing Closest Wp Lookup");
    if (belowOnly) Tell("Looking for Wps Below only");
    WpMap* const map = FindMap({{"No test start trans defined, cant carry out test.", bool(_transTestStart)}});
    if (!map) return;
    _wp = map->FindClosestWpToPosition(_transTestStart->Position(), belowOnly);
    if (_wp) Tell("Wp found! Id: " + std::to_string(_wp->_uId));
    else Log::Warning("WpTestingTool - No valid Wp found, Test Failed");
    Tell("Time Taken: " + ToText(Time::RealNow() - _started));
    // This also halts a path search still under way, as EachFrame does nothing once it is set.
    _done = true;
}

void WpTestingTool::TestPathFindInDir() {
    Tell("Testing Path Find In Direction");
    WpMap* const map = FindMap({{"No test start trans defined, cant carry out test.", bool(_transTestStart)},
                                {"No test end trans defined, cant carry out test.", bool(_transTestEnd)},
                                {"No test direction trans defined, cant carry out test.", bool(_transTestDir)}});
    if (!map) return;
    // Cleared only after the map is found: a refused test leaves the state as it was.
    _done = false;
    _pathFinderInDir.SetUp(_transTestStart->Position(), _transTestEnd->Position(), map, true, _stepsPerFrame);
    // The direction runs from this tool's own object to the direction marker, not from the start
    // of the path.
    _pathFinderInDir._pDirection((_transTestDir->Position() - transform().Position()).Normalised());
    _pathFinderInDir.StartSearch();
}

void WpTestingTool::EachFrame() {
    // Each time _iterate is set it pays for one update, and it is used up even under _autoRun.
    // While _done holds it isn't read, so a request made then waits for the next search.
    if (_done || !(std::exchange(_iterate, false) || _autoRun)) return;
    _pathFinderInDir.Update();
    if (_pathFinderInDir._pIsWorking()) return;
    _done = true;
    Tell("Path Find Finished");
    Tell(std::string("Destination Found: ") + (_pathFinderInDir._pHasFoundDestination() ? "True" : "False"));
    Tell("Iterations: " + std::to_string(_pathFinderInDir._pNumIterations()));
    // Counts from FindMap to the last step, with all frames in between, so stepping by hand makes
    // it long.
    Tell("Time Taken: " + ToText(Time::RealNow() - _started));
}
