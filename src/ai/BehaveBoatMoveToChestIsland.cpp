/*
 * Sails a ship to a dock and sends out its hopper once the ship can hop onto the very island it
 * was given. It finishes without sending one if a hopper is already out, the ship has reached its
 * destination or the island has no chest.
 */
#include "ai/BehaveBoatMoveToChestIsland.h"

#include "islands/ControllerIslandHop.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

void BehaveBoatMoveToChestIsland::InitialiseData() {
    BehaveBoatMove::InitialiseData();
    // GoTo has to come after this has run, or the island is lost and the next update finishes.
    _islandtarget = nullptr;
}

void BehaveBoatMoveToChestIsland::GoTo(Vec3 dock, const Ref<ControllerIslandHop>& island) {
    _islandtarget = island;
    _pPosDestination(dock);
}

void BehaveBoatMoveToChestIsland::OnUpdate() {
    const ActorDataBoat& data = *_actorBoatOwner->_pActorDataBoat();
    if (data.CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE) || _pIsAtDestination() || !_islandtarget ||
        !_islandtarget->_pHasTreasureChest())
        return Finish();
    const TriggerDockForHop* const dock = _actorBoatOwner->_pHoppableIslandTrig();
    // The dock of another island on the way doesn't count, so the ship sails on.
    if (!data.CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP) || !dock || dock->_pHoppableIsland() != _islandtarget) return;
    _actorBoatOwner->_pActorVisBoat()->SendOutIslandHopper();
    Finish();
}
