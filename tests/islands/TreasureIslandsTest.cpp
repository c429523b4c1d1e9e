// Every treasure island can be won on foot, in time, past its traps.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "TestWays.h"
#include "islands/ControllerIslandHop.h"
#include "islands/LandingArea.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

// GoogleTest finds this by the type of its argument and names the way by its landing in messages,
// where it would otherwise print raw bytes.
static void PrintTo(const Way& way, std::ostream* out) { *out << way.landing; }

namespace {

// He runs from place to place, and jumps where the ground ends or rises before him.
class Runner : public TestShore {
public:
    // He begins high above the island, since the landing can be looked up only once the island
    // exists; then he is put there.
    explicit Runner(const Way& way) : TestShore("Islands/" + way.island, {0, 60, 0}) {
        _start = way.Landing(*island).Object().GetBelow<LandingArea>()->transform().Position();
        PutAt(_start);
    }
    // Who has fallen into the water is aboard again.
    void GoOn() {
        // A pirate without input is no longer ashore and has to be landed anew; one who is merely
        // stuck goes on from where he stands. The second without stick or jump lets him settle
        // before anybody asks for his place.
        if (!hopper->_pInput()) Land(*ship, _start);
        Steer({});
        HoldJump(false);
        Run(1);
    }
    // True when he is there or celebrates already, false when he is taken off the island or the
    // time runs out. Each frame gets a fresh Stride, so nothing is left over from an earlier goal.
    bool RunTo(Vec3 goal, float seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step()) {
            if (hopper->_pIsCelebrating()) return true;
            if (!hopper->_pInput()) return false;
            if (Stride::IsThere(*hopper, goal)) return true;
            const Stride stride = Stride::Towards(*hopper, goal);
            Steer(stride.way);
            HoldJump(stride.jumps);
        }
        return false;
    }

private:
    Vec3 _start;
};

class TreasureIslandsTest : public testing::TestWithParam<Way> {};

TEST_P(TreasureIslandsTest, IsWonOnFoot) {
    const Way& way = GetParam();
    Runner runner(way);
    const double begin = Time::Now();
    size_t next = 0;
    int falls = 0;
    // A chest is reached with the last place; a prize makes him dance.
    const auto hasWon = [&] { return next >= way.places.size() || runner.hopper->_pIsCelebrating(); };
    while (!hasWon() && Time::Now() < begin + 120) {
        const Vec3 goal = way.places[next];
        // Nine seconds for each place; a failure costs a fall and sends him back to the place that
        // fits the height he stands at.
        if (runner.RunTo(goal, 9)) {
            ++next;
            continue;
        }
        std::printf("%s: lost before %s, at %s\n", way.island.c_str(), ToText(goal).c_str(),
                    ToText(runner.Place()).c_str());
        runner.GoOn();
        next = way.NearestTo(runner.Place());
        ++falls;
    }
    EXPECT_TRUE(hasWon());
    // Up to three falls are forgiven, as long as the whole way takes no more than 120 seconds.
    EXPECT_LE(falls, 3);
    std::printf("%s: %.0f seconds\n", way.island.c_str(), Time::Now() - begin);
}

// Nobody is caught between its rocks, whatever he does.
TEST_P(TreasureIslandsTest, LetsEverybodyGo) {
    Runner runner(GetParam());
    // A fixed seed gives the random fingers the same course in each run, so a failure can be
    // repeated.
    Random::Seed(3);
    const TestShore::Rest rest = runner.RunAbout(10, 14, 14);
    EXPECT_LT(rest.seconds, 4) << "at " << ToText(rest.place);
}

// He need not drown first.
TEST_P(TreasureIslandsTest, TakesWhoLeavesByALandingAboard) {
    Runner runner(GetParam());
    if (!runner.island->Get<ControllerIslandHop>()->_pIsTreasureIsland()) GTEST_SKIP() << "one brings a chest there";
    for (const LandingArea* landing : runner.island->GetAllBelow<LandingArea>()) {
        const Transform& start = landing->transform();
        runner.GoOn();
        runner.PutAt(start.Position());
        float lowest = 0;
        for (int frame = 0; frame < 600 && runner.hopper->_pInput(); ++frame) {
            // Ends up as his height in the last frame in which he still had input, that is just
            // before he was taken aboard.
            lowest = runner.Place().y;
            // Against the landing's forward direction, which leads off the island.
            runner.Steer({-start.Forward().x, -start.Forward().z});
            Game::Step();
        }
        EXPECT_FALSE(runner.hopper->_pInput()) << start.Object().Parent()->Name;
        EXPECT_GT(lowest, -1.5f) << start.Object().Parent()->Name;
    }
}

TEST(CraterTest, WhoWaitsBelowItsLiftIsNotPressedIntoTheWall) {
    TestShore shore("Islands/BreathingCrater");
    // Tries 10, 50, 90 and 130 degrees. Each time he is landed 4 m from the middle and pushes
    // straight outwards for ten seconds.
    for (int angle = 10; angle < 170; angle += 40) {
        const Vec3 way = Quat::About(Vec3::Up(), float(angle)) * Vec3::Forward();
        TestShore::Land(*shore.ship, way * 4 + Vec3::Up());
        shore.Steer({way.x, way.z});
        TestShore::Run(10);
        EXPECT_FALSE(shore.hopper->_pIsInUse()) << angle << ": " << ToText(shore.Place());
    }
}

// The index keeps the names apart when two ways share island and landing, as GoogleTest wants each
// name once. It also allows just letters, digits and underscores, so the words in ways.txt must
// keep to these.
INSTANTIATE_TEST_SUITE_P(Ways, TreasureIslandsTest, testing::ValuesIn(Way::ReadAll()), [](const auto& way) {
    return way.param.island + "From" + way.param.landing + "Nr" + std::to_string(way.index);
});

}  // namespace
