/*
 * Checks the stored ways by which bots cross islands. One test goes through the real islands and
 * wants each one meant for bots to have ways that are up to date and reach the chest; the other
 * writes a bare island and makes a map for it. Both need the game started as a tool and stop it at
 * the end.
 */
#include "islands/IslandChart.h"

#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Game.h"

TEST(IslandChartTest, EachChestIslandHasItsWaysAndTheyLeadToTheChest) {
    Game::StartTool("EmptyScene");
    int islands = 0;
    for (const std::string& name : IslandChart::Islands()) {
        IslandChart island(name);
        if (!island._pIsForBots()) continue;
        ++islands;
        EXPECT_TRUE(island.IsUpToDate()) << name << " has changed: build/release/chart makes its ways anew";
        EXPECT_TRUE(island._pHasWays()) << name << " lacks a child: \"Ways/" << name << '"';
        for (const std::string& problem : island.Unreachable()) ADD_FAILURE() << name << ": " << problem;
    }
    // Without this the loop would also succeed when it found no island to look at.
    EXPECT_GT(islands, 2);
    Game::Stop();
}

TEST(IslandChartTest, RemembersThatANewIslandLacksItsWays) {
    TestAssets assets;
    assets.UseOtherPackaged();
    assets.Write("templates/Islands/Bare.json", R"({"components": [{"ControllerIslandHop": {}}], "children":
        [{"layer": "Ground", "components": [{"BoxCollider": {"_size": [3, 2, 3]}}]}]})");
    Game::StartTool("EmptyScene");
    EXPECT_FALSE(IslandChart::IsIsland("Nowhere"));
    EXPECT_FALSE(IslandChart::IsIsland("Shop")) << "nobody lands there";
    ASSERT_TRUE(IslandChart::IsIsland("Bare"));
    {
        IslandChart island("Bare");
        // Fills the map in memory; the island's template is not changed by it.
        island.Make();
        EXPECT_FALSE(island._pMap()->_pWpsIterate().empty());
        EXPECT_FALSE(island._pHasWays()) << "what was made is not yet a part of it";
    }
    Game::Stop();
}
