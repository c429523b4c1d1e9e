// The game's own files, but it begins without a title, and in the arena bots and the start come on demand.
#pragma once

#include "TestAssets.h"

struct SeaAssets : TestAssets {
    SeaAssets() {
        for (const char* folder : {"data", "models", "pictures", "templates", "texts"}) UsePackaged(folder);
        WriteScene("Start", R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ], "children": [
            { "components": [ { "ControllerLoadout": {} } ] } ] },
            { "components": [ { "ReachabilityChecker": {} }, { "InternetCheckFacade": {} } ] }, { "template": "Network" } ] })");
        WriteScene("Sea_Arena_Tropical_TropicalSands", R"({ "objects": [
            { "components": [ { "InitialisationFacade": {} } ] },
            { "template": "Match/Sea", "changes": {
                "Game": { "components": [ { "ControllerNetworkGame": { "_autoPopulateWithBots": false } } ] } } } ] })");
    }
};
