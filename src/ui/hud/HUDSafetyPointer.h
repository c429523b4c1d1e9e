// Shows whoever is in the storm the shortest way out of it.
#pragma once

#include "ui/hud/HUDPointer.h"

class ActorLogicBoat;

class HUDSafetyPointer : public HUDPointer {
    DESCRIBED(HUDSafetyPointer)
public:
    static bool IsNeededBy(const ActorLogicBoat& ship);

    void EachFrame() override;
};
