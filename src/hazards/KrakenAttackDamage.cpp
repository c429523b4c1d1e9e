#include "hazards/KrakenAttackDamage.h"

#include <array>
#include <set>

#include "hazards/HazardTools.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(KrakenAttackDamage, Component, _collisionRadius, _collisionPoints, _damageAmount, _brDamageScale,
         CheckForCollisions)

void KrakenAttackDamage::CheckForCollisions() {
    if (_collisionPoints.empty()) return;
    Hazards::PlaySoundIfInView("GAME_SPLASH_LARGE", transform().Position());
    const float damage = Hazards::DamageInThisMode(_damageAmount, _brDamageScale);
    std::array<Ref<Collider>, 16> touched;
    std::set<int> struck;
    for (const Ref<Transform>& point : _collisionPoints) {
        if (!point) continue;
        const int count = Physics::Overlap(point->Position(), _collisionRadius,
                                           uint32_t(GlobalDefines::LAYERMASK_SHIP_COLLISION), Triggers::Count, touched);
        for (int i = 0; i < count; ++i) {
            ActorLogicBoat* const ship =
                touched[size_t(i)] ? touched[size_t(i)]->Object().Get<ActorLogicBoat>() : nullptr;
            if (!ship || !ship->_pIsInUse() || ship->_pIsDead() || !struck.insert(ship->_pIdActor()).second) continue;
            Hazards::Strike(*ship, damage, point->Position());
        }
    }
}
