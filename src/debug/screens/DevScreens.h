// Screens for those who make the game, from the templates in "Debug/Screens".
#pragma once

#include <string>

namespace DevScreens {
void Show(const std::string& name);  // on the main flow; all of them are made first
}
