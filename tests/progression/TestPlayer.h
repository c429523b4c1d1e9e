// A small game's data and a player without any progress.
#pragma once

#include <gmock/gmock.h>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "persistence/SaveSlotFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "runtime/core/Game.h"

// Ships "Ship00_DeadReconing" (3 skins), "Ship01_Huntmaster" (1), "Ship02_NeptunesPlague", "Ship03_GreasyFleece"; crew
// "Crew01_FinnOFish", "Crew02_Splinters" and twelve in all. Levels cost 10 shards and 50 gold more each time.
struct PlayerTest : testing::Test {
    explicit PlayerTest(const std::string& scene = R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ],
        "children": [ { "components": [ { "ControllerInventory": {} } ] },
                      { "components": [ { "ControllerLoadout": {} } ] } ] } ] })")
        : gameData(Begin(scene)) {}
    ~PlayerTest() override { Game::Stop(); }

    // What another player, or a later run, finds.
    static void Reload() { ControllerDataReloader::_pInstance().ReloadAllObjs(); }

    TestAssets assets;
    TestSaves saves;
    GameData& gameData;

private:
    GameData& Begin(const std::string& scene) const;
};
