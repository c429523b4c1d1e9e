/*
 * Checks how Transform combines poses along the tree of scene objects, and how it guards that
 * tree. Each test builds a few objects, changes a parent or one angle, and reads back world or
 * local values. Changes() is compared only as greater than before, so the size of a step is left
 * open.
 */
#include <gtest/gtest.h>

#include "runtime/core/SceneObject.h"

namespace {

// Compares by distance because rotations leave small float errors. A NaN fails as well, since it
// is not less than the limit.
void ExpectNear(Vec3 actual, Vec3 wanted) {
    EXPECT_LT(Distance(actual, wanted), 1e-4f) << actual.x << " " << actual.y << " " << actual.z;
}

TEST(TransformTest, WorldPosesFollowTheParents) {
    SceneObject& ship = SceneObject::Create("ship");
    Transform& mast = SceneObject::Create("mast", &ship).transform();
    mast.SetLocalPosition({0, 0, 2});
    const uint64_t before = mast.Changes();
    ship.transform().SetPose({10, 0, 0}, Quat::About(Vec3::Up(), 90));
    ship.transform().SetLocalScale({2, 2, 2});
    EXPECT_GT(mast.Changes(), before);
    // The turn makes forward point right, and the scale doubles the local 2 to 4, so 10 + 4 = 14.
    ExpectNear(mast.Position(), {14, 0, 0});
    ExpectNear(mast.PointToLocal({14, 0, 0}), {});
    ExpectNear(mast.Forward(), Vec3::Right());
    mast.SetPosition({10, 0, 0});
    ExpectNear(mast.LocalPosition(), {});
}

TEST(TransformTest, AChangeOfParentKeepsTheWorldPoseAndRaisesTheCount) {
    Transform& a = SceneObject::Create("a").transform();
    Transform& b = SceneObject::Create("b").transform();
    Transform& thing = SceneObject::Create("thing", &a.Object()).transform();
    // Fifty changes put the count of a far ahead of b's. A count simply taken from the new parent
    // would fall when thing moves over.
    for (int i = 0; i < 50; ++i) a.SetPose({5, 0, float(i)}, Quat::About(Vec3::Up(), 30));
    thing.SetLocalPosition({1, 2, 3});
    const Vec3 position = thing.Position();
    const uint64_t before = thing.Changes();
    thing.SetParent(&b);
    ExpectNear(thing.Position(), position);
    EXPECT_GT(thing.Changes(), before);
    const uint64_t below = thing.Changes();
    b.SetLocalPosition({0, 1, 0});
    EXPECT_GT(thing.Changes(), below);
    // With false the local numbers stay and the world pose may jump. Under b, which stood at the
    // origin when thing arrived, the local position was equal to the old world position.
    thing.SetParent(&a, false);
    ExpectNear(thing.LocalPosition(), position);
}

TEST(TransformTest, RefusesWhatWouldBreakTheTree) {
    Transform& above = SceneObject::Create("above").transform();
    Transform& below = SceneObject::Create("below", &above.Object()).transform();
    // This would close a ring, so the call changes nothing.
    above.SetParent(&below);
    EXPECT_EQ(above.Parent(), nullptr);
    below.SetLocalPosition({1, 1, 1});
    // One NaN component refuses the whole value, and the earlier one stays.
    below.SetLocalPosition({NAN, 0, 0});
    below.SetLocalRotation({NAN, 0, 0, 1});
    EXPECT_EQ(below.LocalPosition(), (Vec3{1, 1, 1}));
    EXPECT_EQ(below.LocalRotation(), Quat());
}

TEST(TransformTest, WritingOneAngleLeavesTheOthers) {
    Transform& ship = SceneObject::Create("ship").transform();
    ship.SetEuler({-10, 40, 5});
    // Angles are read back from 0 up to 360, so -10 becomes 350.
    EXPECT_NEAR(ship.Pitch(), 350, 1e-3);
    ship.SetYaw(200);
    ExpectNear(ship.Euler(), {350, 200, 5});
    // A zero vector has no direction, so the rotation is kept.
    ship.SetForward({});
    ExpectNear(ship.Euler(), {350, 200, 5});
    ship.SetForward({1, 0, 0});
    // Setting the forward direction also removes the roll of 5 degrees.
    ExpectNear(ship.Up(), Vec3::Up());
    ship.SetUp({0, 0, 1});
    ExpectNear(ship.Up(), Vec3::Forward());
}

TEST(TransformTest, ChildrenAreFoundByPathAndKeepTheirOrder) {
    SceneObject& ship = SceneObject::Create("ship");
    SceneObject& mast = SceneObject::Create("mast", &ship);
    SceneObject& flag = SceneObject::Create("flag", &mast);
    SceneObject& hull = SceneObject::Create("hull", &ship);
    // Inactive objects must still be found by path.
    flag.SetActive(false);
    EXPECT_EQ(ship.transform().FindChild("mast/flag"), &flag.transform());
    // A path starts at the direct children, and flag is a grandchild.
    EXPECT_EQ(ship.transform().FindChild("flag"), nullptr);
    hull.transform().SetIndex(0);
    EXPECT_EQ(mast.transform().Index(), 1);
}

}  // namespace
