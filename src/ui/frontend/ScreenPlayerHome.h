// Not built yet: the home port.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenPlayerHome : public ScreenBaseProject<ScreenPlayerHome> {
    DESCRIBED(ScreenPlayerHome)
public:
    void RemoveBGMusicMultiplier() {}
};
