/*
 * Links the behaviours ashore to the pirate through their brain, and through him to his island and
 * ship. The links are made when a behaviour starts. Each update renews the island, and once the
 * ship is gone or dead it recalls him and ends the behaviour.
 */
#include "islands/hopper/BehaveHopper.h"

#include "ai/navigation/WpMaps.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "ships/ActorVisualBoat.h"

void BehaveHopper::InitialiseData() {
    BehaveProject::InitialiseData();
    // Each link hangs on the one before, so with a brain of another kind all three stay empty.
    _brainHopperOwner = dynamic_cast<BrainHopper*>(_pBrain());
    _actorHopperOwner = _brainHopperOwner ? _brainHopperOwner->_pActorLogicHopper() : nullptr;
    _islandController = _actorHopperOwner ? _actorHopperOwner->_pControllerIsland() : nullptr;
}

void BehaveHopper::OnUpdate() {
    _islandController = _actorHopperOwner->_pControllerIsland();
    const ActorVisualBoat* const ship = _actorHopperOwner->_pActorBoatOwner();
    if (ship && ship->_pIsAlive()) return;
    Recall(false);
    Finish();
}

void BehaveHopper::Recall(bool alive) {
    if (ActorVisualBoat* const ship = _actorHopperOwner->_pActorBoatOwner()) ship->RecallIslandHopper(alive);
}

bool BehaveHopper::_pHasChest() const { return _actorHopperOwner->_pHasChest(); }
ActorLogicIslandHopper* BehaveHopper::_pHopperTarget() const {
    return dynamic_cast<ActorLogicIslandHopper*>(_pActorTarget());
}
WpMap* BehaveHopper::_pMap() const {
    const auto maps = _islandController ? _islandController->_pWpMaps() : nullptr;
    return maps ? maps->GetMapForActorType(_brainHopperOwner->_pWpMapNameId()) : nullptr;
}
