// Small components that designers place.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "engine/core/FollowObj.h"
#include "engine/core/FunctionOfX.h"
#include "engine/core/SmoothedTransform.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

using Type = SmoothedTransform::ESmoothingType;

TEST(SmoothedTransformTest, AnglesTurnTheShortWay) {
    EXPECT_FLOAT_EQ(SmoothedTransform::SmoothAngular(350, 10, Type::NO_SMOOTH, 0, 1), 10);
    EXPECT_NEAR(SmoothedTransform::SmoothAngular(350, 10, Type::EXP, 0.5f, 1), 0, 1e-4f);
    // LAMBDA with a parameter of 0 goes straight to the target, while IGNORE keeps the current
    // value.
    EXPECT_EQ(SmoothedTransform::SmoothLinear(3, 9, Type::LAMBDA, 0, 0.1f), 9);
    EXPECT_EQ(SmoothedTransform::SmoothLinear(3, 9, Type::IGNORE, 0, 0.1f), 3);
}

TEST(BehavioursTest, FollowersKeepTheirDistance) {
    TestAssets assets;
    assets.WriteScene("Sea", R"({"objects": [
        {"id": "ship", "name": "Ship", "position": [5, 0, 0]},
        {"name": "Gull", "position": [5, 3, 0], "components": [{"FollowObj": {"_target": "#ship"}}]},
        {"name": "Shark", "components": [{"SmoothedTransform": {"_targetTransform": "#ship",
            "_smoothingSpecPosX": {"_type": "NO_SMOOTH"}, "_smoothingSpecPosZ": {"_type": "EXP", "_param": 0.5}}}]}]})");
    Game::Start();
    Game::Step();
    // The ship moves only after a first step, so the distance the gull keeps is the placed one,
    // (0, 3, 0). The shark has no spec for y and stays at 0 there; its z goes half of the way from
    // 0 to 4.
    SceneObject::FindByName("Ship")->transform().SetPosition({9, 1, 4});
    Game::Step();
    EXPECT_EQ(SceneObject::FindByName("Gull")->transform().Position(), Vec3(9, 4, 4));
    EXPECT_EQ(SceneObject::FindByName("Shark")->transform().Position(), Vec3(9, 0, 2));
}

TEST(FunctionOfXTest, SumsItsTerms) {
    EXPECT_EQ(FunctionOfX({{2, 3}}).Run(2), 16);
    EXPECT_EQ(FunctionOfX({{2, -1}, {1, 0, true, 0.5f}}).Run(4), 4);
    // The text puts the highest power first, whatever the order of the terms. A negative term
    // brings its own sign in place of the plus.
    EXPECT_EQ(FunctionOfX::MakeFunctionDescriptionString({{1, 0}, {2, 1}, {3, 2}}), "3x^2 + 2x + 1");
    EXPECT_EQ(FunctionOfX::MakeFunctionDescriptionString({{3, 2}, {-2, 1}}), "3x^2 -2x");
    EXPECT_EQ(FunctionOfX::MakeFunctionDescriptionString({}), "0");
}

}  // namespace
