/*
 * Looks up the brain and its ship; both stay null for another kind of brain.
 */
#include "ships/captains/BehaveBoat.h"

#include "ships/ActorLogicBoat.h"

void BehaveBoat::InitialiseData() {
    BehaveProject::InitialiseData();
    _brainBoatOwner = dynamic_cast<BrainBoat*>(_pBrain());
    _actorBoatOwner = _brainBoatOwner ? _brainBoatOwner->_pActorBoatOwner() : nullptr;
}
