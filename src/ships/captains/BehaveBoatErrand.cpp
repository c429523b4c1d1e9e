/*
 * Narrows the owner to a ship and reads the flag on which the errands that derive from this
 * finish.
 */
#include "ships/captains/BehaveBoatErrand.h"

#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

void BehaveBoatErrand::InitialiseData() {
    BehaveBoatMove::InitialiseData();
    _actorBoatOwner = _actorProjectOwner.As<ActorLogicBoat>();
}

bool BehaveBoatErrand::_pIsPirateAshore() const {
    return _actorBoatOwner->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE);
}
