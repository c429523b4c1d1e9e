// Not built yet: all islands and shops of the arena.
#pragma once

#include <vector>

#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"

class IslandData : public Referable {
public:
    static Ref<IslandData> _pInstance() { return nullptr; }

    const std::vector<Ref<ControllerIslandHop>>& _pChestIslands() const { return _islandsChest; }
    const std::vector<Ref<ControllerIslandShop>>& _pShops() const { return _islandsShop; }

private:
    std::vector<Ref<ControllerIslandHop>> _islandsChest;
    std::vector<Ref<ControllerIslandShop>> _islandsShop;
};
