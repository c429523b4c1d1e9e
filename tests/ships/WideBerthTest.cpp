/*
 * Checks how ships keep clear of each other: by choosing a course past an obstacle, by gliding
 * apart when too close, and by being drawn apart when their hulls overlap. The fixture runs a sea
 * with real ships, since the hull shapes come from their visuals. Courses are asked of WideBerth
 * directly without stepping the game, while gliding needs simulated time.
 */
#include "ships/WideBerth.h"

#include <gtest/gtest.h>

#include "TestSea.h"
#include "ships/ActorVisualBoat.h"
#include "ships/captains/BehaveBoatMove.h"

namespace {

struct WideBerthTest : testing::Test {
    static void Steer(ActorLogicBoat& ship, Vec2 course) { ship._pController(std::make_unique<TestHelm>(course)); }
    // Returned by value, so a test can widen or shift the shape while the ship stays as it is.
    static HullShape Hull(const ActorLogicBoat& ship) { return ship._pActorVisBoat()->Shape(); }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};

}  // namespace

TEST_F(WideBerthTest, CaptainsSailPastEachOtherAndRoundWhoeverLiesAhead) {
    // The other ship lies 6.5 metres ahead and 1 metre to the right, so there is more room on the
    // left, at negative x.
    const ActorLogicBoat &ship = sea.Launch({}, 0, "Ship00_DeadReconing"),
                         &ahead = sea.Launch({1, 0, 6.5f}, 180, "Ship00_DeadReconing");
    const Vec3 way = WideBerth::SteerPast(ship, Vec3::Forward());
    EXPECT_NEAR(way.Length(), 1, 0.001f);
    EXPECT_LT(way.x, -0.5f) << "by the side on which there is more room";
    // Seen from the other ship the obstacle lies towards negative x, so it has to turn the
    // opposite way and the two don't meet again.
    EXPECT_GT(WideBerth::SteerPast(ahead, -Vec3::Forward()).x, 0.5f);
    EXPECT_EQ(WideBerth::SteerPast(ship, -Vec3::Forward()), -Vec3::Forward()) << "away from it he may sail as he likes";
}

TEST_F(WideBerthTest, NobodySailsOverThePlayersWreck) {
    ActorLogicBoat& player = sea.LaunchPlayer({1, 0, 6.5f}, 90, "Ship00_DeadReconing");
    ActorLogicBoat& victor = sea.Launch({}, 0, "Ship00_DeadReconing");
    // Twice his health is more than enough to sink him, and the wreck must still be steered round.
    player.TakeDamage(2 * player._pHealth(), {}, Vec3::Up(), victor._pIdActor(), false, 0);
    ASSERT_TRUE(player._pIsDead());
    EXPECT_LT(WideBerth::SteerPast(victor, Vec3::Forward()).x, -0.5f);
}

TEST_F(WideBerthTest, WhoeverIsTooCloseGlidesOffButThePlayerKeepsHisCourse) {
    // The second pair is launched in the same sea, 40 metres from where the first began.
    for (const bool isPlayer : {false, true}) {
        ActorLogicBoat& ship = isPlayer ? sea.LaunchPlayer({40, 0, 0}, 0, "Ship00_DeadReconing")
                                        : sea.Launch({}, 0, "Ship00_DeadReconing");
        const Vec3 place = ship._pPosition();
        ActorLogicBoat& other = sea.Launch(place + Vec3{2, 0, 1}, 0, "Ship01_Huntmaster");
        for (ActorLogicBoat* const each : {&ship, &other}) Steer(*each, {0, 1});
        sea.Run(2);
        // With 80 percent of the wanted water added to one hull the two must not touch, which
        // leaves a fifth as tolerance.
        HullShape hull = Hull(ship).With(WideBerth::WATER * 0.8f);
        EXPECT_EQ(hull.WayOutOf(Hull(other)), Vec3());
        if (isPlayer) EXPECT_NEAR(ship._pPosition().x, place.x, 0.1f);
        else EXPECT_LT(ship._pPosition().x, place.x - 0.5f);
    }
}

TEST_F(WideBerthTest, NoShipIsDrawnInAnother) {
    ActorLogicBoat& player = sea.LaunchPlayer({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat &one = sea.Launch({30, 0, 0}, 0, "Ship00_DeadReconing"),
                   &other = sea.Launch({60, 0, 0}, 50, "Ship02_NeptunesPlague");
    // Each pair is pushed together and parted again before the next one. No step is run in
    // between, so the ships cannot glide apart by themselves.
    for (const auto& [a, b] : {std::pair{&player, &one}, {&other, &player}, {&one, &other}}) {
        const Vec3 before = b->_pPosition();
        b->_pPosition(a->_pPosition() + Vec3{1.5f, 0, 1});
        HullShape first = Hull(*a), second = Hull(*b);
        EXPECT_NE(first.WayOutOf(second), Vec3());
        // The offsets for drawing are added to the copies, and must undo the overlap proved just
        // above.
        first.place += WideBerth::MakeRoom(*a);
        second.place += WideBerth::MakeRoom(*b);
        EXPECT_LT(first.WayOutOf(second).Length(), 0.1f);
        b->_pPosition(before);
    }
}
