/*
 * Checks the numeric and geometric helpers: rounding, smoothing, wrapping, angles, closest points,
 * equations, and the transforms of boxes and planes. Many cases sit at the edge of a formula, such
 * as parallel directions, empty ranges or values too large to scale. Results that pass through
 * rotations are compared with a small tolerance, since they are seldom exact.
 */
#include "engine/data/MathHelper.h"

#include <gtest/gtest.h>

#include "runtime/core/SceneObject.h"

namespace {

using namespace MathHelper;

void ExpectNear(Vec3 a, Vec3 b) { EXPECT_LT(Distance(a, b), 1e-5f) << ToText(a) << " is not " << ToText(b); }

TEST(MathHelperTest, Rounding) {
    EXPECT_FLOAT_EQ(RoundToPrecision(2.345f, 2), 2.35f);
    EXPECT_FLOAT_EQ(RoundToPrecision(-2.345f, 2), -2.35f);
    EXPECT_EQ(RoundToPrecision(0.5f, 0), 1);
    // Floats round halves away from zero, so 2.5 gives 3; the double version below rounds halves
    // to even and gives 2.
    EXPECT_EQ(RoundToPrecision(2.5f, 0), 3);
    EXPECT_EQ(RoundToPrecision(2.5, 0), 2);
    // Scaling by 100 before rounding would overflow to infinity, so the value has to come back
    // unchanged.
    EXPECT_EQ(RoundToPrecision(1e307, 2), 1e307);
    // This value is beyond the range of a 32-bit int, so rounding must not pass through one.
    EXPECT_FLOAT_EQ(RoundToPrecision(3e9f, 2), 3e9f);
}

TEST(MathHelperTest, ApproachesDoNotDependOnTheFrameRate) {
    // The third argument is a half-life: after 1 second half of the way is done, after 2 seconds
    // three quarters.
    EXPECT_FLOAT_EQ(LambdaApproach(0.f, 10.f, 1, 1), 5);
    EXPECT_FLOAT_EQ(LambdaApproach(0.f, 10.f, 1, 2), 7.5f);
    // Two steps of half the time end where one full step does, which is what makes the result
    // independent of the frame rate.
    EXPECT_FLOAT_EQ(LambdaApproach(LambdaApproach(0.f, 10.f, 1, 0.5f), 10.f, 1, 0.5f), 5);
    // A half-life of 0 jumps to the target, while zero or negative time leaves the value where it
    // is.
    EXPECT_EQ(LambdaApproach(0.f, 10.f, 0, 1), 10);
    EXPECT_EQ(LambdaApproach(0.f, 10.f, 1, 0), 0);
    EXPECT_EQ(LambdaApproach(3.f, 10.f, 1, -1), 3);
    EXPECT_NEAR(EaseTowards(0, 10, 1, 0.5f), 3.426f, 0.001f);
}

TEST(MathHelperTest, ValuesWrapIntoTheirRange) {
    EXPECT_EQ(Wrap(-1.f, 0.f, 360.f), 359);
    EXPECT_EQ(Wrap(360.f, 0.f, 360.f), 0);
    // Adding 360 to so small a negative number rounds to exactly 360 in float, which lies outside
    // the range, so 0 is expected.
    EXPECT_EQ(Wrap(-1e-9f, 0.f, 360.f), 0);
    EXPECT_EQ(Wrap(-7, 0, 5), 3);
    // An empty range has no width to divide by; its lower end is the result.
    EXPECT_EQ(Wrap(7, 4, 4), 4);
    EXPECT_EQ(Wrap01(-0.25f), 0.75f);
    EXPECT_EQ(Wrap01(1), 0);
}

TEST(MathHelperTest, AnglesAndAxes) {
    Vec3 axis;
    EXPECT_EQ(GetAxisAndAngle(Vec3::Up(), Vec3::Up() * 2, axis), 0);
    // Parallel vectors have no unique axis between them, so a fixed one is given and the angle is
    // 0.
    EXPECT_EQ(axis, Vec3::Right());
    EXPECT_FLOAT_EQ(GetAxisAndAngle(Vec3::Forward(), Vec3::Right(), axis), Pi / 2);
    ExpectNear(axis, Vec3::Up());
    // Starts at 1 so that the 0 below proves the call wrote it.
    float angle = 1;
    QuaternionToAxisAngleRad(Quat(), axis, angle);
    EXPECT_EQ(angle, 0);
    EXPECT_EQ(axis, Vec3::Right());
}

TEST(MathHelperTest, ClosestPoints) {
    const Vec3 end{10, 0, 0};
    ExpectNear(ClosestPointOnLineSegment({12, 3, 0}, {}, end), end);
    ExpectNear(ClosestPointOnLineSegment({-1, 3, 0}, {}, end), {});
    ExpectNear(ClosestPointOnLineSegment({4, 3, 0}, {}, end), {4, 0, 0});
    float a = 9, b = 9;
    EXPECT_TRUE(ClosestPointOnLines({}, Vec3::Right(), {0, 1, 5}, Vec3::Up(), a, b));
    // The lines come closest at the origin and at (0, 0, 5). The second starts at height 1, so its
    // parameter is -1: these are endless lines, not segments.
    EXPECT_FLOAT_EQ(a, 0);
    EXPECT_FLOAT_EQ(b, -1);
    EXPECT_FALSE(ClosestPointOnLines({}, Vec3::Right(), {0, 1, 5}, Vec3::Right(), a, b));
}

TEST(MathHelperTest, Equations) {
    SimEqSolver solver;
    // Each row holds the coefficients and then the right side: 2x + y = 5 and x + 3y = 10 give x =
    // 1 and y = 3.
    const auto solved = solver.Solve({{2, 1, 5}, {1, 3, 10}});
    ASSERT_EQ(solved.size(), 2u);
    EXPECT_FLOAT_EQ(solved[0], 1);
    EXPECT_FLOAT_EQ(solved[1], 3);
    // The second row is twice the first, so there is no single solution; one row for two unknowns
    // fails likewise.
    EXPECT_TRUE(solver.Solve({{1, 2, 3}, {2, 4, 6}}).empty());
    EXPECT_TRUE(solver.Solve({{1, 2, 3}}).empty());
    float r1 = 0, r2 = 0;
    EXPECT_TRUE(SolveQuadratic(1, -3, 2, r1, r2));
    EXPECT_EQ(r1, 1);
    EXPECT_EQ(r2, 2);
    // With a leading 0 this is no quadratic, and the formula would divide by zero.
    EXPECT_FALSE(SolveQuadratic(0, 1, 2, r1, r2));
}

TEST(MathHelperTest, BoxesAroundTurnedBoxes) {
    ExpectNear(TransformExtents(Mat4::Pose({}, Quat::About(Vec3::Up(), 90)), {1, 2, 3}), {3, 2, 1});
    // Wider first, then turned.
    const Box box =
        TransformBounds(Mat4::Pose({1, 0, 0}, Quat::About(Vec3::Up(), 90), {2, 1, 1}), {{}, {0.5f, 0.5f, 0.5f}});
    // The scale doubles the half width to 1 along x, and the turn then moves it to z.
    ExpectNear(box.halfSizes, {0.5f, 0.5f, 1});
    ExpectNear(box.centre, {1, 0, 0});
}

TEST(MathHelperTest, APlaneMovesWithItsTransform) {
    Transform& deck = SceneObject::Create("deck").transform();
    deck.SetPose({1, 2, 3}, Quat::About(Vec3::Right(), 90));
    const Plane floor = Plane::Through({0, 5, 0}, Vec3::Up()), wall = TransformPlane(&deck, floor);
    ExpectNear(wall.normal, Vec3::Forward());
    // The point (0, 5, 0) of the floor lands at (1, 2, 8): the turn takes up to forward, and 3 + 5
    // = 8. So the wall is the plane z = 8.
    EXPECT_NEAR(wall.DistanceTo({7, 7, 8}), 0, 1e-5f);
    EXPECT_NEAR(InverseTransformPlane(&deck, wall).DistanceTo({4, 5, 4}), 0, 1e-5f);
    EXPECT_EQ(TransformPlane(nullptr, floor), floor);
}

TEST(RotationTest, WritingAnAxisKeepsTheOthersNear) {
    Rotation3d rotation(Quat::About(Vec3::Up(), 90));
    ExpectNear(rotation.RotateVector(Vec3::Forward()), Vec3::Right());
    ExpectNear(rotation.InverseRotateVector(Vec3::Right()), Vec3::Forward());
    rotation.SetIdentity();
    rotation._pForward(Vec3::Right());
    // Setting forward to the old right turns the frame about up, so the new right points
    // backwards.
    ExpectNear(rotation._pRight(), -Vec3::Forward());
    ExpectNear(rotation._pUp(), Vec3::Up());
    // Only 0 to 2 name an axis; an index beyond them gives a zero vector.
    EXPECT_EQ(rotation[3], Vec3());
    const SimpleTransform place({10, 0, 0}, Quat::About(Vec3::Up(), 90));
    ExpectNear(place.TransformPoint(Vec3::Forward()), {11, 0, 0});
    ExpectNear(place.InverseTransformPoint({11, 0, 0}), Vec3::Forward());
}

TEST(MathHelperTest, WholeNumbersBesideFractions) {
    const int turns = 2;
    EXPECT_FLOAT_EQ(Wrap(8.5f, 0, 4 * turns), 0.5f);
    // A perpendicular made by crossing with one fixed axis would vanish for a vector along that
    // axis, so each axis is tried.
    for (const Vec3 v : {Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1), Vec3(1, 1, 0), Vec3(1, 0, 1), Vec3(-2, 3, 3)}) {
        EXPECT_NEAR(Dot(GeneratePerpVector3(v), v), 0, 1e-6f);
        EXPECT_NEAR(GeneratePerpVector3(v).Length(), 1, 1e-6f);
    }
}

}  // namespace
