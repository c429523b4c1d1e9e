// Room servers in processes of their own, with a real Redis between them.
#include <gtest/gtest.h>

#include "../../Programs.h"
#include "TestFleet.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/RoomMessages.h"
#include "runtime/rooms/SteadyTime.h"

namespace {

// Until it is so, for two minutes at most.
bool Until(const std::function<bool()>& isSo) {
    for (const double end = SteadyNow() + 120; SteadyNow() < end; usleep(100000))
        if (isSo()) return true;
    // Asks once more after the time is up, since it may have become so during the last sleep of
    // 0.1 s.
    return isSo();
}

TEST(FleetProcessesTest, ThePasswordIsNeverShown) {
    // Redis repeats a command that it does not know.
    const TestRedis redis("rename-command AUTH \"\"\n");
    const std::string password = TestRedis::Password,
                      server = CommandOf("room_server") + " --port " + ToText(FreePort());
    // Three ways to fail: a Redis that does not know the command carrying the password, a password
    // given within the address, and an unknown option beside such an address.
    const std::pair<std::string, std::string> cases[] = {
        {" --address sea:1 --fleet " + redis.Address(), "cannot be used"},
        {" --address sea:1 --fleet redis://rooms:" + password + "@127.0.0.1:1", "ROOM_FLEET_PASSWORD"},
        {" --fleet redis://rooms:" + password + "@127.0.0.1:1 --nonsense", "Options"},
    };
    for (const auto& [options, answer] : cases) {
        // Error output is merged in, so the password is looked for in both. The timeout ends a
        // server that starts after all.
        const std::string output = OutputOf("timeout 60 " + server + options + " 2>&1");
        // The expected answer is checked too, because an empty output would also be free of the
        // password.
        EXPECT_NE(output.find(answer), output.npos) << output;
        EXPECT_EQ(output.find(password), output.npos) << output;
    }
}

TEST(FleetProcessesTest, AServerThatCannotBelongToTheFleetDoesNotStart) {
    const TestRedis redis;
    // Runs a server to its end and returns what it said. The text before it can set a variable for
    // that one command.
    const auto refusal = [&](const std::string& before) {
        return OutputOf(before + " timeout 60 " + CommandOf("room_server") + " --port " + ToText(FreePort()) +
                        " --address sea:1 --fleet " + redis.Address() + " 2>&1");
    };
    const auto start = [&] {
        auto server = std::make_unique<Process>(std::vector<std::string>{
            PathOf("room_server"), "--port", ToText(FreePort()), "--address", "sea:1", "--fleet", redis.Address()});
        EXPECT_TRUE(server->Hear().starts_with("Rooms for version"));
        return server;
    };
    EXPECT_NE(refusal("ROOM_FLEET_PASSWORD=wrong").find("refuses user or password"), std::string::npos);
    // Kept in a variable so that the first server goes on holding sea:1 while a second one asks
    // for the same address.
    const auto first = start();
    EXPECT_NE(refusal("").find("has the address sea:1"), std::string::npos);
    // A killed server cannot sign off, yet its address must not stay blocked for the next start.
    first->End(SIGKILL);
    start();  // it may come back at once

    // Redis's date was set back: its news go on from the later one.
    OutputOf("redis-cli -p " + ToText(redis.port) + " --user rooms --pass " + TestRedis::Password +
             " XADD rooms:" + ToText(RoomConnectNumber(1)) + " 9999999999999-0 later news 2>&1");
    // The newest entry now has a far later id than the clock would give. One start shows that a
    // server can join behind it, the second that it can come back after being killed there.
    start()->End(SIGKILL);
    start();
}

// The long run of this is the program fleet_load.
TEST(FleetProcessesTest, PlayersNoticeNothingOfWhatHappensToTheFleet) {
    TestFleet fleet(3, {.players = 60, .matchSeconds = 4, .gatheringSeconds = 2, .seas = 2});
    // The trouble begins only with all three servers known and more than 40 of the 60 players in
    // rooms, or there would be hardly anyone to disturb.
    EXPECT_TRUE(Until([&] { return fleet.Told().servers == 3 && fleet.InRooms() > 40; }));
    // The troubles overlap on purpose: one server dies, Redis goes away, and another server is
    // told to drain while Redis is down. Redis returns a second later.
    fleet.Kill(0);
    fleet.redis.Stop();
    fleet.Drain(1);
    usleep(1000000);
    fleet.redis.Start();
    EXPECT_TRUE(Until([&] { return fleet.HasEnded(1); })) << "after its last match";
    fleet.SendHome();
    // Of three servers one was killed and one has drained, so one remains. With the players sent
    // home it must not count seats that nobody holds.
    EXPECT_TRUE(Until([&] { return fleet.Told().servers == 1 && fleet.Told().seats == 0; })) << "no seat is left";
    EXPECT_EQ(fleet.Faults(), "");
    const TestFleet::Figures figures = fleet.TakeFigures();
    // Without figures of both kinds, the absence of faults would say little about the run.
    EXPECT_GT(figures.here.size(), 0u);
    EXPECT_GT(figures.elsewhere.size(), 0u);
}

}  // namespace
