// A treasure island on several machines, each with a bad line: it is in the same state for all, whoever comes and goes.
#include <map>
#include <sstream>

#include "../runtime/rooms/Players.h"
#include "Cable.h"
#include "SeaAssets.h"

namespace {

// Plays a made-up arena in several processes over poor lines and compares what they report of its
// island and chest. The constructor writes the scene before anyone joins; Join then gives the
// newcomer a Cable of his own, and StateOf fetches his view of things as text. The tests wait in
// quarter steps until the answers suit, so a slow machine costs time but changes no result. After
// Leave(0) index 0 means the player who stayed.
struct FreeSailTogetherTest : testing::Test, protected Players {
    FreeSailTogetherTest() : Players("captain") {
        firstOrder = "free sail";
        assets.WriteScene("Sea_Arena_Tropical_TropicalSands", R"({ "objects": [
            { "components": [ { "InitialisationFacade": {} } ] }, { "template": "Match/Sea" },
            { "template": "Islands/AnchorIsle", "position": [80, 0, 40] },
            { "template": "Islands/LookoutRock", "position": [-80, 0, -40],
              "components": [ { "ControllerPickupsInArea": { "_idController": 0 } } ] } ] })");
    }

    void Join() {
        // The cable comes first, since its port is where the player connects. Held by pointer, it
        // keeps its address when the vector grows.
        lines.push_back(std::make_unique<Cable>(port, 0.1f, 5));
        Players::Join(lines.back()->Port());
    }
    // Since when that player has seen it in that state; 0: never.
    static double Since(Process& player, const std::string& wanted) {
        std::istringstream story(StateOf(player, "island"));
        double since = 0;
        // The story is pairs of state and time, and the last match wins: "RISING 8 RISEN 10" gives
        // 10 for RISEN.
        for (std::string state, time; story >> state >> time;)
            if (state == wanted) since = std::stod(time);
        return since;
    }
    bool WaitUntilAllSee(const std::string& state) {
        // 480 waits of 0.25 make 120 at most; after that each player's story goes into the
        // failure.
        for (int i = 0; i < 480; ++i) {
            Wait(0.25f);
            if (std::ranges::all_of(players, [&](const auto& player) { return Since(*player, state) > 0; }))
                return true;
        }
        for (const auto& player : players) ADD_FAILURE() << StateOf(*player, "island") << StateOf(*player);
        return false;
    }
    // Call it after WaitUntilAllSee: a player who has not seen the state counts as 0 and spoils
    // the difference.
    double Apart(const std::string& state) { return std::abs(Since(*players[0], state) - Since(*players[1], state)); }

    SeaAssets assets;
    std::vector<std::unique_ptr<Cable>> lines;
};

TEST_F(FreeSailTogetherTest, TheIslandIsTheSameForAllThoughTheHostVanishes) {
    constexpr double Together = 1;  // seconds at most, also on a busy machine
    Join();
    ASSERT_TRUE(WaitUntilAllSee("HIDDEN"));
    Join();
    ASSERT_TRUE(WaitUntilAllSee("RISING"));
    EXPECT_LT(Apart("RISING"), Together);
    Leave(0);  // the host, without a word
    ASSERT_TRUE(WaitUntilAllSee("RISEN"));
    // Both times come from the player who stayed, and 0.4 to 4.4 will do.
    EXPECT_NEAR(Since(*players[0], "RISEN") - Since(*players[0], "RISING"), 2.4f, 2)
        << "neither at once nor much later";
    Wait(12);  // until he is missed
    Join();
    ASSERT_TRUE(WaitUntilAllSee("RISEN")) << "who comes late sees it, too";
    players[1]->Say("take prize");
    ASSERT_TRUE(WaitUntilAllSee("SINKING"));
    EXPECT_LT(Apart("SINKING"), Together);
}

TEST_F(FreeSailTogetherTest, WhoComesLateFindsTheChestWhereItIs) {
    Join();
    ASSERT_TRUE(WaitUntilAllSee("HIDDEN"));
    players[0]->Say("drop chest");
    Join();
    std::string here, there;
    // An empty answer from the newcomer must not end the loop, even if it equals the other one.
    for (int i = 0; i < 480 && (there.empty() || here != there); ++i) {
        Wait(0.25f);
        here = StateOf(*players[0], "chests"), there = StateOf(*players[1], "chests");
    }
    EXPECT_TRUE(there.starts_with("0")) << "afloat, or in somebody's hold";
    EXPECT_EQ(here, there);
}

}  // namespace
