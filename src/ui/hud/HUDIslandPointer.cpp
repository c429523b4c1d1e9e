/*
 * Points at the closest treasure dock that the island data knows, or at the origin while there is
 * no such data.
 */
#include "ui/hud/HUDIslandPointer.h"

#include "islands/IslandData.h"

DESCRIBE(HUDIslandPointer, HUDPointer)

Vec3 HUDIslandPointer::_pWorldPositionToPointAt() const {
    const Ref<IslandData> islands = IslandData::_pInstance();
    return islands ? islands->_pPosOfClosestTreasureDockToPlayer() : Vec3();
}
