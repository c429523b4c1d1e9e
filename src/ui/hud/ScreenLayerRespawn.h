// Not built yet: the player's ship has sunk, in battle.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerRespawn : public ScreenBaseProject<ScreenLayerRespawn> {
    DESCRIBED(ScreenLayerRespawn)
};
