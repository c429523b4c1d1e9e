#include "runtime/picture/Window.h"

#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

namespace {

// Its first pictures also try out the shaders, which no hidden window does.
TEST(WindowTest, AWindowShowsPictures) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    ASSERT_TRUE(Window::Open("", {64, 36}));
    Game::Start("Empty");
    SceneObject::Create("Camera").Add<Camera>().SetBackground({0, 1, 0});
    for (int i = 0; i < 120; ++i) Game::Step();
    EXPECT_EQ(Window::ReadPicture()->Pixel(32, 18), (Colour{0, 1, 0}));
    Game::Stop();
}

}  // namespace
