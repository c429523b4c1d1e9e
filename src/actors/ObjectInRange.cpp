/*
 * Orders search results by distance and fills the records from an actor, taking its scene object
 * and id.
 */
#include "actors/ObjectInRange.h"

#include "actors/ActorLogicProject.h"

int ObjectInRange::CompareTo(const ObjectInRange& other) const {
    // One object found at 3 and again at 8 metres compares as equal.
    if (*this == other || _dist == other._dist) return 0;
    return _dist < other._dist ? -1 : 1;
}

// Without an actor the record has no object and the id -1.
ActorInRange::ActorInRange(ActorLogicBase* actor, float dist, Vec3 dirFromPosToThis)
    : ObjectInRange(actor ? &actor->Object() : nullptr, dist, dirFromPosToThis),
      _idActor(actor ? actor->_pIdActor() : -1),
      _actorLogicBase(actor) {}

ActorProjectInRange::ActorProjectInRange(ActorLogicProject* actor, float dist, Vec3 dirFromPosToThis,
                                         eBoatSides sideOfBoat)
    : ActorInRange(actor, dist, dirFromPosToThis), _sideOfBoat(sideOfBoat), _actorLogicProject(actor) {}
