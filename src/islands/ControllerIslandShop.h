// Not built yet: a ring in the water in which ships sell their chests.
#pragma once

#include "runtime/core/Component.h"

class ActorVisualBoat;

class ControllerIslandShop : public Component {
    DESCRIBED(ControllerIslandShop)
public:
    // Shows so many chests flying from the ship to the shop.
    void SetUpSalesProcedureWithBoat(ActorVisualBoat& /*ship*/, int /*numChests*/) {}
};
