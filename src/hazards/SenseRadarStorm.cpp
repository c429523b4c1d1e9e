/*
 * Collects the ships that a range search around the storm's look origin finds, and sorts them
 * nearest first.
 */
#include "hazards/SenseRadarStorm.h"

#include "actors/ActorLogicBase.h"
#include "ships/ActorDataBoat.h"

void SenseRadarStorm::UpdateSense() {
    if (!_actorLogicOwner) return;
    for (const auto& ship :
         ActorDataBoat::GetAllBoatsWithinRange(_actorLogicOwner->_pLookOriginPos(), _pRange(), false))
        _sensedActors.push_back(ship);
    SortNearestFirst(_sensedActors);
}
