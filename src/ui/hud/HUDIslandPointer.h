// Shows the way to the dock of the risen treasure island that is nearest to the player's ship.
#pragma once

#include "ui/hud/HUDPointer.h"

class HUDIslandPointer : public HUDPointer {
    DESCRIBED(HUDIslandPointer)
public:
    using HUDPointer::_pWorldPositionToPointAt;
    Vec3 _pWorldPositionToPointAt() const override;
};
