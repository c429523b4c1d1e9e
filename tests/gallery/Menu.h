// The developers' menu over the running game.
#pragma once

#include <string>
#include <vector>

namespace Menu {
// Presses the buttons of those names one after the other and keeps a picture of where that leads. A number lets the game
// go on for so many seconds.
bool Show(const std::string& file, const std::vector<std::string>& buttons);
}  // namespace Menu
