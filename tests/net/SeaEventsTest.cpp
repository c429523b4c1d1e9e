// The weekly events on several machines: whoever is lost, all others agree on flags, skull, points, curse and scores.

#include <regex>

#include "../runtime/rooms/Players.h"
#include "Cable.h"
#include "SeaAssets.h"

namespace {

// Players 1, 2, 3 and so on, of whom the last is in the red team, the one before in the blue one, and so on; the first
// is the host. Ships stay where they are put.
class SeaEventsTest : public testing::Test, protected Players {
protected:
    SeaEventsTest() : Players("captain") {}

    void Begin(const std::string& rules, size_t captains, size_t bots = 0) {
        firstOrder = "rules " + rules;
        for (size_t i = 1; i <= captains; ++i) {
            Join(i == 2 ? cable.Port() : "");
            // Joining one by one fixes the numbers, since the next one starts when everybody
            // agrees on this one. The star marks the host, which is why the first is looked for in
            // another form.
            Until({" " + ToText(i) + (i == 1 ? "*=" : "=")});
        }
        for (size_t i = 0; i < bots; ++i) players[0]->Say("bot");
        // Bots count down from -10, so the last of n is -(9 + n): with two bots the wait is for
        // -11.
        Until({bots > 0 ? " -" + ToText(9 + bots) + "=" : " 1*="}, {"?"});
        Tell("start");
        Until({"PLAYING"});
    }
    // All tell the same, with these parts and without those.
    std::string Until(const std::vector<std::string>& parts, const std::vector<std::string>& others = {}) {
        const std::string state = Agreement([&](const std::string& told) {
            // Parts are looked for as plain text, so the space before a number matters: without
            // it, the "1=" of player 1 would also be found in "-11=".
            const auto isThere = [&](const std::string& part) { return told.find(part) != told.npos; };
            return std::ranges::all_of(parts, isThere) && std::ranges::none_of(others, isThere);
        });
        if (state.empty())
            for (const std::string& part : parts) ADD_FAILURE() << "while waiting for " << part;
        return state;
    }
    void Put(int user, const std::string& place) { Tell("put " + ToText(user) + " " + place); }
    // Until all see the ship there.
    void Anchor(int user, const std::string& place) {
        // A flag or skull falls where its bearer was when he left, so the tests wait here before
        // Leave to know that place exactly.
        Put(user, place);
        const auto isThere = [&](const auto& player) { return StateOf(*player, "ship " + ToText(user)) == place; };
        for (int i = 0; i < 1000 && !std::ranges::all_of(players, isThere); ++i) Wait(0.1f);
    }

