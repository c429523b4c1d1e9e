// Not built yet: switches for those who make the game.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenDevSettings : public ScreenBaseProject<ScreenDevSettings> {
    DESCRIBED(ScreenDevSettings)
};
