/*
 * Sets off the big blunderbuss: SetUpAndGo takes the root object that Root() hands out, and the
 * handlers add the sounds.
 */
#include "ships/shots/CannonSpawnerBlunderbess.h"

#include "progression/eAbility.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(CannonSpawnerBlunderbess, AbilitySpawner, OnAnimTrigBlunderFuse, OnAnimTrigBlunderDamage)

void CannonSpawnerBlunderbess::SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget,
                                          const Ref<SceneObject>& goRoot) {
    _goRoot = goRoot;
    // Without a root Begin gets no owner either. No trigger is passed, since the clip is its own.
    Begin(goRoot ? boatOwner : nullptr, boatTarget, eAbility::BLUNDERBUSS, nullptr);
}

void CannonSpawnerBlunderbess::OnAnimTrigStart() {
    if (Goes()) PlaySound("GAME_ABILITY_CANNON_SPAWNER");
}
void CannonSpawnerBlunderbess::OnAnimTrigBlunderFuse() {
    if (Goes()) PlaySound("GAME_ABILITY_BLUNDERBUSS");
}
