/*
 * Lets pirates take chests and coins by touching them. A coin is collected at once, while a chest
 * is first asked for in the name of the pirate's ship, and TakenBy then hands it over.
 */
#include "islands/PickupHopper.h"

#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "progression/ControllerInventory.h"
#include "progression/Moments.h"
#include "runtime/physics/Collider.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(PickupHopper, PickupBase)
DESCRIBE(PickupHopperChest, PickupHopper)
DESCRIBE(PickupHopperCoin, PickupHopper)

void PickupHopper::OnTriggerEntered(Collider& other) {
    ActorLogicIslandHopper* const hopper = other.Object().Get<ActorLogicIslandHopper>();
    if (hopper && _pCanBeTaken()) PickUp(*hopper);
}

void PickupHopperChest::PickUp(ActorLogicIslandHopper& hopper) {
    // Only the local pirate asks, and only with his hands free, as he carries one chest at a time.
    if (hopper._pIsLocalActor() && !hopper._pHasChest()) AskFor(*hopper._pActorBoatOwner()->_pActorLogicBoat());
}

void PickupHopperChest::TakenBy(ActorLogicBoat& ship) {
    ActorLogicIslandHopper* const hopper = ship._pActorVisBoat()->_pActorHopper();
    // The pirate is looked for first, so a ship without one collects nothing.
    if (!hopper || !CollectFor(ship)) return;
    if (ship._pIsPlayer() && !ship._pAssignedToBotUser()) Moments::_OnIslandChestTaken();
    // He may have gone aboard since he touched it.
    if (!hopper->Object().IsActive()) return ship.BankChest(*this);
    hopper->_pPickupChest(this);
    if (hopper->_pIsLocalActor())
        hopper->_pActorDataIslandHopper()->SetFlagIslandHopper(eIslandHopperFlags::HAS_CHEST, true);
}

void PickupHopperCoin::PickUp(ActorLogicIslandHopper& hopper) {
    if (!Collect()) return;
    PlayCollected(hopper._pIsPlayer());
    // Another's coin is gone from the island all the same, but pays nothing into this inventory.
    if (!hopper._pIsPlayer()) return;
    ControllerInventory& inventory = *ControllerInventory::_pInstance();
    inventory._pCurrencySoft(inventory._pCurrencySoft() + int(_magnitude));
}
