/*
 * Keeps the course set by GoTo until the ship's dock trigger belongs to the chosen island and
 * hopping is allowed, then sends out the hopper and finishes.
 */
#include "ships/captains/BehaveBoatMoveToChestIsland.h"

#include "islands/ControllerIslandHop.h"
#include "islands/TriggerDockForHop.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

void BehaveBoatMoveToChestIsland::InitialiseData() {
    BehaveBoatErrand::InitialiseData();
    // GoTo has to come after this, or the next update finds no island and finishes at once.
    _islandtarget = nullptr;
}

void BehaveBoatMoveToChestIsland::GoTo(Vec3 dock, const Ref<ControllerIslandHop>& island) {
    _islandtarget = island;
    _pPosDestination(dock);
}

void BehaveBoatMoveToChestIsland::OnUpdate() {
    if (_pIsPirateAshore() || _pIsAtDestination() || !_islandtarget || !_islandtarget->_pHasTreasureChest())
        return Finish();
    const TriggerDockForHop* const dock = _actorBoatOwner->_pHoppableIslandTrig();
    if (!_actorBoatOwner->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP) || !dock ||
        dock->_pHoppableIsland() != _islandtarget)
        return;
    _actorBoatOwner->_pActorVisBoat()->SendOutIslandHopper();
    Finish();
}
