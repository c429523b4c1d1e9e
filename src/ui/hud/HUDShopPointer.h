// Shows the way to the shop that is nearest to the player's ship.
#pragma once

#include "ui/hud/HUDPointer.h"

class HUDShopPointer : public HUDPointer {
    DESCRIBED(HUDShopPointer)
public:
    using HUDPointer::_pWorldPositionToPointAt;
    Vec3 _pWorldPositionToPointAt() const override;
};
