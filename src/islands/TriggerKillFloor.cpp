/*
 * Handles what enters two kinds of trigger volume: the one destroys balls and tells a hopper that
 * he is lost, the other sends him back to the boat. Each volume puts its object on its own layer
 * at creation. Both go through OwnHopper, so a hopper that isn't the local actor passes without
 * effect.
 */
#include "islands/TriggerKillFloor.h"

#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/traps/ObstacleBall.h"
#include "progression/GlobalDefines.h"
#include "runtime/physics/Collider.h"

DESCRIBE(TriggerKillFloor, Component)
DESCRIBE(TriggerReturn, Component, _requiresChestInPossesion)

// None: it isn't a pirate, or another machine cares for him.
static ActorLogicIslandHopper* OwnHopper(const Collider& other) {
    ActorLogicIslandHopper* const hopper = other.Object().Get<ActorLogicIslandHopper>();
    return hopper && hopper->_pIsLocalActor() ? hopper : nullptr;
}

void TriggerKillFloor::OnCreation() { Object().Layer = GlobalDefines::LAYER_KILLFLOOR; }
void TriggerKillFloor::OnTriggerEntered(Collider& other) {
    // A ball needs no check for a local actor, and returns before the hopper is looked up.
    if (other.Object().Get<ObstacleBall>()) return Destroy(other.Object());
    if (ActorLogicIslandHopper* const hopper = OwnHopper(other)) hopper->OnLost();
}

void TriggerReturn::OnCreation() { Object().Layer = GlobalDefines::LAYER_IR_TRIGGER; }
void TriggerReturn::OnTriggerEntered(Collider& other) {
    ActorLogicIslandHopper* const hopper = OwnHopper(other);
    if (hopper && (hopper->_pHasChest() || !_requiresChestInPossesion))
        ControllerIslandHop::ReturnLocalHopperToBoat(false, hopper);
}
