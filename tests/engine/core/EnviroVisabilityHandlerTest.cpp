/*
 * Checks that groups of scene objects are shown or hidden by one component, depending on who runs
 * the game. Developers start with the groups as their _onRunShow says and can switch them
 * afterwards; players see everything, and the component is gone after the first step. The
 * developer flag has to be set before the scene starts.
 */
#include "engine/core/EnviroVisabilityHandler.h"

#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Game.h"

namespace {

struct EnviroVisabilityHandlerTest : testing::Test {
    EnviroVisabilityHandlerTest() {
        assets.WriteScene("Sea", R"({"objects": [{"id": "sea", "name": "Sea"}, {"id": "rock", "name": "Rock"},
            {"name": "Groups", "components": [{"EnviroVisabilityHandler": {
                "_water": {"_objects": ["#sea"], "_onRunShow": false}, "_terrain": {"_objects": ["#rock"]}}}]}]})");
    }
    // Runs before the member assets is destroyed, so the game stops while they still exist.
    ~EnviroVisabilityHandlerTest() override { Game::Stop(); }
    // The search by name passes over inactive objects, so null stands for hidden.
    static bool IsShown(const char* name) { return SceneObject::FindByName(name) != nullptr; }

    TestAssets assets;
};

TEST_F(EnviroVisabilityHandlerTest, HidesWhatDevelopersDoNotWantToSee) {
    EnviroVisabilityHandler::IsForDevelopers = true;
    Game::Start("Sea");
    EXPECT_TRUE(!IsShown("Sea") && IsShown("Rock"));
    auto& groups = *SceneObject::Find<EnviroVisabilityHandler>();
    groups.ShowWater(true);
    groups.ShowTerrain(false);
    EXPECT_TRUE(IsShown("Sea") && !IsShown("Rock"));
}

TEST_F(EnviroVisabilityHandlerTest, ShowsPlayersAll) {
    Game::Start("Sea");
    Game::Step();
    EXPECT_TRUE(IsShown("Sea") && IsShown("Rock"));
    EXPECT_EQ(SceneObject::Find<EnviroVisabilityHandler>(), nullptr);
}

}  // namespace
