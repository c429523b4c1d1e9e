// Runners on two machines, with a bad line to each. The first is host; the second player runs, and a bot beside him.
#include <gtest/gtest.h>

#include "../actors/Machine.h"
#include "../runtime/rooms/FreePort.h"
#include "../ships/TestSea.h"
#include "Programs.h"
#include "TestRace.h"
#include "net/ControllerNetworkUsers.h"
#include "runtime/rooms/Rooms.h"

namespace {

// The host counts 13 seconds from the moment it has found both runners, the other machine 18 from
// the moment its runner becomes its own. So the second machine is left alone for about five
// seconds at the end, which is when the bot has to run on.
constexpr double Runs = 8, HostLeaves = 13, End = 18;  // seconds; the player runs so long, and then stands

struct Sight {
    double time;
    Vec3 position, bot;
    float speed;
    bool isMine, isBotMine;
};

// Gives the first listed character whose user is a bot or not, as asked. Characters without user
// data are passed over, and null means that none has appeared on this machine yet.
ActorLogicCharacter* Find(bool bots) {
    for (const auto& runner : ActorDataCharacter::_pListCharacters())
        if (const UserData* const user = runner->_pActorDataCharacter()->_pUserData();
            user && user->_pIsUserBot() == bots)
            return runner.Get();
    return nullptr;
}

void GiveRunners(TestRace& race) {
    race.Launch({20, 0, 0});
    const auto& users = ControllerNetworkUsers::_pInstance()->_pFullUserList();
    // The list is held by reference and searched again on each call, so the loop below notices a
    // player who joins while the race runs. Bots and the host's own user don't count.
    const auto other = [&] {
        return std::ranges::find_if(users,
                                    [](const auto& u) { return !u->_pIsUserBot() && !u->_pIsUserLocalPlayer(); });
    };
    while (other() == users.end()) TestRace::Run(0.02f);
    UserData& user = **other();
    const ActorLogicCharacter& runner = race.Launch(user, {0, 0, 0});
    // The host launched this runner, so it must hand him over. Until the transfer arrives, the
    // second machine sees him as not local and doesn't steer.
    runner._pActorMsgsCharacter()->TransferOwnershipAfterDelay(Rooms::FindPlayer(user._pUserId()));
}

// He runs in wide bends, and jumps.
void Steer(const ActorLogicCharacter& runner, double time) {
    CharacterController* const input = runner._pInput();
    if (!input) return;
    const bool runs = time < Runs;
    const float angle = std::sin(float(time)) * 1.2f;
    // The angle swings between -1.2 and 1.2 radians around the z axis. Sine and cosine of it make
    // a stick of length one, so he keeps full speed in the bends.
    input->_pWorldSpaceJoystick(runs ? Vec2{std::sin(angle), std::cos(angle)} : Vec2());
    // Jump is held for the last tenth of each 2.5 seconds, such as from 2.4 to 2.5.
    input->_pJumpPressed(runs && std::fmod(time, 2.5) > 2.4);
}

void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    TestRace race([&] { TestSea::MeetAnother(port, isFirst); });
    TestRace::Build({0, -0.5f, 0}, {500, 1, 500});
    race.track.Draw("Path", {{20, 0, 0}, {20, 0, 100}, {20, 0, 240}});
    race.track.Open();
    if (isFirst) GiveRunners(race);
    while (!Find(false) || !Find(true)) TestRace::Run(0.02f);
    ActorLogicCharacter &runner = *Find(false), &bot = *Find(true);
    double began = SteadyNow();
    for (bool wasMine = false; SteadyNow() < began + (isFirst ? HostLeaves : End); TestRace::Run(0.02f)) {
        // The exchange is reached only on the second machine once the runner is local, and it
        // answers false just once. That restarts the clock a single time, so Steer begins at zero
        // however long the transfer took. The host never sets wasMine and so never steers.
        if (runner._pIsLocalActor() && !isFirst && !std::exchange(wasMine, true)) began = SteadyNow();
        if (wasMine) Steer(runner, SteadyNow() - began);
        tell({SteadyNow(), runner._pPosition(), bot._pPosition(), runner._pActorVisCharacter()->_pVelocity().Length(),
              runner._pIsLocalActor(), bot._pIsLocalActor()});
    }
}

}  // namespace

TEST(TwoRunnersTest, EachIsSeenWhereHeIsAndRunsOnWhenTheHostLeaves) {
    const int port = FreePort();
    Process server({PathOf("room_server"), "--port", ToText(port)});
    server.Hear();
    constexpr int PercentLost = 5;
    Machine<Sight> host(port, PercentLost, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> owner(port, PercentLost, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(host, owner, server, 90);
    ASSERT_GT(host.sights.size(), 100u);
    ASSERT_GT(owner.sights.size(), 100u);

    const auto given = std::ranges::find_if(owner.sights, &Sight::isMine);
    ASSERT_NE(given, owner.sights.end());
    // Zero for both lists is the owner's first sight of the runner as his own. Times of the two
    // machines are compared directly.
    const double began = given->time;
    std::vector<float> off;
    float standing = 0;
    int onTime = 0;
    for (const Sight& seen : host.sights) {
        const double time = seen.time - began;
        const Sight& is = owner.At(seen.time);
        if (time < 1) continue;
        ASSERT_FALSE(seen.isMine);
        ASSERT_TRUE(seen.isBotMine);
        if (!host.WasOnTime(seen.time) || !owner.WasOnTime(seen.time)) continue;
        ++onTime;
        const float distance = Distance(seen.position, is.position);
        // Only full speed on the ground counts, so jumps and the slow start are left out.
        if (is.speed > 6.5f && is.position.y < 0.05f && time < Runs) off.push_back(distance);
        // He stands from 8 seconds on. The second and a half more lets the host's view of him
        // settle before it is measured.
        if (time > Runs + 1.5) standing = std::max(standing, distance);
    }
    // The owner's sight at the time of the host's last one is compared with the owner's very last.
    // The bot must have gone more than 10 along z in between.
    const Sight &before = owner.At(host.sights.back().time), &after = owner.sights.back();
    EXPECT_TRUE(after.isBotMine) << "the next host has him";
    EXPECT_GT(after.bot.z, before.bot.z + 10);

    // Comes after the checks on the bot, so a slow machine skips the distances only.
    if (onTime < 300) GTEST_SKIP() << "this machine has too much to do to tell how far off he is seen";
    ASSERT_GT(off.size(), 100u);
    const Spread running(off);
    std::cout << "off at full speed " << running << "; " << standing << " m when he stands\n";
    EXPECT_LT(running.half, 1);
    EXPECT_LT(running.nearlyAll, 4) << "a busy room server delays some";
    EXPECT_LT(standing, 0.2f);
}
