/*
 * Pins down the conventions of the vector, rotation and matrix code, then those of curves and
 * random numbers. The maths tests compare results with known directions or undo an operation and
 * expect the start again, mostly within a small tolerance because floats round. Plain equality
 * stands where a result has to be exact, such as a goal that is reached. The random tests share
 * one global sequence, which Seed restarts.
 */
#include "runtime/core/Maths.h"

#include <gtest/gtest.h>

#include "runtime/core/Curve.h"
#include "runtime/core/Random.h"

namespace {

void ExpectNear(Vec3 actual, Vec3 wanted) {
    EXPECT_LT(Distance(actual, wanted), 1e-4f) << actual.x << " " << actual.y << " " << actual.z;
}

TEST(MathsTest, TurnsGoTheRightWay) {
    // The sign of the axes: a positive turn about Up takes Forward to Right, and one about Right
    // takes Forward down.
    ExpectNear(Cross(Vec3::Right(), Vec3::Up()), Vec3::Forward());
    ExpectNear(Quat::About(Vec3::Up(), 90) * Vec3::Forward(), Vec3::Right());
    ExpectNear(Quat::About(Vec3::Right(), 90) * Vec3::Forward(), -Vec3::Up());
    const Quat first = Quat::About(Vec3::Up(), 90), second = Quat::About(Vec3::Right(), 90);
    // In a product the right-hand rotation acts first.
    ExpectNear((second * first) * Vec3::Forward(), second * (first * Vec3::Forward()));
}

TEST(MathsTest, EulerAnglesReadBack) {
    for (const Vec3 angles : {Vec3{10, 20, 30}, Vec3{350, 200, 5}, Vec3{-10, 540, -90}, Vec3{80, 0, 359}}) {
        const Quat rotation = Quat::FromEuler(angles);
        const Vec3 read = rotation.Euler();
        EXPECT_TRUE(SameRotation(Quat::FromEuler(read), rotation));
        for (int axis = 0; axis < 3; ++axis) {
            EXPECT_GE(read[axis], 0);
            EXPECT_LT(read[axis], 360);
            // Angles are compared round the circle, since 540 reads back as 180 and -90 as 270.
            EXPECT_NEAR(DeltaAngle(read[axis], angles[axis]), 0, 1e-2);
        }
    }
    // At a pitch of 90 the other two angles turn about the same line and can't be told apart, so
    // the rotation is compared and not its angles.
    EXPECT_TRUE(SameRotation(Quat::FromEuler(Quat::FromEuler({90, 30, 10}).Euler()), Quat::FromEuler({90, 30, 10})));
    EXPECT_NEAR(Quat::FromEuler({-10, 0, 0}).Euler().x, 350, 1e-3);
}

TEST(MathsTest, LookingWorksInEveryDirection) {
    ExpectNear(Quat::Look({1, 0, 1}).Forward(), Vec3{1, 0, 1}.Normalised());
    ExpectNear(Quat::Look({1, 0, 1}).Up(), Vec3::Up());
    // A zero vector has no direction and gives no turn. Looking straight up and turning to the
    // exact opposite are the other cases in which the usual axis vanishes.
    EXPECT_EQ(Quat::Look({}), Quat());
    ExpectNear(Quat::Look(Vec3::Up()).Forward(), Vec3::Up());
    ExpectNear(Quat::FromTo(Vec3::Forward(), -Vec3::Forward()) * Vec3::Forward(), -Vec3::Forward());
}

TEST(MathsTest, MovingNeverPassesTheGoal) {
    EXPECT_EQ(MoveTowards(0.f, 10.f, 3.f), 3);
    EXPECT_EQ(MoveTowards(10.f, 0.f, 30.f), 0);
    EXPECT_EQ(MoveTowards(Vec3{1, 1, 1}, Vec3{1, 1, 1}, 0), (Vec3{1, 1, 1}));
    // From 350 to 20 the short way is 30 upwards, so a step of 10 gives 360, which isn't wrapped
    // to 0.
    EXPECT_NEAR(MoveTowardsAngle(350, 20, 10), 360, 1e-3);
    EXPECT_NEAR(LerpAngle(350, 10, 0.5f), 360, 1e-3);
    const Quat goal = Quat::About(Vec3::Up(), 90);
    EXPECT_TRUE(SameRotation(TurnTowards(Quat(), goal, 30), Quat::About(Vec3::Up(), 30)));
    EXPECT_EQ(TurnTowards(Quat(), goal, 100), goal);
    // The turn for vectors takes radians, the one for rotations above degrees. The length stays 2
    // although the goal is 5 long.
    const Vec3 turned = TurnTowards(Vec3{0, 0, 2}, Vec3{5, 0, 0}, Pi / 4);
    ExpectNear(turned, {std::sqrt(2.f), 0, std::sqrt(2.f)});
    // Who turns round on the water does not dive.
    for (const Vec3 from : {Vec3{0, 0, 1}, Vec3{3, 0, 4}, Vec3{-1, 0, 0}}) {
        const Vec3 half = TurnTowards(from, -from, Pi / 2);
        EXPECT_NEAR(half.y, 0, 1e-5);
        EXPECT_NEAR(Dot(half, from), 0, 1e-4);
    }
    // 4 is more than half a turn, so the goal is reached and not passed.
    ExpectNear(TurnTowards(Vec3::Up(), -Vec3::Up(), 4), -Vec3::Up());
}

TEST(MathsTest, MatricesUndoEachOther) {
    const Mat4 pose = Mat4::Pose({1, 2, 3}, Quat::FromEuler({10, 20, 30}), {2, 3, 4});
    ExpectNear(pose.Inverse().Point(pose.Point({5, 6, 7})), {5, 6, 7});
    ExpectNear((pose * pose.Inverse()).Point({5, 6, 7}), {5, 6, 7});
    // A scale of zero can't be undone; the inverse then sends every point to zero.
    ExpectNear(Mat4::Pose({1, 2, 3}, Quat(), {}).Inverse().Point({5, 6, 7}), {});
}

TEST(MathsTest, SmallNumbersBehave) {
    EXPECT_EQ((Vec3{1e-6f, 0, 0}.Normalised()), Vec3());
    EXPECT_TRUE(Approximately(1, 1 + 1e-7f));
    EXPECT_FALSE(Approximately(0, 1e-6f));
    EXPECT_EQ(RoundHalfEven(2.5), 2);
    EXPECT_EQ(RoundHalfEven(3.5), 4);
    EXPECT_EQ(RoundHalfEven(-0.4), 0);
    // -1e-9 + 360 rounds to 360 as a float, which lies outside the range, so 0 is wanted.
    EXPECT_EQ(Repeat(-1e-9f, 360), 0);
    // 7 is one whole trip of 6, there and back, and 1 more.
    EXPECT_NEAR(PingPong(7, 3), 1, 1e-5);
    EXPECT_NEAR(SignedAngle(Vec2{1, 0}, Vec2{0, 1}), 90, 1e-3);
    const Colour red = Colour::FromHsv(0, 1, 1), blue = Colour::FromHsv(2 / 3.f, 1, 1);
    EXPECT_EQ(red, (Colour{1, 0, 0, 1}));
    EXPECT_NEAR(blue.b, 1, 1e-5);
    EXPECT_NEAR(blue.r, 0, 1e-5);
}

TEST(CurveTest, FollowsItsKeysAndWhatComesAfter) {
    Curve curve;
    EXPECT_EQ(curve.At(1), 0);
    curve.keys = {{1, 10, 0, 1}, {3, 20, 1, 0}};
    EXPECT_EQ(curve.At(0), 10);
    EXPECT_NEAR(curve.At(2), 15, 1e-4);
    EXPECT_EQ(curve.At(9), 20);
    curve.after = Curve::After::Loop;
    // The keys span 2, from 1 to 3, so time 4 falls on 2. Going back and forth, 4.5 is 1.5 past
    // the end and falls on 3 - 1.5 = 1.5.
    EXPECT_NEAR(curve.At(4), curve.At(2), 1e-4);
    curve.after = Curve::After::PingPong;
    EXPECT_NEAR(curve.At(4.5f), curve.At(1.5f), 1e-4);
}

TEST(RandomTest, TheSameSeedGivesTheSameNumbers) {
    Random::Seed(7);
    const float first = Random::Float(), second = Random::Float();
    const std::string guid = Random::Guid();
    Random::Seed(7);
    EXPECT_EQ(Random::Float(), first);
    EXPECT_EQ(Random::Float(), second);
    // Drawn at the same place after the same seed, the Guid still differs, so it doesn't follow
    // the seeded sequence.
    EXPECT_NE(Random::Guid(), guid);
    EXPECT_EQ(guid.size(), 36u);
    // Character 14 is the version digit of a UUID, and 4 means a random one.
    EXPECT_EQ(guid[14], '4');
    EXPECT_EQ(Random::Int(5, 5), 5);
    for (int i = 0; i < 1000; ++i) {
        const int number = Random::Int(-2, 2);
        // The upper bound is left out, except that equal bounds give that number.
        EXPECT_TRUE(number >= -2 && number < 2);
        EXPECT_LE(Random::InSphere().Length(), 1.0001f);
        EXPECT_NEAR(Random::OnSphere().Length(), 1, 1e-4);
    }
}

}  // namespace
