// The whole game on several machines: captains find each other, and agree on users, ships and pools whatever happens.

#include <algorithm>
#include <map>
#include <random>

#include "../runtime/rooms/Players.h"
#include "Cable.h"
#include "SeaAssets.h"

namespace {

// The tests steer the players by short commands and judge them by a text that each gives of its
// state. They compare these texts, so machines agree when the texts are equal.
class CaptainsTest : public testing::Test, protected Players {
protected:
    CaptainsTest() : Players("captain") {}

    static size_t Count(const std::string& text, const std::string& part) {
        size_t found = 0;
        // Goes on one character after each find, so overlapping finds count too: "aa" is found
        // twice in "aaa".
        for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++found;
        return found;
    }
    // Each user has a ship that its own machine sails, those of bots the host's; all other ships are in their pools.
    static bool IsInOrder(const std::string& state, size_t players, size_t bots) {
        // Splits the state where the ships begin, as users and ships are counted by different
        // marks.
        const std::string users = state.substr(0, state.find("; ships")), ships = state.substr(users.size());
        size_t own = 0;
        // Looks for ships that a player's machine sails for that same player, such as " of 3 for
        // 3,". The comma ends the number, so 1 is not found in 12. Numbers grow as players come
        // and go, so the loop goes well beyond the players present.
        for (int player = 1; player < 60; ++player)
            own += Count(ships, " of " + ToText(player) + " for " + ToText(player) + ",");
        // With 3 players and 1 bot this asks for 4 users without a "?", 3 ships sailed by their
        // own players, 1 ship for a negative number, which is a bot, and 4 ships in use
        // altogether. The last count finds ships left behind by someone who is gone.
        return Count(users, "=") == players + bots && !Count(users, "?") && own == players &&
               Count(ships, " for -") == bots && Count(ships, " for ") == players + bots;
    }
    std::string AgreementOf(size_t players, size_t bots = 0) {
        return Agreement([=](const std::string& state) { return IsInOrder(state, players, bots); });
    }
    // A room with a bot is found by nobody, so that there can be several.
    bool IsEachRoomInOrder() {
        // Sorts the states by the room named at their beginning, so each room is judged by itself.
        std::map<std::string, std::vector<std::string>> rooms;
        for (const auto& player : players) {
            const std::string state = StateOf(*player);
            rooms[state.substr(0, state.find(" for "))].push_back(state);
        }
        return std::ranges::all_of(rooms, [](const auto& room) {
            const std::vector<std::string>& states = room.second;
            // Nobody knows how many bots a confused story leaves, so they are counted among the
            // users of the first state. That state must be in order, and the others in the room
            // must equal it.
            const size_t bots = Count(states[0].substr(0, states[0].find("; ships")), " -");
            return IsInOrder(states[0], states.size(), bots) &&
                   size_t(std::ranges::count(states, states[0])) == states.size();
        });
    }

