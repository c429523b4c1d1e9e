// What there is to fetch, and where it is sold, drawn into the world: how far docks and shops are from the player's ship,
// what lies where, and the chests that fly to a shop.
#pragma once

#include "debug/draw/DrawnView.h"

class ControllerIslandShop;
class ControllerPickupsInArea;

class Treasures : public DrawnView<Treasures> {
    DESCRIBED(Treasures)
public:
    void EachFrame() override;

private:
    static void DrawWays();
    static void DrawSales(const ControllerIslandShop& shop);
    static void DrawPickups(const ControllerPickupsInArea& area);
};
