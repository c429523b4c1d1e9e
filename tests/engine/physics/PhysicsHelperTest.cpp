/*
 * Checks the physics helpers against cases whose answers can be worked out by hand. The first
 * three tests are pure arithmetic: a thrown shot, two boxes, and a ray against a circle. The
 * others need a running game, so they share a fixture that writes an empty scene and starts it;
 * they then build their own objects, let time pass and look at what the joint helpers and the grid
 * have made of them.
 */
#include "engine/physics/PhysicsHelper.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "engine/physics/CollisionGrid.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Hinge.h"

namespace {

using namespace TovakEngine::Physics;

TEST(PhysicsHelperTest, AShotHitsWhatItAimsAt) {
    const Vec3 from{1, 2, 3}, target{20, 5, -4};
    auto velocity = PhysicsHelperProject::TryGetProjectileVelocityToHitTarget(from, target, 25);
    ASSERT_TRUE(velocity);
    EXPECT_NEAR(velocity->Length(), 25, 1e-3f);
    // Gravity is taken to have no x part, so x alone gives the time of flight; the full path is
    // then followed for that long and must end at the target.
    const float time = (target.x - from.x) / velocity->x;
    const Vec3 hit = from + *velocity * time + ::Physics::Gravity() * (time * time / 2);
    EXPECT_LT(Distance(hit, target), 0.01f);
    // Callers have to check the result: it is empty when 5 is too slow to get there, and also for
    // a target straight overhead, fast as the shot may be.
    EXPECT_FALSE(PhysicsHelperProject::TryGetProjectileVelocityToHitTarget(from, target, 5));
    EXPECT_FALSE(PhysicsHelperProject::TryGetProjectileVelocityToHitTarget(from, from + Vec3::Up(), 25));
}

TEST(PhysicsHelperTest, BoxesThatTouchOverlapByNothing) {
    Vec3 normal;
    // Starts at 1 so that the 0 below can only come from the call. The sizes are half sizes:
    // centres 2 apart less 1 + 1 leaves no overlap. The normal points from the second box towards
    // the first.
    float depth = 1;
    EXPECT_TRUE(PhysicsHelper::DoBoundsCollisionTest({{}, Vec3::One()}, {{2, 0, 0}, Vec3::One()}, normal, depth));
    EXPECT_EQ(depth, 0);
    EXPECT_EQ(normal, Vec3(-1, 0, 0));
    EXPECT_FALSE(PhysicsHelper::DoBoundsCollisionTest({{}, Vec3::One()}, {{0, 0, 3}, Vec3::One()}, normal, depth));
}

TEST(PhysicsHelperTest, RaysFromInsideACircle) {
    float distance = 0;
    EXPECT_TRUE(PhysicsHelper::DoRayCircleTest({-5, 0}, {1, 0}, {}, 1, distance));
    EXPECT_FLOAT_EQ(distance, 4);
    // From inside, the heading decides: towards the centre it is a hit at distance 0, away from
    // it, as from 0.5 below, a miss.
    EXPECT_TRUE(PhysicsHelper::DoRayCircleTest({-0.5f, 0}, {1, 0}, {}, 1, distance));
    EXPECT_EQ(distance, 0);
    EXPECT_FALSE(PhysicsHelper::DoRayCircleTest({0.5f, 0}, {1, 0}, {}, 1, distance));
    EXPECT_FALSE(PhysicsHelper::DoRayCircleTest({-5, 2}, {1, 0}, {}, 1, distance));
}

struct InSceneTest : testing::Test {
    InSceneTest() {
        assets.WriteScene("Sea", R"({"objects": []})");
        Game::Start();
    }
    // The game stops before the assets go, as members are destroyed after this body has run.
    ~InSceneTest() override { Game::Stop(); }
    TestAssets assets;
};

using JointsTest = InSceneTest;
using GridTest = InSceneTest;

TEST_F(JointsTest, JoinedBodiesMoveAlong) {
    std::vector<Body*> bodies;
    for (int i = 0; i < 4; ++i) {
        SceneObject& object = SceneObject::Create("link");
        object.transform().SetPosition({float(i), 0, 0});
        object.Layer = i == 3 ? 5 : 0;
        bodies.push_back(&object.Add<Body>());
        bodies.back()->SetGravity(false);
        if (i == 0) continue;
        Hinge& hinge = object.Add<Hinge>();
        hinge.Connect(bodies[size_t(i - 1)]);
        hinge.SetBreakForce(10);
    }
    // Mask 1 holds layer 0 only, which leaves out body 3 on layer 5. The body asked about is not
    // in the list either.
    EXPECT_THAT(CorePhysicsExtensions::GetConnectedBodies(*bodies[1], 1),
                testing::UnorderedElementsAre(bodies[0], bodies[2]));  // the last joint's layer is not meant
    EXPECT_EQ(CorePhysicsExtensions::MoveTo(*bodies[1], {0, 50, 0}, Quat::About(Vec3::Up(), 90), ~0u).size(), 3u);
    // Body 3 was 2 metres along x from body 1; a turn of 90 about up takes that offset to -2 along
    // z.
    EXPECT_LT(Distance(bodies[3]->transform().Position(), {0, 50, -2}), 1e-4f);
    const Hinge* hinge = bodies[2]->Object().Get<Hinge>();
    // A move makes the joints unbreakable for a while. The second move comes when the force is
    // already infinite, and must still lead back to 10, not to infinity.
    EXPECT_TRUE(std::isinf(hinge->BreakForce()));
    // Once more meanwhile, and switched off.
    CorePhysicsExtensions::MoveTo(*bodies[1], {0, 60, 0}, Quat(), ~0u);
    bodies[1]->SetEnabled(false);
    Game::RunFor(0.1f);
    ASSERT_TRUE(bodies[2]->Object().Get<Hinge>());
    EXPECT_EQ(hinge->BreakForce(), 10);
}

TEST_F(GridTest, FindsWhatIsNear) {
    assets.Write("templates/Grid.json", R"({"name": "Grid", "components": [
        {"CollisionGrid": {"_minimumArea": [-50, -50, 100, 100], "_cellSize": 10}}]})");
    CollisionGrid& grid = *Clone(Resources::Load<CollisionGrid>("Grid"));
    std::vector<Transform*> things;
    for (int i = 0; i < 12; ++i) {
        things.push_back(&SceneObject::Create("thing").transform());
        things.back()->SetPosition({float(i * 3), 7, 0});
        grid.Track(*things.back());
    }
    // Things stand at x = 0, 3, 6 and so on. The one at exactly 6 is out, and their height of 7
    // does not count, or nothing would be in range.
    EXPECT_THAT(grid.GetItemsInRange({0, 0, 0}, 6), testing::UnorderedElementsAre(things[0], things[1]));
    EXPECT_THAT(grid.GetItemsInRange({500, 0, 0}, 6), testing::IsEmpty());
    // With twelve tracked, the last one's turn comes in the second frame; until then the grid
    // knows it by its old cell.
    things[11]->SetPosition({-40, 0, -40});
    Game::Step();
    EXPECT_THAT(grid.GetItemsInRange({-40, 0, -40}, 1), testing::IsEmpty());  // ten are refreshed in a frame
    Game::Step();
    EXPECT_THAT(grid.GetItemsInRange({-40, 0, -40}, 1), testing::ElementsAre(things[11]));
    Destroy(things[0]->Object());
    Game::Step();
    EXPECT_THAT(grid.GetItemsInRange({0, 0, 0}, 6), testing::ElementsAre(things[1]));

    Messages messages;
    // The area spans 100 metres in cells of 10, so 10 by 10 cells, and 900 lies far beyond them.
    things[2]->SetPosition({900, 0, 0});
    Game::RunFor(0.1f);
    EXPECT_THAT(messages.texts, testing::Contains(testing::HasSubstr("is out of grid range (10, 10)")));
    grid.Untrack(*things[2]);  // stands in no cell
    messages.texts.clear();
    grid.Untrack(*things[2]);
    EXPECT_THAT(messages.texts, testing::ElementsAre("Couldn't find Trackable for thing (Transform)"));
}

}  // namespace
