/*
 * Fights the same battle without a window and with a hidden one, and expects the same story to the
 * last digit, so drawing must not touch what decides the fight.
 */
#include "gallery/Battle.h"

#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Window.h"

namespace {

std::string Fight(float seconds) {
    const auto bundle = AssetBundle::Open(Resources::ReadBytes("tests/gallery/Gallery.json").value_or(""));
    // Before the start, as the ships draw their first headings when created.
    Random::Seed(5);
    Game::Start("Battle");
    Game::RunFor(seconds);
    const std::string story = SceneObject::Find<Battle>()->Story();
    Game::Stop();
    return story;
}

TEST(BattleTest, GoesTheSameWayWithAndWithoutAPicture) {
    const std::string unseen = Fight(15);
    // Guards against two empty stories passing as equal.
    EXPECT_GT(std::ranges::count(unseen, '\n'), 3);
    ASSERT_TRUE(Window::OpenHidden({64, 36}));
    EXPECT_EQ(Fight(15), unseen);
}

}  // namespace
