/*
 * Gathers ships and turrets within range of the owner's look origin into one list, which SenseBase
 * asks for at its intervals.
 */
#include "ai/SenseRadarTurret.h"

#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/ActorDataTurret.h"
#include "ships/shots/ActorLogicTurret.h"

SenseRadarTurret::SenseRadarTurret(ActorLogicTurret& owner, KnowledgeSystemBase& knowledgeSystem, float range)
    : SenseBase(owner, knowledgeSystem, range, TIME_BETWEEN_UPDATE) {}

void SenseRadarTurret::UpdateSense() {
    _sensedActors.clear();
    if (!_actorLogicOwner) return;
    const Vec3 position = _actorLogicOwner->_pLookOriginPos();
    for (const auto& ship : ActorDataBoat::GetAllBoatsWithinRange(position, _pRange(), false))
        _sensedActors.push_back(ship);
    for (const auto& turret : ActorDataTurret::GetAllTurretsWithinRange(position, _pRange(), false))
        _sensedActors.push_back(turret);
    // Both groups were added one after the other; _pClosestSensedActor takes the front, so they
    // have to be sorted together.
    SortNearestFirst(_sensedActors);
}