    SeaAssets assets;
};

// GAME_CAPTAINS can be up to 16.
TEST_F(CaptainsTest, AgreeWhilePlayersComeAndGo) {
    const char* many = std::getenv("GAME_CAPTAINS");
    const size_t captains = many ? size_t(std::atoi(many)) : 5;
    Join();
    AgreementOf(1);
    Join();
    AgreementOf(2);
    // The third player comes through the cable, so that it alone can be cut off later.
    Cable cable(port);
    Join(cable.Port());
    AgreementOf(3);
    players[0]->Say("bot");
    AgreementOf(3, 1);
    players[0]->Say("no bot");
    AgreementOf(3);

    while (players.size() < captains) Join();
    AgreementOf(captains);
    Leave(1, true);
    AgreementOf(captains - 1);

    cable.Cut(true);
    // The bot is added while the third player hears nothing, so that player has to catch up once
    // the cable is whole again.
    players[0]->Say("bot");
    Wait(5);
    cable.Cut(false);
    const std::string before = AgreementOf(captains - 1, 1);
    // After the cut the player must still have number 3; a new number would mean that it had left
    // and joined again.
    EXPECT_NE(before.find(" 3="), std::string::npos) << "it is still the same player";

    // The host, and who would be the next.
    Leave(0);
    Leave(0);
    const std::string after = AgreementOf(captains - 3, 1);
    // The star marks the host. Player 2 left earlier, and now 1 and 3 are gone, so 4 is the lowest
    // number left and must have taken over.
    EXPECT_NE(after.find(" 4*="), std::string::npos) << after;
    Tell("bot");  // the host alone can
    AgreementOf(captains - 3, 2);
    Tell("start");
    Agreement([](const std::string& state) { return state.ends_with("PLAYING"); });
}

// GAME_SEED gives another story.
TEST_F(CaptainsTest, FindTheirOrderAfterAnyConfusion) {
    const char* seed = std::getenv("GAME_SEED");
    // Without GAME_SEED the seed is always 3, so a failure can be repeated.
    std::minstd_rand chance(seed ? unsigned(std::atoi(seed)) : 3);
    std::string story;
    for (int i = 0; i < 30; ++i) {
        // Half of the time the first player is chosen, who is most likely a host, as losing one
        // confuses the most. The maximum with 1 avoids a division by zero while there are no
        // players.
        const size_t what = chance() % 10, who = chance() % 2 ? 0 : chance() % std::max<size_t>(players.size(), 1);
        // What cannot be done falls through to the next branch: with 8 players a 2 means that one
        // leaves, and with only two players a 5 adds a bot.
        if (what < 4 && players.size() < 8) Join(), story += "join ";
        else if (what < 6 && players.size() > 2) Leave(who, chance() % 2), story += "leave" + ToText(who) + " ";
        else if (what < 8) Tell("bot"), story += "bot ";
        else Tell("no bot"), story += "nobot ";
        // Waits 0 to 1.4 seconds, often too short for the last change to settle before the next
        // one.
        Wait(float(chance() % 15) / 10);
    }
    bool isInOrder = false;
    // Gives the players up to 120 seconds to settle and stops at the first good state.
    for (int attempt = 0; attempt < 120 && !isInOrder; ++attempt) {
        Wait(1);
        isInOrder = IsEachRoomInOrder();
    }
    EXPECT_TRUE(isInOrder) << story;
    if (!isInOrder)
        for (const auto& player : players) ADD_FAILURE() << StateOf(*player);
}

// One machine loads the arena until the others have played for some seconds.
TEST_F(CaptainsTest, WhoBeginsLateHasTheHostsClockAndStorm) {
    for (size_t captains = 1; captains < 3; ++captains) {
        Join();
        AgreementOf(captains);
    }
    Tell("start");
    // Freezes the whole process just after the start, so the other plays on alone for 8 seconds.
    players[1]->Signal(SIGSTOP);
    Wait(8);
    players[1]->Signal(SIGCONT);
    Agreement([](const std::string& state) { return state.ends_with("PLAYING"); });
    struct Clock {
        float played = 0;
        int minutes = 0, seconds = 0;  // until the storm comes nearer
    };
    const auto read = [](Process& player) {
        Clock clock;
        EXPECT_EQ(
            std::sscanf(StateOf(player, "clock").c_str(), "%f %d:%d", &clock.played, &clock.minutes, &clock.seconds),
            3);
        return clock;
    };
    Clock hosts, late;
    // The late one may need a while to load and to take over the clock, so the two are compared
    // for up to a minute. They are asked one after the other, hence the tolerance.
    for (int i = 0; i < 120; ++i, Wait(0.5f)) {
        hosts = read(*players[0]);
        late = read(*players[1]);
        if (std::abs(hosts.played - late.played) < 1.5f) break;
    }
    EXPECT_NEAR(late.played, hosts.played, 1.5f);
    // Compared in seconds, since 1:00 and 0:59 differ by one though their minutes differ.
    EXPECT_NEAR(late.minutes * 60 + late.seconds, hosts.minutes * 60 + hosts.seconds, 2);
}

TEST_F(CaptainsTest, WhoIsLeftIsFirstWhoeverIsHost) {
    for (size_t captains = 1; captains < 3; ++captains) {
        Join();
        AgreementOf(captains);
    }
    Tell("start");
    Agreement([](const std::string& state) { return state.ends_with("PLAYING"); });
    // Number 1 is the host, so it loses and still has to give both machines the right places.
    Tell("sink 1");
    Agreement([](const std::string& state) { return state.starts_with("over: "); });
    EXPECT_EQ(StateOf(*players[0], "place"), "2");
    EXPECT_EQ(StateOf(*players[1], "place"), "1");
}

// Each is still afloat for the other.
TEST_F(CaptainsTest, OneIsFirstThoughBothSinkTogether) {
    // The delay of 0.1 seconds keeps the news of one sinking from reaching the other machine
    // before its own ship sinks.
    Cable cable(port, 0.1f);
    Join();
    AgreementOf(1);
    Join(cable.Port());
    AgreementOf(2);
    Tell("start");
    Agreement([](const std::string& state) { return state.ends_with("PLAYING"); });
    Tell("sink 1");
    Tell("sink 2");
    Agreement([](const std::string& state) { return state.starts_with("over: "); });
    const std::string places = StateOf(*players[0], "place") + StateOf(*players[1], "place");
    // The two answers are joined, so "11" or "22" would mean that both claim the same place.
    EXPECT_TRUE(places == "21" || places == "12") << places;  // a slow machine may sink its ship later
}

// The host vanishes while the match counts down, in the fight, or when all but one have just been sunk.
struct LostHostTest : CaptainsTest, testing::WithParamInterface<const char*> {};

TEST_P(LostHostTest, TheMatchGoesOnToTheSamePlacesForAll) {
    for (size_t captains = 1; captains < 4; ++captains) {
        Join();
        AgreementOf(captains);
    }
    Tell("bot");
    AgreementOf(3, 1);
    Tell("start");
    const std::string when = GetParam();
    const auto isIn = [](const char* phase) {
        return [phase](const std::string& state) { return state.ends_with(phase); };
    };
    Agreement(isIn(when == "COUNTDOWN" ? "COUNTDOWN" : "PLAYING"));
    // Captain 3 and the bot, which has number -10, are sunk while the host is still there. The
    // host then leaves 0.2 seconds later, before the match is over for all.
    if (when == "END") {
        Tell("sink 3");
        Wait(1);
        Tell("sink -10");
        Wait(0.2f);
    }
    Leave(0);
    if (when != "END") {
        // Waits until captain 2 has the host's star and the fight is on; only then are the others
        // sunk, so the new host has to decide the places.
        Agreement([&](const std::string& state) { return isIn("PLAYING")(state) && Count(state, " 2*="); });
        Tell("sink 3");
        Wait(1);
        Tell("sink -10");
    }
    const std::string places = Agreement([](const std::string& state) { return state.starts_with("over: "); });
    // Two captains are still there to be named, and one of them has to be first rather than the
    // bot.
    EXPECT_EQ(Count(places, "Captain"), 2u) << places;
    EXPECT_TRUE(places.starts_with("over: Captain")) << places;
}
INSTANTIATE_TEST_SUITE_P(When, LostHostTest, testing::Values("COUNTDOWN", "PLAYING", "END"));

}  // namespace
