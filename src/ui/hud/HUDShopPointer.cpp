/*
 * Looks the shop up at every request instead of storing it; without island data it yields the
 * origin.
 */
#include "ui/hud/HUDShopPointer.h"

#include "islands/IslandData.h"

DESCRIBE(HUDShopPointer, HUDPointer)

Vec3 HUDShopPointer::_pWorldPositionToPointAt() const {
    const Ref<IslandData> islands = IslandData::_pInstance();
    return islands ? islands->_pPosClosestIslandShopToPlayer() : Vec3();
}
