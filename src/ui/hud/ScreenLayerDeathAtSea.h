// Not built yet: the player's ship has sunk, far from land.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerDeathAtSea : public ScreenBaseProject<ScreenLayerDeathAtSea> {
    DESCRIBED(ScreenLayerDeathAtSea)
protected:
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }
};
