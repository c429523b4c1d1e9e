// Not built yet: the player's ship has sunk, far from land.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerDeathAtSea : public ScreenBaseProject<ScreenLayerDeathAtSea> {
    DESCRIBED(ScreenLayerDeathAtSea)
public:
    void _pOnContinue(Callback<void()> /*onContinue*/) {}

protected:
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }
};
