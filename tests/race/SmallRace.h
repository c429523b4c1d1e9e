// A short race: sixty metres straight on, past one spinner beside the way.
#pragma once

#include "TestAssets.h"

// Builds the scene's JSON by joining text, and checks none of it. The settings go unchanged
// between the braces of ControllerNetworkGameIsland, so they must be members without braces of
// their own, such as "_a": 1, "_b": 2; the empty default leaves an empty object there.
inline std::string SceneOfSmallRace(const std::string& settings = "") {
    std::string starts, places;
    // One loop fills both lists, so that each "#startN" in _spawnLocations has a child with that
    // id.
    for (int i = 0; i < 16; ++i) {
        const std::string id = "start" + std::to_string(i);
        starts += (i ? ", \"#" : "\"#") + id + "\"";
        // The minus binds before the division, which cuts towards zero: 0 to 3 give z 0, 4 to 7
        // give -2, and 15 gives -3 * 2 = -6. With x at -3, -1, 1 or 3 that makes four rows of
        // four, each behind the last.
        places += std::string(i ? ", " : "") + "{ \"id\": \"" + id + "\", \"position\": [" +
                  std::to_string(i % 4 * 2 - 3) + ", 0, " + std::to_string(-i / 4 * 2) + "] }";
    }
    std::string way;
    // Nine waypoints, from behind the last row of starts at -6 to ten metres past the finish at
    // 60. The tangent is about a third of the gap between them, as in TestTrack::Draw.
    for (int z = -10; z <= 70; z += 10)
        way += std::string(way.empty() ? "" : ", ") + R"({ "_position": [0, 0, )" + std::to_string(z) +
               R"(], "_tangent": [0, 0, 3.3], "_dirForward": [0, 0, 1], "_posEdgeLeft": [-5, 0, )" + std::to_string(z) +
               R"(], "_posEdgeRight": [5, 0, )" + std::to_string(z) + "] }";
    // The pool stores 16 runners, one for each start. The race names the pool's proxy in
    // _initDepends, so the two ids must change together. The finish is 20 wide, across a way of
    // 10, so that nobody on the way passes beside it. The ground's top is at 0, where the starts
    // are.
    return R"({ "objects": [
            { "components": [ { "OwnRoom": {} } ] },
            { "rotation": [48, 35, 0], "components": [ { "Light": {} }, { "SceneLighting": {} } ] },
            { "id": "pool", "components": [ { "NetView": { "_id": 51 } },
                { "PoolHubNetwork": { "_objectsToInstantiate": [
                    { "_type": "ACTOR_CHARACTER", "_objectTemplateNames": ["Race/Runner"], "_numberToStore": 16 } ] } },
                { "InitialisationProxy": { "_targetScript": "#pool:PoolHubNetwork" } } ] },
            { "id": "race", "components": [ { "NetView": { "_id": 50 } },
                { "ControllerNetworkGameIsland": { )" +
           settings + R"( } },
                { "InitialisationProxy": { "_initDepends": ["#pool:InitialisationProxy"],
                    "_targetScript": "#race:ControllerNetworkGameIsland" } } ],
              "children": [
                { "active": false, "components": [ { "Camera": { "_isMain": true } },
                    { "IslandRaceFollowCam": { "_offsetFromFocalPoint": [0, 5, -9] } } ] },
                { "active": false, "components": [ { "Camera": { "_isMain": true } },
                    { "IslandRaceSpecterCam": { "_offsetFromFocalPoint": [-10, 12, -12] } } ] } ] },
            { "components": [ { "StartingGrid": { "_spawnLocations": [ )" +
           starts + R"( ] } } ], "children": [ )" + places + R"( ] },
            { "layer": "IRTrigger", "position": [0, 0, 60], "components": [ { "FinishLine": {} },
                { "BoxCollider": { "_size": [20, 12, 1], "_trigger": true } } ] },
            { "components": [ { "TrackManager": {} } ], "children": [
                { "name": "Way", "components": [ { "TrackPath": { "_wayPoints": [ )" +
           way + R"( ] } } ] } ] },
            { "components": [ { "ControllerSpecatorEngagement": {} } ], "children": [
                { "name": "Spinner", "template": "Race/Props/Spinner", "position": [11, 0, 20] } ] },
            { "name": "Ground", "layer": "Ground", "position": [0, -1, 30], "scale": [30, 2, 120],
              "components": [ { "BoxCollider": {} } ] } ] })";
}

// The game's own files, but for that.
struct SmallRace : TestAssets {
    explicit SmallRace(const std::string& settings = "") {
        // Takes the name of the packaged race's scene, so a test starts this one under the same
        // name. Starting the game is left to the test.
        Write("scenes/TropicalSands_Run.json", SceneOfSmallRace(settings));
        UseOtherPackaged();
    }
};
