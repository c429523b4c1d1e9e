// One runner on two machines, with a bad line to each.
#include <gtest/gtest.h>

#include "../actors/Machine.h"
#include "../runtime/rooms/FreePort.h"
#include "../ships/TestSea.h"
#include "TestRace.h"

namespace {

constexpr double Runs = 1, Stands = 9, End = 12;  // seconds

struct Sight {
    double time;
    Vec3 position;
    float speed;
    bool isMine, isThere, isTumbling;
};

// The first player's runner goes in wide bends, jumps, tumbles, and stands.
void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    TestRace race([&] { TestSea::MeetAnother(port, isFirst); });
    TestRace::Build({0, -0.5f, 0}, {400, 1, 400});
    if (isFirst) race.LaunchPlayer({0, 0, 0});
    const auto& all = ActorDataCharacter::_pListCharacters();
    while (all.empty() || !all[0]->_pActorDataCharacter()->_pUserData()) TestRace::Run(0.02f);
    ActorLogicCharacter& runner = *all[0];
    bool hasTumbled = false;
    for (const double began = SteadyNow(); SteadyNow() < began + End; TestRace::Run(0.02f)) {
        const double time = SteadyNow() - began;
        if (CharacterController* const input = runner._pInput()) {
            const float angle = std::sin(float(time)) * 1.2f;
            input->_pWorldSpaceJoystick(time > Runs && time < Stands ? Vec2{std::sin(angle), std::cos(angle)} : Vec2());
            input->_pJumpPressed(time > Runs && time < Stands && std::fmod(time, 2.5) < 0.1);
        }
        if (time > 7 && !std::exchange(hasTumbled, true)) runner.Tumble();
        tell({SteadyNow(), runner._pPosition(), runner._pActorVisCharacter()->_pVelocity().Length(),
              runner._pIsLocalActor(), runner.Object().IsActive(), runner._pIsTumbling()});
    }
}

TEST(TwoRunnersTest, ARunnerOfAnotherMachineIsSeenWhereHeIs) {
    const int port = FreePort();
    Process server({PROGRAMS "/room_server", "--port", ToText(port)});
    server.Hear();
    constexpr int PercentLost = 5;
    Machine<Sight> owner(port, PercentLost, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> other(port, PercentLost, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(owner, other, 90);
    ASSERT_GT(owner.sights.size(), 100u);
    ASSERT_GT(other.sights.size(), 100u);

    const double began = owner.sights.front().time;
    std::vector<float> behind;
    float standing = 0;
    int tumbling = 0;
    for (const Sight& seen : other.sights) {
        if (seen.time > owner.sights.back().time) break;
        const Sight& is = owner.At(seen.time);
        const double time = seen.time - began;
        ASSERT_FALSE(seen.isMine);
        tumbling += seen.isTumbling;
        const float off = Distance(seen.position, is.position);
        const bool isAtFullSpeed = is.speed > 6.5f && is.position.y < 0.05f && time > Runs + 1;
        if (isAtFullSpeed && time < Stands) behind.push_back(off);
        if (time > Stands + 1.5) standing = std::max(standing, off);
    }
    std::ranges::sort(behind);
    ASSERT_GT(behind.size(), 200u);
    std::cout << "half the time " << behind[behind.size() / 2] << " m off, 95 % " << behind[behind.size() * 19 / 20]
              << " m, at most " << behind.back() << " m; " << standing << " m when he stands\n";
    EXPECT_LT(behind[behind.size() * 19 / 20], 1);
    EXPECT_LT(standing, 0.2f);
    EXPECT_GT(tumbling, 10);
}

}  // namespace
