// Lets the game go on until there is something to see.
#pragma once

#include "runtime/core/Game.h"
#include "runtime/picture/Screen.h"

// With small pictures: on a machine without a graphics card it is they that take the time.
inline void GoOn(float seconds) {
    const auto [width, height] = Screen::Resolution();
    Screen::SetResolution(width / 10, height / 10);
    Game::RunFor(seconds);
    Screen::SetResolution(width, height);
    Game::Step();
    Game::Step();
}
