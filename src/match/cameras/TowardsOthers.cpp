#include "match/cameras/TowardsOthers.h"

#include <cmath>

#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

Vec3 TowardsOthers(const ActorLogicProject& ship, float range, float south) {
    Vec3 sum;
    float weights = 1;  // the ship's own
    for (const ActorBoatInRange& near :
         ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), range, true, {ship._pIdActor()})) {
        const ActorLogicBoat* const other = near._actorLogicBoat.Get();
        if (!other || !other->_pIsInUse() || other->_pIsDead() || other->_pIsInVisibleToRemotes()) continue;
        const Vec3 way = other->_pPosition() - ship._pPosition();
        const float length = std::max(way.Length(), 0.1f);
        const float weight = std::pow(Clamp01(1 - length / range), std::pow(south, way.z / length));
        sum += way * weight;
        weights += weight;
    }
    return sum / weights;
}
