// Every treasure island can be won on foot, in time, past its traps.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "islands/LandingArea.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

namespace {

struct Way {
    const char *island, *landing;
    std::vector<Vec3> places;  // as the island sees them, the prize last
};

// He runs from place to place, and jumps where the ground ends or rises before him.
class Runner : public TestShore {
public:
    explicit Runner(const Way& way) : TestShore(std::string("Islands/") + way.island, {0, 12, 0}) {
        const Transform* const landing = island->transform().FindChild(std::string("Body/Ground/") + way.landing);
        PutAt(landing->Object().GetBelow<LandingArea>()->transform().Position());
    }
    bool RunTo(Vec3 goal, float seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step()) {
            const Vec3 way = goal - Place();
            const float far = Vec2{way.x, way.z}.Length();
            if (hopper->_pIsCelebrating()) return true;
            if (far < 0.5f && way.y < 0.7f && hopper->_pIsStanding()) return true;
            const Vec2 stick = far > 0.15f ? Vec2{way.x, way.z} / far : Vec2();
            Steer(stick);
            HoldJump(MustJump(stick, way.y));
        }
        return false;
    }

private:
    bool MustJump(Vec2 stick, float rise) const {
        if (!hopper->_pIsStanding()) return true;
        if (stick == Vec2()) return false;
        const Vec3 ahead = Place() + Vec3{stick.x, 0, stick.y} * 0.7f;
        constexpr uint32_t Ground = 1 << 14 | 1 << 15;
        const auto floor = Physics::Ray(ahead + Vec3{0, 2.4f, 0}, -Vec3::Up(), 5, Ground, Triggers::Ignore);
        const float step = floor ? floor->point.y - Place().y : -5;
        return (step > 0.42f && step < 2) || (step < -0.7f && rise > step + 0.5f);
    }
};

class TreasureIslandsTest : public testing::TestWithParam<Way> {};

TEST_P(TreasureIslandsTest, IsWonOnFoot) {
    const Way& way = GetParam();
    Runner runner(way);
    const double begin = Time::Now();
    for (const Vec3 place : way.places) {
        ASSERT_TRUE(runner.RunTo(place, 20)) << "to " << ToText(place) << ", is at " << ToText(runner.Place());
    }
    EXPECT_TRUE(runner.hopper->_pIsCelebrating());
    const double seconds = Time::Now() - begin;
    std::printf("%s: %.0f seconds\n", way.island, seconds);
    EXPECT_LT(seconds, 90);
}

// Where a circle about the island's middle is, by its angle from the north.
Vec3 On(float radius, float angle, float height) {
    return Quat::About(Vec3::Up(), angle) * Vec3{0, 0, radius} + Vec3{0, height, 0};
}

INSTANTIATE_TEST_SUITE_P(
    Ways, TreasureIslandsTest,
    testing::Values(Way{"BreathingCrater", "Landing2", {On(8.3f, -54, 0.6f), On(8.3f, -15, 2.6f), On(9.6f, 0, 2.6f),
                        On(8.2f, 16, 2.6f), On(7.6f, 54, 4.6f), On(5.1f, 45, 5.5f), {0, 6.4f, 0}}},
                    Way{"GiantsHand", "Landing0", {{0.4f, 1.7f, -3.6f}, {2.4f, 1.7f, 1.2f}, On(4.3f, 38, 2.75f), {4.5f, 6.2f, 4.9f}, {1.1f, 7.4f, 7.6f}}},
                    Way{"TippingFloes", "Landing0", {{-2.6f, 0.6f, -4}, {-2.9f, 0.45f, -0.9f}, {-5.4f, 0.45f, 1.9f},
                        {-5.9f, 0.3f, 5}, {-3.9f, 1.66f, 4.6f}, {-1.6f, 3.44f, 6.3f}, {2.2f, 3.44f, 5.5f}, {0.9f, 5.14f, 8}}}),
    [](const auto& way) { return std::string(way.param.island); });

}  // namespace
