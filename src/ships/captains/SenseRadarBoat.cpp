/*
 * Lists the ships and turrets within range of the owner's position, each kind from its own search;
 * without an owner it adds nothing.
 */
#include "ships/captains/SenseRadarBoat.h"

#include "actors/ActorLogicProject.h"
#include "ships/ActorDataBoat.h"
#include "ships/shots/ActorDataTurret.h"

SenseRadarBoat::SenseRadarBoat(ActorLogicProject& owner, KnowledgeSystemBase& knowledgeSystem, float range,
                               float period)
    : SenseBase(owner, knowledgeSystem, range, period) {}

void SenseRadarBoat::UpdateSense() {
    if (!_actorLogicOwner) return;
    const Vec3 position = _actorLogicOwner->_pPosition();
    for (const auto& ship :
         ActorDataBoat::GetAllBoatsWithinRange(position, _pRange(), true, {_actorLogicOwner->_pIdActor()}))
        _sensedActors.push_back(ship);
    for (const auto& turret : ActorDataTurret::GetAllTurretsWithinRange(position, _pRange(), true))
        _sensedActors.push_back(turret);
    // Sorted only at the end, since turrets are appended after the ships and one may be nearer.
    SortNearestFirst(_sensedActors);
}
