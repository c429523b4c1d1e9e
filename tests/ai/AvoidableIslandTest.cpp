// The rings that are laid round islands.
#include "ai/AvoidableIsland.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/SceneWriter.h"

namespace {

// A round hill, with a mole that reaches 9 metres to the right.
struct AvoidableIslandTest : testing::Test {
    // The settings are pasted into the component's JSON. The scene has to be written before
    // Game::Start(), and one step passes before the island is asked anything.
    AvoidableIsland& Raise(const std::string& settings) {
        assets.WriteScene("Sea", R"({"objects": [{"components": [{"SphereCollider": {"_radius": 4}},
            {"AvoidableIsland": {)" + settings +
                                     R"(}}], "children": [{"name": "Mole", "position": [6, 0, 0],
            "components": [{"BoxCollider": {"_size": [6, 2, 2]}}]}]}]})");
        Game::Start();
        Game::Step(0.02f);
        return *SceneObject::Find<AvoidableIsland>();
    }
    // The game stops here, before the member assets is destroyed.
    ~AvoidableIslandTest() override { Game::Stop(); }

    TestAssets assets;
};

TEST_F(AvoidableIslandTest, TheRingLiesOffTheCoastClockwiseAndMovesWithTheIsland) {
    AvoidableIsland& island = Raise(R"("_baseRadius": 12, "_avoidanceDist": 3)");
    ASSERT_EQ(island._pWps().size(), 8);
    const auto expectAt = [&](int index, Vec3 place) {
        EXPECT_LT(Distance(island.GetWpByIndex(index)->_pPosWp(), place), 0.1f) << index;
    };
    // Each point lies 3 m off the coast in its direction: the hill ends at 4, so 7; the mole ends
    // at 6 + 6 / 2 = 9, so 12. Eight points are 45 degrees apart, which puts index 2 at the right.
    expectAt(0, {0, 0, 7});
    expectAt(2, {12, 0, 0});
    expectAt(4, {0, 0, -7});
    EXPECT_EQ(island.GetWpIndexClosestToPos({30, 0, 1}), 2);
    // The flag chooses the direction of the step: true goes from 7 on to 0, false from 0 back to
    // 7.
    EXPECT_EQ(island.WrapIndex(7, true), 0);
    EXPECT_EQ(island.WrapIndex(0, false), 7);
    // At the point ahead the tangent runs towards -x, against the order of the indices.
    EXPECT_LT(island.GetWpByIndex(0)->_pTangentToIsland().x, -0.99f);
    // The scene gives the mole a collider and no such component, so it must have been added for
    // it.
    const AvoidableBase* const mole = SceneObject::FindByName("Mole")->Get<AvoidableBase>();
    ASSERT_NE(mole, nullptr);

    island.transform().SetPosition({100, 0, 0});
    // A yaw of 90 turns ahead into right, so the first point goes from (0, 0, 7) to (7, 0, 0) from
    // the centre.
    island.transform().SetYaw(90);
    expectAt(0, {107, 0, 0});
    // The new distance counts without another step: 100 + 4 + 5 = 109.
    island._pDistAvoidance(5);
    expectAt(0, {109, 0, 0});

    const std::string file = SceneWriter().Write({&island.Object()});
    EXPECT_NE(file.find("_posLocal"), std::string::npos) << "a tool stores it with the scene";
}

TEST_F(AvoidableIslandTest, AnIslandBeyondItsCircleGetsNoRing) {
    Messages messages;
    // Messages is made first, so that it also hears what is told while the scene starts.
    AvoidableIsland& island = Raise(R"("_baseRadius": 3)");  // within the hill
    EXPECT_FALSE(island._pHasWps());
    EXPECT_EQ(island.GetWpIndexClosestToPos({}), -1);
    EXPECT_EQ(messages.problems.size(), 2);
}

}  // namespace
