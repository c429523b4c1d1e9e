// Whole battle royales of sixteen bots, by the program that plays them without a window.
#include <gtest/gtest.h>

#include <regex>
#include <sstream>

#include "Programs.h"

namespace {

// Gives one line for each match. Only lines that begin with "seed" are kept and the error output
// is dropped, so other messages of the program do not disturb the tests. A program that prints no
// such line gives an empty list.
std::vector<std::string> Play(const std::string& arguments) {
    std::istringstream output(OutputOf(CommandOf("simulate_matches") + " " + arguments + " 2>/dev/null"));
    std::vector<std::string> matches;
    for (std::string line; std::getline(output, line);)
        if (line.starts_with("seed")) matches.push_back(line);
    return matches;
}

}  // namespace

struct SimulatedMatchesTest : testing::TestWithParam<const char*> {};

TEST_P(SimulatedMatchesTest, HaveOneWinnerAndNobodyIsStuck) {
    // The arguments are the number of matches, the seed, the rules and the arena.
    const std::vector<std::string> matches = Play(std::string("4 21 BattleRoyale ") + GetParam());
    ASSERT_EQ(matches.size(), 4u);
    for (const std::string& match : matches) {
        std::smatch numbers;
        // The groups are the length in seconds, the winner, the ships sunk by shots, by the storm
        // and otherwise, and the longest time a ship stayed in one place.
        ASSERT_TRUE(std::regex_search(match, numbers,
                                      std::regex(R"(: (\d+) s, won by (.+), sunk by shots (\d+), storm (\d+), )"
                                                 R"(otherwise (\d+),.* in one place (\d+) s)")))
            << match;
        EXPECT_LE(std::stoi(numbers[1]), 300) << match;  // the last ones find each other
        EXPECT_NE(numbers[2], "nobody") << match;
        // Sixteen ships with one winner leave fifteen sunk, and each must be counted under just
        // one cause: 11 by shots, 3 by the storm and 1 otherwise would do.
        EXPECT_EQ(std::stoi(numbers[3]) + std::stoi(numbers[4]) + std::stoi(numbers[5]), 15) << match;
        EXPECT_LE(std::stoi(numbers[6]), 10) << match;  // anchors and lullabies hold a ship for a while
    }
}
INSTANTIATE_TEST_SUITE_P(Arenas, SimulatedMatchesTest,
                         testing::Values("Sea_Arena_Tropical_TropicalSands", "Sea_Arena_Volcano_VolcanoCove",
                                         "Sea_Arena_Arctic_ArcticIce", "Sea_Arena_Coral_CoralLabyrinth",
                                         "Sea_Arena_Ruins_LostLands"));

struct SimulatedEventsTest : testing::TestWithParam<const char*> {};

TEST_P(SimulatedEventsTest, ArePlayedToTheEndAndWon) {
    for (const std::string& match : Play(std::string("2 33 ") + GetParam())) {
        std::smatch found;
        // The .* before the semicolon takes as much as it can, so the third group is what follows
        // the last "; ", which holds the scores.
        ASSERT_TRUE(std::regex_search(match, found, std::regex(R"(: (\d+) s, won by (.+), sunk by.*; (.*))"))) << match;
        EXPECT_LE(std::stoi(found[1]), 245) << match;
        EXPECT_NE(found[2], "nobody") << match;
        // One digit other than 0 is enough: "0, 0, 3" passes and "0, 0, 0" does not.
        EXPECT_TRUE(std::regex_search(std::string(found[3]), std::regex("[1-9]"))) << "nobody has scored: " << match;
    }
}
// The last argument names each test after its rules instead of a number, which works because these
// names hold only letters.
INSTANTIATE_TEST_SUITE_P(Rules, SimulatedEventsTest,
                         testing::Values("CaptureTheFlag", "SkullHunt", "KingOfTheHill", "CoinDash", "Curse",
                                         "ClassicDeathmatch"),
                         [](const auto& rules) { return std::string(rules.param); });

// Who is sunk comes back, and no ship waits for its pirate for ever.
TEST(SimulatedMatchTest, FreeSailGoesOnAndOn) {
    for (const std::string& match : Play("2 5 FreeSail")) {
        std::smatch found;
        // The 600 is part of the pattern, so a match that ends sooner or later does not fit and
        // fails here.
        ASSERT_TRUE(std::regex_search(match, found, std::regex(R"(: 600 s, .* shots (\d+),.* in one place (\d+) s)")))
            << match;
        EXPECT_GT(std::stoi(found[1]), 20) << match;
        EXPECT_LE(std::stoi(found[2]), 60) << match;  // ships wait while their pirates are ashore
    }
}

// Compares the whole lines of two runs, so chance that does not come from the seed shows as a
// difference in the result.
TEST(SimulatedMatchTest, RepeatsFromItsSeed) { EXPECT_EQ(Play("1 23"), Play("1 23")); }
// The added word "seen" must not change the line, so what is done for the picture may not touch
// the course of the match, for example by drawing from the same random numbers.
TEST(SimulatedMatchTest, IsTheSameWhateverIsSeen) {
    for (const char* const match :
         {"1 23 BattleRoyale", "1 7 BattleRoyale Sea_Arena_Volcano_VolcanoCove", "1 5 SkullHunt"})
        EXPECT_EQ(Play(match), Play(std::string(match) + " seen"));
}
