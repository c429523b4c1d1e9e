#include "islands/IslandChart.h"

#include <gtest/gtest.h>

#include "runtime/core/Game.h"

TEST(IslandChartTest, EachIslandHasItsWaysAndTheyLeadToTheTreasure) {
    Game::StartTool("EmptyScene");
    const std::vector<std::string> islands = IslandChart::Islands();
    EXPECT_GT(islands.size(), 1u);
    for (const std::string& name : islands) {
        IslandChart island(name);
        EXPECT_TRUE(island.IsUpToDate()) << name << " has changed: build/release/chart makes its ways anew";
        EXPECT_TRUE(island._pHasWays() || !island._pIsForBots()) << name << " lacks a child: \"Ways/" << name << '"';
        for (const std::string& problem : island.Unreachable()) ADD_FAILURE() << name << ": " << problem;
    }
    Game::Stop();
}
