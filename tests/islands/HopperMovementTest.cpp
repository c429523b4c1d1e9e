// How a pirate ashore runs, jumps and stands.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "actors/MovementSystemBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/BoxCollider.h"

namespace {

// Adds to TestShore the two measurements which several tests share. Heights are absolute, and the
// flat ground of the playground lies at 1, so a result near 1 means that he is down there.
struct HopperMovementTest : testing::Test, TestShore {
    using TestShore::Run;
    // The top of a thing of the playground, as it moves.
    Vec3 On(const char* name, Vec3 offset = {}) {
        const Transform& thing = *island->transform().FindChild(name);
        // Takes the origin for the middle of the thing and its scale for its size: a thing at
        // height 3 with a scale of 2 has its top at 4.
        return thing.Position() + Vec3::Up() * (thing.LocalScale().y / 2) + offset;
    }
    // Gives the rise above where he stood, over 80 frames or 1.33 seconds. With framesHeld at 2,
    // frames 0 and 1 run with the button down and it is released before the third. He must stand
    // on the ground when this is called, or the press starts no jump.
    float HighestJump(int framesHeld) {
        const float from = Place().y;
        float highest = 0;
        HoldJump(true);
        for (int frame = 0; frame < 80; ++frame) {
            if (frame == framesHeld) HoldJump(false);
            Game::Step();
            highest = std::max(highest, Place().y - from);
        }
        return highest;
    }
};

TEST_F(HopperMovementTest, StandsStillOnAllThatIsNotTooSteep) {
    for (const char* name : {"Ramp12", "Ramp38", "Ramp48", "BeamThin", "High2", "Rock1", "Ledge3"}) {
        PutAt(On(name));
        const Vec3 from = Place();
        for (int frame = 0; frame < 120; ++frame) {
            Game::Step();
            ASSERT_TRUE(hopper->_pIsStanding()) << name;
            ASSERT_LT(Distance(Seen(), from), 0.002f) << name;
        }
        // Standing still would also succeed on the flat ground at 1; this makes sure that he was
        // up on the thing.
        EXPECT_GT(from.y, 1.2f) << name;
    }
    PutAt(On("Ramp62"));
    EXPECT_NEAR(Place().y, 1, 0.02f) << "he slides down";
}

TEST_F(HopperMovementTest, IsCarriedByWhatMovesWithoutTrembling) {
    for (const char* name : {"Plank", "Lift", "Disc"}) {
        PutAt(On(name, {0.3f, 0, 0.2f}) - Vec3::Up());
        const Transform& thing = *island->transform().FindChild(name);
        const Vec3 from = thing.PointToLocal(Seen());
        float moved = 0;
        for (int frame = 0; frame < 60 * 7; ++frame) {
            const Vec3 before = thing.Position();
            const float yaw = thing.Yaw();
            Game::Step();
            // Such a leap is the thing starting its course again, where he cannot be expected to
            // follow, so the comparison ends there.
            if (Distance(before, thing.Position()) > 1 || std::abs(DeltaAngle(yaw, thing.Yaw())) > 90) break;  // anew
            moved += Distance(before, thing.Position()) + std::abs(DeltaAngle(yaw, thing.Yaw()));
            // His place is compared in the thing's own coordinates, where its travel and turning
            // cancel out. The scale turns the difference back into metres, so that 0.03 means the
            // same on a wide disc and a narrow plank.
            const Vec3 off = Scaled(thing.PointToLocal(Seen()) - from, thing.LocalScale());
            ASSERT_LT(off.Length(), 0.03f) << name << " in frame " << frame;
        }
        // Metres and degrees are added up here without a common unit. The sum just has to show
        // that the thing did move before the loop ended.
        EXPECT_GT(moved, 1.5f) << name;
    }
}

TEST_F(HopperMovementTest, AnswersAtOnceAndStopsSoon) {
    const Vec3 from = Place();
    Steer({1, 0});
    Game::Step();
    Game::Step();
    EXPECT_GT(Place().x, from.x);
    EXPECT_GT(hopper->_pActorVisIslandHopper()->_pDirOrient().x, 0.2f) << "he turns to where he goes";
    Run(0.3f);
    EXPECT_FLOAT_EQ(hopper->_pSpeedActual(), 5.2f);
    const Vec3 released = Place();
    Steer({});
    Run(0.3f);
    EXPECT_LT(Distance(Place(), released), 0.4f);

    HoldJump(true);  // in the frame of the press
    EXPECT_GT(hopper->_pRigidbody()->Velocity().y, 5);
    EXPECT_TRUE(hopper->_pMovementSystem()->_pIsJumping());
}

TEST_F(HopperMovementTest, JumpsTheHigherTheLongerOnePresses) {
    // The jumps take place in this order, since each variable is finished before the next begins.
    // At 60 frames a second the button is down for about 0.03, 0.13 and 0.5 seconds.
    const float tap = HighestJump(2), half = HighestJump(8), full = HighestJump(30);
    EXPECT_NEAR(tap, 1.2f, 0.15f);
    EXPECT_GT(half, tap + 0.25f);
    EXPECT_GT(full, half + 0.25f);
    EXPECT_LT(full, 2.3f);
}

TEST_F(HopperMovementTest, JumpsOnlyFromTheGround) {
    for (const bool holds : {false, true}) {
        PutAt({0, 1, 0});
        HoldJump(true);
        HoldJump(false);
        Run(0.2f);
        while (Place().y > 1.5f) Game::Step();
        // This second press comes in the air, below 1.5. Released at once it must be forgotten,
        // and he stays at 1; held until he lands it must count, and a quarter of a second later he
        // is above 1.3.
        HoldJump(true);
        HoldJump(holds);
        Run(0.25f);
        EXPECT_EQ(Place().y > 1.3f, holds) << "who still presses as he lands jumps again";
    }
}

// Also when a ledge comes below his feet on his way up.
TEST_F(HopperMovementTest, JumpsOnceWhileTheButtonIsHeld) {
    SceneObject& ledge = SceneObject::Create("Ledge");
    ledge.Layer = GlobalDefines::LAYER_GROUND;
    ledge.transform().SetPosition({-7.2f, 1, 0});
    // The block reaches from x -10.2 to -4.2 and its top is at 3, so he jumps from 1.8 metres
    // before its edge and meets the top while the button is still down. A second push from there
    // would take him above 5.3, the top plus the highest full jump.
    ledge.Add<BoxCollider>().SetSize({6, 4, 6});
    PutAt({-12, 1, 0});
    Steer({1, 0});
    HoldJump(true);
    float highest = 0;
    for (int frame = 0; frame < 54; ++frame) {
        Game::Step();
        highest = std::max(highest, Place().y);
    }
    EXPECT_LT(highest, 3 + 2.3f) << "no higher than one jump from the ledge";
}

TEST_F(HopperMovementTest, WalksOverStepsAndSlopesButNotThroughWalls) {
    struct Way {
        const char* what;
        Vec3 from;
        Vec2 way;
        float seconds, highest;  // metres above the sea, reached by walking alone
    };
    // The second part of the way steers along z. Where the highest point equals the starting
    // height, as with the ledge, he must not get up at all; elsewhere it is the height he has to
    // reach.
    const Way ways[] = {{"low steps", {-2, 1, 8}, {0, 1}, 0.9f, 1.9f},
                        {"high steps", {2, 1, 8}, {0, 1}, 1, 2.2f},
                        {"a steep ramp", {-8, 1, 9}, {0, 1}, 1.3f, 4.71f},
                        {"too steep a ramp", {-5, 1, 9}, {0, 1}, 1.3f, 1},
                        {"a ledge", {6, 1, 9}, {0, 1}, 1, 1},
                        {"a narrow beam", {0, 1.9f, -1.8f}, {0, -1}, 1.2f, 1.9f}};
    for (const Way& way : ways) {
        PutAt(way.from);
        Steer(way.way);
        float highest = 0, leap = 0;
        for (int frame = 0; frame < int(way.seconds * 60); ++frame) {
            const Vec3 before = Seen();
            Game::Step();
            highest = std::max(highest, Place().y);
            // Catches a sudden lift onto a step: running at 5.2 a second takes him 0.087 in a
            // frame, so 0.2 leaves room for climbing but not for being set on top at once.
            leap = std::max(leap, Distance(Seen(), before));
        }
        EXPECT_NEAR(highest, way.highest, 0.12f) << way.what;
        EXPECT_LT(leap, 0.2f) << way.what << ": no frame takes him farther than he can run and climb";
    }
}

// Feet on the ground stay where they are while he runs on.
TEST_F(HopperMovementTest, HisFeetDoNotSlide) {
    for (const float speed : {0.4f, 1.f}) {
        PutAt({-15, 1, 0});
        Steer({speed, 0});
        Run(0.5f);
        const Transform& foot = *hopper->_pActorVisIslandHopper()->_pTransModel()->FindChild("figure/footL");
        float slid = 0, planted = 0;
        for (int frame = 0; frame < 240; ++frame) {
            const Vec3 before = foot.Position();
            Game::Step(1 / 240.f);
            // A foot counts as planted when it is within 5 millimetres of the ground both before
            // and after the step. Steps of 1/240 second keep the moments of touching down and
            // lifting off from blurring this.
            if (std::max(before.y, foot.Position().y) > 1.005f) continue;
            slid += Distance(before, foot.Position());
            planted += 1 / 240.f;
        }
        EXPECT_GT(planted, 0.25f);
        // The quotient is the mean speed of a planted foot. At full stick it may be 0.12 * 5.2,
        // about 0.62 metres a second, and at 0.4 of the stick about 0.25.
        EXPECT_LT(slid / planted, 0.12f * 5.2f * speed) << "metres a second";
    }
}

TEST_F(HopperMovementTest, SteepRocksHoldHimOnlyWhereTheyAre) {
    for (const float side : {-1.f, 1.f}) {
        SceneObject& rock = SceneObject::Create("Rock");
        rock.Layer = GlobalDefines::LAYER_OBSTACLE_STATIC;
        rock.transform().SetPosition({side * 1.5f, 8, 0});
        // The two slabs lean in opposite directions, 65 degrees each, and he is dropped between
        // them. Neither could hold him alone, but together they must count as something to stand
        // on.
        rock.transform().SetRotation(Quat::About(Vec3::Forward(), side * 65));
        rock.Add<BoxCollider>().SetSize({6, 1, 4});
    }
    PutAt({0, 9, 0});
    EXPECT_TRUE(hopper->_pIsStanding()) << "he can jump out";
    EXPECT_GT(Place().y, 5);
    // The slabs end at z 2, so walking along them leads out of the gap, and he has to drop to the
    // ground at 1.
    Steer({0, 1});
    Run(1.2f);
    EXPECT_GT(Place().z, 4);
    EXPECT_NEAR(Place().y, 1, 0.01f);
}

TEST_F(HopperMovementTest, WhoComesBackAfterALongFallStaysWhereHeIsPut) {
    PutAt({0, 1, 0});
    // Falling for 1.6 seconds gives him a high speed, and none of it may be left when he is put
    // down elsewhere.
    hopper->_pPosition({0, 60, 0});
    Run(1.6f);
    PutAt({2, 1, 0});
    EXPECT_NEAR(Place().x, 2, 0.01f);
}

// Nobody is caught anywhere, and who leaves the island falls and is back aboard.
TEST_F(HopperMovementTest, RandomFingersGetStuckNowhere) {
    Random::Seed(5);
    // That is 72000 frames, the same on each run because of the seed. The falls are counted as
    // well, since a pirate who hardly moved about would prove little.
    const Rest rest = RunAbout(20, 18, 4);
    EXPECT_LT(rest.seconds, 3) << "at " << ToText(rest.place);
    EXPECT_GT(rest.falls, 10);
}

}  // namespace
