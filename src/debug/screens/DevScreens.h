// Screens for those who make the game, from the templates in "Debug/Screens".
#pragma once

#include <string>

#include "presentation/screens/ScreenBase.h"

namespace DevScreens {
Ref<ScreenBase> Find(const std::string& name);  // all of them are made first
void Show(const std::string& name);             // on the main flow
}  // namespace DevScreens
