// The game as it starts, with a player who has just arrived.
#pragma once

#include <gmock/gmock.h>

#include "Messages.h"
#include "TestSaves.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/Game.h"
#include "ui/frontend/ShipRenderTextureManager.h"

// Starts the game for each test and stops it afterwards. Begin steps until the manager of the ship
// pictures exists, as the layers need it.
struct ShipyardTest : testing::Test {
    ShipyardTest() { Begin(); }
    ~ShipyardTest() override { Game::Stop(); }

    static void Begin() {
        Game::Start();
        while (!ShipRenderTextureManager::_pInstance()) Game::Step(0.02f);
        Game::RunFor(0.1f);
    }
    // Starts anew within a test. saves stays the same object, so the new run finds what the last
    // one stored.
    static void BeginAgain() {
        Game::RunFor(0.1f);
        Game::Stop();
        Begin();
    }
    static void Open(const Ref<ScreenBase>& popup) {
        Facades<ScreenFacade>::Instance()->ShowPopupOverlay(popup);
        // Half a second lets the popup finish opening before it is used.
        Game::RunFor(0.5f);
        EXPECT_TRUE(popup->_pIsShowing());
    }
    // Shards and gold for so many upgrades from the first level on.
    static void Afford(const std::string& id, int levels) {
        int shards = 0, gold = 0;
        // For two levels this adds the prices of levels 1 and 2. The sums then replace what the
        // player had.
        for (int level = 1; level <= levels; ++level) {
            shards += GameData::_pInstance()->GetShardsRequiredToUpgradePowerLevel(level);
            gold += GameData::_pInstance()->GetCostToUpgradePowerLevel(level);
        }
        ControllerPlayerProfile::_pInstance()->SetLoadoutObjectShards(id, shards);
        ControllerInventory::_pCurrencySoft(gold);
    }

    // Built before the constructor's body starts the game and destroyed after it has stopped.
    TestSaves saves;
};
