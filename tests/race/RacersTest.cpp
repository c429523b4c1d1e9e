// The race on several machines: they agree on runners and winner, whoever vanishes.
#include "../net/SeaAssets.h"
#include "../runtime/rooms/Players.h"
#include "SmallRace.h"

namespace {

// Lets several processes play one race and has the host leave at four different moments. The
// assets hold two small scenes, a lobby and a race. The test gives orders with Tell and reads each
// player's state as text, and Agreement waits until the states satisfy a condition. Since player 0
// joins first and is the one who leaves, the later agreements show that the others carry on.
struct RaceAssets : SeaAssets {
    RaceAssets() {
        WriteScene("InterimLobby", R"({ "objects": [] })");
        WriteScene("TropicalSands_Run", SceneOfSmallRace());
    }
};

class RacersTest : public testing::TestWithParam<const char*>, protected Players {
protected:
    RacersTest() : Players("captain") { firstOrder = "scene InterimLobby"; }

    static size_t Count(const std::string& text, const std::string& part) {
        size_t found = 0;
        for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++found;
        return found;
    }
    // Each user has a runner, which his own machine moves, or the host's for bots.
    std::string AgreementOf(size_t players, size_t bots, const std::string& phase) {
        return Agreement([&](const std::string& state) {
            size_t own = 0;
            // A runner is a player's own when both numbers match, as in " of 2 for 2,". Ids 1 to 8
            // are tried.
            for (int player = 1; player < 9; ++player)
                own += Count(state, " of " + ToText(player) + " for " + ToText(player) + ",");
            // With three players and two bots there must be five "=", three own runners, two " for
            // -" and no "?".
            return state.ends_with(phase) && Count(state, "=") == players + bots && !Count(state, "?") &&
                   own == players && Count(state, " for -") == bots;
        });
    }

    RaceAssets assets;
};

TEST_P(RacersTest, AHostWhoVanishesChangesNothingForTheOthers) {
    const std::string when = GetParam();
    // One at a time, each seen in the room before the next, so that the order of joining is
    // certain.
    for (int player = 0; player < 3; ++player) {
        Join();
        Agreement([](const std::string& state) { return state == "InRoom"; });
    }
    Tell("bot");
    Wait(0.2f);
    Tell("bot");
    Wait(0.5f);
    Tell("load TropicalSands_Run");
    if (when == "LOADING") {  // all have their runners before the others are ready
        for (const size_t slow : {1, 2}) players[slow]->Signal(SIGSTOP);
        // Only the host is asked, since the stopped processes cannot answer. Waits at most 160 *
        // 0.05 = 8 seconds.
        for (int tries = 0; tries < 160 && Count(StateOf(*players[0]), " for -") < 2; ++tries) Wait(0.05f);
        Leave(0);
        for (const auto& slow : players) slow->Signal(SIGCONT);
    } else AgreementOf(3, 2, when == "GATHERING" ? "GATHERING" : "RUNNING");
    if (when == "GATHERING" || when == "RUNNING") Leave(0);
    // Only in the last case are there still three players. The two bots must remain even though
    // the host who moved them is gone.
    AgreementOf(when == "AFTERWARDS" ? 3 : 2, 2, "RUNNING");
    const std::string winner = Agreement([](const std::string& state) { return state.starts_with("won by "); });
    EXPECT_NE(winner, "won by nobody");
    Wait(4);
    Tell("to sea");
    if (when == "AFTERWARDS") Leave(0);
    Agreement([](const std::string& state) { return state.ends_with("WAITING_TO_START"); });
}
INSTANTIATE_TEST_SUITE_P(When, RacersTest, testing::Values("LOADING", "GATHERING", "RUNNING", "AFTERWARDS"));

}  // namespace
