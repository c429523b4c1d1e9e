#include "islands/IslandChart.h"

#include <gtest/gtest.h>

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
    EXPECT_GT(islands, 2);
    Game::Stop();
}
