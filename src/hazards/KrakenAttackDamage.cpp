/*
 * At the moment of the strike, looks for ships around each collision point and strikes the living
 * ones it finds.
 */
#include "hazards/KrakenAttackDamage.h"

#include <set>

#include "hazards/HazardTools.h"
#include "runtime/core/SceneObject.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(KrakenAttackDamage, Component, _collisionRadius, _collisionPoints, _damageAmount, _brDamageScale,
         CheckForCollisions)

void KrakenAttackDamage::CheckForCollisions() {
    if (_collisionPoints.empty()) return;
    Hazards::PlaySoundIfInView("GAME_SPLASH_LARGE", transform().Position());
    const float damage = Hazards::DamageInThisMode(_damageAmount, _brDamageScale);
    // Ids of ships already hit. One that touches three points takes 25 once, not 75, and the blow
    // falls at the first point that found it.
    std::set<int> struck;
    for (const Ref<Transform>& point : _collisionPoints) {
        if (!point) continue;
        for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::GetBoatsTouching(point->Position(), _collisionRadius))
            if (!ship->_pIsDead() && struck.insert(ship->_pIdActor()).second)
                Hazards::Strike(*ship, damage, point->Position());
    }
}