    SeaAssets assets;
    Cable cable{port};  // of player 2
};

const std::string Red = "80,58", Blue = "-80,-58", Sea = "30,-80", Abroad = "-30,80";

TEST_F(SeaEventsTest, AFlagOutlivesWhoeverHasIt) {
    Begin("CaptureTheFlag", 4);
    Put(3, Red);
    Until({"RedBase's with 3"});
    Anchor(3, Sea);
    // Leave counts from zero among those still there. Index 2 is player 3 now; when he and the
    // host are gone, index 1 at the end of the test is player 4.
    Leave(2);
    Until({"RedBase's at 30,-80"}, {" 3="});
    Put(1, Sea);
    Until({"RedBase's with 1"});
    Anchor(1, Abroad);
    Leave(0);  // the host
    Until({"RedBase's at -30,80", " 2*="});

    // Player 2 is in the red team, so touching his own flag sends it home. Then 4, also red,
    // brings the blue flag to his base, which gives him a point and team 0 the lead.
    Put(2, Abroad);
    Until({"RedBase's at " + Red});
    Put(4, Blue);
    Until({"BlueBase's with 4"});
    Put(4, Red);
    Until({"BlueBase's at " + Blue, " 2:0,", " 4:1,", "; led by 0"});
    Leave(1);
    Until({"; led by 0"}, {" 4="});
}

// The last one still loads the arena when the match begins and the third leaves.
TEST_F(SeaEventsTest, WhoLoadsForLongSeesTheSameTeams) {
    firstOrder = "rules CaptureTheFlag";
    for (int i = 1; i <= 4; ++i) {
        Join();
        for (const std::string own = " " + ToText(i) + (i == 1 ? "*=" : "=");
             StateOf(*players[0]).find(own) == std::string::npos;)
            Wait(0.01f);
    }
    // The fourth process is frozen while the bot comes, the match starts and the third leaves, so
    // it learns of all this afterwards. It has moved up to index 2 when it is woken.
    players[3]->Signal(SIGSTOP);
    players[0]->Say("bot");
    Wait(1);
    players[0]->Say("start");
    Wait(0.5f);
    Leave(2, true);
    Wait(0.5f);
    players[2]->Signal(SIGCONT);
    // Teams alternate from the highest number down: 4, 3, 2, 1, -10 get 0, 1, 0, 1, 0. Dealing
    // again without the third would put 2 in team 1, so the late machine has to take over the
    // teams as they were.
    Until({" 1:0,1 2:0,0 4:0,0 -10:0,0", "PLAYING"});
}

// The third hears of it late.
TEST_F(SeaEventsTest, OfTwoWhoComeAtOnceOneHasTheFlag) {
    Begin("CaptureTheFlag", 3);
    Put(1, Blue);
    Put(3, Blue);
    const std::string state = Until({"BlueBase's with "});
    // Either of the two may be first, and 4 - 1 = 3 or 4 - 3 = 1 gives the other. He is still at
    // the base, so the flag passes to him when the first sinks.
    const int first = state.find("BlueBase's with 1") != state.npos ? 1 : 3, second = 4 - first;
    Tell("sink " + ToText(first));
    Until({"BlueBase's with " + ToText(second)});
    cable.Cut(true);
    Put(second, Red);
    Wait(1.5f);
    cable.Cut(false);
    Until({"BlueBase's at " + Blue, " " + ToText(second) + ":1,", " " + ToText(first) + ":0,"});
}

TEST_F(SeaEventsTest, ABotKeepsTheFlagWhenItsHostIsLost) {
    Begin("CaptureTheFlag", 2, 2);
    Put(-11, Red);
    Until({"RedBase's with -11"});
    Leave(0);
    Until({" 2*="}, {" 1="});
    // Dealt in the order 2, 1, -10, -11, the second bot is blue, so this base is where its flag
    // counts.
    Put(-11, Blue);
    Until({"RedBase's at " + Red, " -11:1,"});
}

TEST_F(SeaEventsTest, ASunkBotComesBackWithoutItsHost) {
    Begin("CaptureTheFlag", 2, 2);
    Tell("sink -11");
    Until({" -11:0,1 sunk"});
    Leave(0);
    Until({" 2*=", " -11:0,1 sunk"}, {" 1="});
    Until({" -11:0,1"}, {"sunk"});
}

TEST_F(SeaEventsTest, TheSkullOutlivesWhoeverHasIt) {
    Begin("SkullHunt", 3);
    Put(1, "0,-28");
    Until({"with 1"});
    Anchor(1, Sea);
    Leave(0);
    Until({"at 30,-80", " 2*="});
    Put(3, Sea);
    Until({"with 3"});
    // Time with the skull brings points. That " 3:0," must not appear below shows that he has some
    // and keeps them when he sinks.
    Wait(2);
    Tell("sink 3");
    Until({"at 30,-80", " 2:0,"}, {" 3:0,"});
}

TEST_F(SeaEventsTest, CoinsOutliveWhoeverHasThem) {
    Begin("CoinDash", 3);
    Put(3, "0,138");
    Until({" 3:1,"});
    Tell("sink 3");
    Until({" 3:0,"});
    Put(2, "0,138");
    Until({" 2:1,"});
    Leave(0);  // the host
    Until({" 2*=", " 2:1,", " 3:0,"});
}

// The second fetches two coins of which the host hears too late.
TEST_F(SeaEventsTest, AllReadThePlacesThatTheHostHasCounted) {
    assets.Write("data/Rules/CoinDash.json",
                 R"({ "RulesSeaCoinDash": { "_ruleData": { "_pGameTimer": 20, "_pRespawnTimer": 5 } } })");
    Begin("CoinDash", 2);
    Put(1, "138,0");
    Until({" 1:1,"});
    while (std::stof(StateOf(*players[0], "clock")) < 17) Wait(0.1f);
    // The clock stands at 17 of 20. Both coins, with a second for each, are fetched while the
    // cable is cut, so the host ends the match without having counted them.
    cable.Cut(true);
    for (const char* coin : {"0,138", "0,-138"}) {
        Put(2, coin);
        Wait(1);
    }
    while (!StateOf(*players[0]).starts_with("over:")) Wait(0.1f);
    cable.Cut(false);
    Until({"over:"});
    // Each machine is asked for its own place: 1 for the host with one coin, 2 for the other,
    // although he has fetched two. The host's count decides on both.
    EXPECT_EQ(StateOf(*players[0], "place") + StateOf(*players[1], "place"), "12");
}

TEST_F(SeaEventsTest, APointOutlivesWhoeverLeavesIt) {
    const std::string point = "76,-51";
    Begin("KingOfTheHill", 4);
    Put(4, point);
    Until({"CapturePoint1 of 0", " 4:1", " 2:0,0"});
    // Player 3 is in the other team, so the point belongs to nobody while both are there. When he
    // leaves, it goes back to team 0 and 4 earns on.
    Put(3, point);
    Until({"CapturePoint1 of -1"});
    Leave(2);
    Until({"CapturePoint1 of 0", " 4:2"}, {" 3="});
    Leave(0);  // the host
    Until({"CapturePoint1 of 0", " 2*="}, {" 1="});
}

// The second hears late who holds it, and late that nobody does.
TEST_F(SeaEventsTest, AllReadTheSamePointsOfTheTeams) {
    const std::string point = "76,-51";
    Begin("KingOfTheHill", 3);
    cable.Cut(true);
    Put(3, point);
    Wait(4);
    cable.Cut(false);
    Until({"CapturePoint1 of 0"});
    Put(3, Sea);
    const std::string state = Until({"CapturePoint1 of -1", "; teams "});
    EXPECT_EQ(state.find("; teams 0 0"), state.npos) << state;
}

TEST_F(SeaEventsTest, TheCurseOutlivesItsHost) {
    Begin("Curse", 3, 1);
    std::smatch zombie;
    const std::string state =
        Agreement([&](const std::string& told) { return std::regex_search(told, std::regex(R"( -?\d+:\d+,0\b)")); });
    ASSERT_TRUE(std::regex_search(state, zombie, std::regex(R"( (-?\d+):\d+,0\b)")));
    // Zombies are team 0. The next one is the bot, or player 3 if the bot was first, but never
    // player 1, because the host leaves before the new zombie sinks anybody.
    const std::string first = zombie[1], second = first == "-10" ? "3" : "-10";
    Tell("sink " + second + " by " + first);
    Until({" " + first + ":1,0", " " + second + ":0,0"});
    Leave(0);  // the host
    Until({" " + second + ":0,0", " 2*="}, {" 1="});
    Until({}, {"sunk"});  // the new zombie is back
    // Whoever was first, no pirate is left after players 2 and 3 have been sunk, and that ends the
    // match.
    for (const std::string pirate : {"2", "3"}) Tell("sink " + pirate + " by " + second);
    Until({"over:"});
}

}  // namespace
