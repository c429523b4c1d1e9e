/*
 * Opens a real window through SDL, first to read back a drawn picture and then to feed it SDL
 * events and see what Input makes of them. The second test goes on with the window of the first if
 * that is still open, and opens a hidden one when run alone.
 */
#include "runtime/picture/Window.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"

namespace {

// Its first pictures also try out the shaders, which no hidden window does.
TEST(WindowTest, AWindowShowsPictures) {
    // SDL reads this when its video part starts, so it must be set before the window opens.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    ASSERT_TRUE(Window::Open("", {64, 36}));
    Game::Start("Empty");
    SceneObject::Create("Camera").Add<Camera>().SetBackground({0, 1, 0});
    for (int i = 0; i < 120; ++i) Game::Step();
    EXPECT_EQ(Window::ReadPicture()->Pixel(32, 18), (Colour{0, 1, 0}));
    Game::Stop();
}

TEST(WindowTest, KeysWorkOnKeyboardsOfOtherScriptsAndAHeldButtonEndsWithTheFocus) {
    ASSERT_TRUE(Window::IsOpen() || Window::OpenHidden({64, 36}));
    Game::Start("Empty");
    SDL_Event key{.type = SDL_KEYDOWN}, button{.type = SDL_MOUSEBUTTONDOWN}, focus{.type = SDL_WINDOWEVENT};
    // Each event pairs a key's place with the letter its layout types there. Input must go by the
    // place: the French q lies where A is expected and has to count as A.
    key.key.keysym = {SDL_SCANCODE_W, 0x446, 0, 0};  // Russian
    SDL_PushEvent(&key);
    key.key.keysym = {SDL_SCANCODE_A, SDLK_q, 0, 0};  // French
    SDL_PushEvent(&key);
    button.button.button = SDL_BUTTON_LEFT;
    focus.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&button);
    Game::Step();
    EXPECT_TRUE(Input::KeyHeld(Key::W) && Input::KeyHeld(Key::A));
    EXPECT_EQ(Input::TouchCount(), 1);
    // No button release is ever pushed, so the touch must end because the focus is lost. The short
    // run lets its last phase pass.
    SDL_PushEvent(&focus);
    Game::RunFor(0.1f);
    EXPECT_EQ(Input::TouchCount(), 0);
    Game::Stop();
}

}  // namespace
