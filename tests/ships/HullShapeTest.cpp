/*
 * Places 500 random pairs of hulls close together and checks that the way out which each is given
 * parts them.
 */
#include "ships/HullShape.h"

#include <gtest/gtest.h>

#include "runtime/core/Random.h"

// However they have met.
TEST(HullShapeTest, AfterTheWayOutHullsTouchNoMore) {
    Random::Seed(3);
    const auto make = [] {
        const Vec2 place = Random::InCircle() * 4, forward = Random::OnCircle();
        const float halfWidth = Random::Float(0.9f, 1.8f);
        return HullShape{{place.x, 0, place.y},
                         {forward.x, 0, forward.y},
                         halfWidth,
                         Random::Float(2.4f, 3.8f),
                         -Random::Float(2.4f, 3.5f)};
    };
    int met = 0;
    for (int i = 0; i < 500; ++i) {
        HullShape own = make();
        const HullShape other = make();
        const Vec3 way = own.WayOutOf(other);
        met += way != Vec3();
        EXPECT_LT(Distance(way, -other.WayOutOf(own)), 0.01f) << "both see it alike";
        // A thousandth more than told, so that rounding can't leave them touching: 2 becomes
        // 2.002.
        own.place += way * 1.001f;
        EXPECT_LT(own.WayOutOf(other).Length(), 0.01f) << i;
    }
    // Some pairs must meet and some must not, or one case went untested.
    EXPECT_GT(met, 200);
    EXPECT_LT(met, 500);
}
