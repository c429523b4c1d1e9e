// What there is to fetch, and where it is sold, drawn into the world: how far docks and shops are from the player's ship,
// what lies where, and the chests that fly to a shop.
#pragma once

#include "engine/core/ControllerBase.h"

class ControllerIslandShop;
class ControllerPickupsInArea;

// It is there only while it is switched on.
class Treasures : public ControllerBase<Treasures> {
    DESCRIBED(Treasures)
public:
    static bool _pIsOn() { return _pExists() && !_pInstance()->Object().IsDoomed(); }
    static void Switch();

    void EachFrame() override;

private:
    static void DrawWays();
    static void DrawSales(const ControllerIslandShop& shop);
    static void DrawPickups(const ControllerPickupsInArea& area);
};
