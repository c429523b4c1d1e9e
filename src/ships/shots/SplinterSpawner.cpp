/*
 * Fires two abilities from animation triggers: music that flies from the spawner to the target,
 * and a meteor that starts high above the target. Each SetUpAndGo only begins the animation; the
 * shot is made later, in OnAnimTrigSpawn, if Goes() still allows it.
 */
#include "ships/shots/SplinterSpawner.h"

#include "actors/eDamageType.h"
#include "progression/Ability.h"
#include "runtime/core/SceneObject.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/Cannon.h"

DESCRIBE(SplinterSpawner, AbilitySpawner, OnAnimTrigSpawn)
DESCRIBE(SateliteSpawner, AbilitySpawner, OnAnimTrigStartCall, OnAnimTrigSpawn)

// ---- music ----

void SplinterSpawner::SetUpAndGo(float timeToRock, const Ref<ActorVisualBoat>& boatOwner,
                                 const Ref<ActorVisualBoat>& boatTarget) {
    _timeToRock = timeToRock;
    Begin(boatOwner, boatTarget, eAbility::SOUND_WAVES, ANIMTRIG_SPAWN);
}
void SplinterSpawner::OnAnimTrigStart() {
    if (Goes()) PlaySound("GAME_ABILITY_ROCKOUT_FIRE");
}
void SplinterSpawner::OnAnimTrigSpawn() {
    // The amount handed over here is a time in seconds, not damage.
    if (Goes()) Fire(eCannonBallType::DISCO, int(eDamageTypeProject::DISCO), _timeToRock, _pTransSpawn().Position());
}

// ---- meteor ----

void SateliteSpawner::SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget) {
    Begin(boatOwner, boatTarget, eAbility::METEOR_SHOWER, ANIMTRIG_SPAWN);
}
void SateliteSpawner::OnAnimTrigStartCall() {
    if (Goes()) PlaySound("GAME_ABILITY_METEOR_CALL");
}
void SateliteSpawner::OnAnimTrigSpawn() {
    if (!Goes()) return;
    // Read when the shot is made and not at set-up, so the meteor starts 30 above where the target
    // is by then.
    const Vec3 place = _boatTarget->_pPosition();
    Fire(eCannonBallType::METEOR, int(eDamageTypeProject::METEOR), _abilityData->_pUniqueData2(),
         {place.x, HEIGHT_TO_SPAWN, place.z});
}
