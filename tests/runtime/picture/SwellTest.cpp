// Waves and what rides on them.
#include <gmock/gmock.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Afloat.h"
#include "runtime/picture/Trail.h"
#include "runtime/picture/WaterSurface.h"

namespace {

struct SwellTest : testing::Test {
    SwellTest() { Game::Start("Empty"); }
    ~SwellTest() override { Game::Stop(); }

    // SwellAt packs three numbers into a vector: x is the height, y its slope along the x axis and
    // z its slope along the z axis.
    static float HeightAt(Vec3 place) { return WaterSurface::SwellAt(place).x; }
};

}  // namespace

TEST_F(SwellTest, ItsSlopesBelongToItsHeights) {
    // A slanting direction makes the height change along both axes, so that neither slope is
    // trivially 0.
    SceneObject::Create("Sea").Add<WaterSurface>().SetWaveDirection(70);
    Game::RunFor(12);
    constexpr float step = 0.05f;
    for (const Vec3 place : {Vec3{3, 0, 8}, {-40, 0, 21}, {90, 0, -60}}) {
        const Vec3 swell = WaterSurface::SwellAt(place);
        const Vec3 east{step, 0, 0}, north{0, 0, step};
        // The slope is measured from the heights 0.05 to either side, divided by the 0.1 between
        // them.
        EXPECT_NEAR(swell.y, (HeightAt(place + east) - HeightAt(place - east)) / (2 * step), 0.002f);
        EXPECT_NEAR(swell.z, (HeightAt(place + north) - HeightAt(place - north)) / (2 * step), 0.002f);
    }
}

TEST_F(SwellTest, WavesTurnWithoutSweepingOverTheSeaAndNeverDieDown) {
    auto& sea = SceneObject::Create("Sea").Add<WaterSurface>();
    Game::RunFor(1);
    sea.SetWaveDirection(120);
    // The waves run away from the direction that is set: 0 degrees gives (0, -1) and 120 degrees
    // about (-0.87, 0.5).
    const Vec2 wanted{-std::sin(120 * DegreesToRadians), -std::cos(120 * DegreesToRadians)};
    float before = HeightAt({5, 0, 9});
    for (int i = 0; i < 12 * 60; ++i) {
        Game::Step(1 / 60.f);
        for (const WaterSurface::Waves* waves : {&sea.Ripples(), &sea.Swell()}) {
            const Vec2 strengths = waves->Strengths();
            // Old and new waves are blended by strengths whose squares add up to 1, such as 0.6
            // and 0.8. Strengths that merely added up to 1 would flatten the sea halfway, where
            // 0.5 and 0.5 give a sum of squares of 0.5.
            EXPECT_NEAR(Dot(strengths, strengths), 1, 0.001f);
            // The new direction holds from the first frame and only the strengths move over.
            // Turning the pattern itself would sweep distant waves across the sea.
            EXPECT_LT(Distance(waves->way, wanted), 0.001f);
        }
        EXPECT_LT(std::abs(HeightAt({5, 0, 9}) - before), 0.02f) << "after " << i << " frames";
        before = HeightAt({5, 0, 9});
    }
    EXPECT_EQ(sea.Swell().turned, 1);
}

TEST_F(SwellTest, ItNeverHops) {
    SceneObject::Create("Sea").Add<WaterSurface>();
    while (Time::Now() < 999) Game::Step(0.3f);
    const auto heights = [] { return std::array{HeightAt({5, 0, 9}), HeightAt({-40, 0, 21}), HeightAt({90, 0, -60})}; };
    // Coarse steps have brought the time just past 999. These 90 fine ones cover 1.5 s, so the
    // heights are watched while the time passes 1000.
    for (int i = 0; i < 90; ++i) {
        const auto before = heights();
        Game::Step(1 / 60.f);
        EXPECT_THAT(heights(), testing::Pointwise(testing::FloatNear(0.02f), before)) << Time::Now();
    }
}

TEST_F(SwellTest, WhatFloatsRidesOnItWhereverElseItIsMoved) {
    SceneObject::Create("Sea").Add<WaterSurface>();
    Transform& barrel = SceneObject::Create("Barrel").transform();
    barrel.Object().Add<Afloat>();
    for (const Vec3 place : {Vec3{1, 0.5f, 2}, {30, -0.2f, 7}}) {
        // The height given here is kept as an offset from the swell: at -0.2 on a swell of 0.1 the
        // barrel ends at -0.1. If the swell were added to the last height again and again, the
        // barrel would drift away.
        barrel.SetPosition(place);
        for (int i = 0; i < 100; ++i) Game::Step(1 / 60.f);
        EXPECT_NEAR(barrel.Position().y, place.y + HeightAt(place), 0.001f);
    }
}

TEST_F(SwellTest, AWakeDoesNotJoinPlacesBetweenWhichTheShipWasPut) {
    SceneObject& ship = SceneObject::Create("Ship");
    auto& wake = ship.Add<Trail>();
    wake._isWake = true, wake._width = 2, wake._time = 9;
    const auto sail = [&] {
        // Thirty steps of 0.12 carry the ship 3.6 in half a second. The jump to x = 40 is about 40
        // long, so the limit of 10 below tells it clearly from sailing.
        for (int i = 0; i < 30; ++i) {
            ship.transform().SetPosition(ship.transform().Position() + Vec3{0, 0, 0.12f});
            wake.Simulate(1 / 60.f);
        }
    };
    sail();
    ship.transform().SetPosition({40, 0, 0});
    sail();
    // Writing i + 1 < size keeps an empty trail from wrapping round below 0. The trail's time of 9
    // s leaves the points of the first run in place, so the pair around the jump is among those
    // compared.
    for (size_t i = 0; i + 1 < wake.Points().size(); ++i) {
        const Trail::Point &from = wake.Points()[i], &to = wake.Points()[i + 1];
        EXPECT_EQ(from.isEnd, Distance(from.position, to.position) > 10);
    }
}
