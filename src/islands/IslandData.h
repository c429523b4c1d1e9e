// Not built yet: all islands and shops of the arena.
#pragma once

#include <vector>

#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"

class IslandData : public Referable {
public:
    static Ref<IslandData> _pInstance() { return nullptr; }

    const std::vector<Ref<ControllerIslandHop>>& _pChestIslands() const { return _islandsChest; }
    const std::vector<Ref<ControllerIslandHop>>& _pTreasureIslands() const { return _islandsTreasure; }
    const std::vector<Ref<ControllerIslandShop>>& _pShops() const { return _islandsShop; }
    // The nearest to the player's ship; zero when there is none.
    Vec3 _pPosOfClosestTreasureDockToPlayer() const { return {}; }
    Vec3 _pPosClosestIslandShopToPlayer() const { return {}; }

private:
    std::vector<Ref<ControllerIslandHop>> _islandsChest, _islandsTreasure;
    std::vector<Ref<ControllerIslandShop>> _islandsShop;
};
