/*
 * Turns an ability into one shot from a raised gun. The ability picks a row of a table, and that
 * row gives the ball, the kind of damage and the sounds. SetUpAndGo keeps the ability and starts
 * the animation; the animation's triggers then raise the gun, light the fuse and fire. Each
 * handler here first asks Goes() and does nothing when the answer is no.
 */
#include "ships/shots/CannonSpawner.h"

#include "actors/eDamageType.h"
#include "progression/Ability.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/Cannon.h"

DESCRIBE(CannonSpawner, AbilitySpawner, _pfxRaise, _pfxFireDefault, _pfxBlunderFuseAndFire, OnAnimTrigSpawn,
         OnAnimTrigBlunderFuse, OnAnimTrigBlunderDamage)

namespace {

struct Shot {
    eAbility ability;
    eCannonBallType type;
    int damageType;
    const char *soundRaise, *soundFire;
};
constexpr Shot SHOTS[] = {
    {eAbility::BAD_MEDICINE, eCannonBallType::MEDICINE, int(eDamageTypeProject::MEDICINE),
     "GAME_ABILITY_BADMEDICINE_SPAWN", "GAME_ABILITY_BADMEDICINE_FIRE"},
    {eAbility::BURN_EM, eCannonBallType::FIRE_DOT, int(eDamageTypeProject::BURNEM), "GAME_ABILITY_BURNEM_SPAWN",
     "GAME_ABILITY_BURNEM_FIRE"},
    {eAbility::BLUNDERBUSS, eCannonBallType::NORMAL, int(eDamageTypeCore::DEFAULT), "GAME_ABILITY_CANNON_SPAWNER",
     nullptr},
};
// For an ability that has no row: a plain ball with default damage and no sounds. ShotOf can so
// return a reference in every case.
constexpr Shot OTHER{eAbility::NONE, eCannonBallType::NORMAL, int(eDamageTypeCore::DEFAULT), nullptr, nullptr};

const Shot& ShotOf(eAbility ability) {
    const auto found = std::ranges::find(SHOTS, ability, &Shot::ability);
    return found == std::end(SHOTS) ? OTHER : *found;
}

}  // namespace

void CannonSpawner::SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget,
                               eAbility abilityType) {
    // The handlers look up their row by this, so it is set before Begin gets the animation under
    // way.
    _abilityType = abilityType;
    Begin(boatOwner, boatTarget, abilityType,
          abilityType == eAbility::BLUNDERBUSS ? ANIMTRIG_SPAWN_BLUNDERBUSS : ANIMTRIG_SPAWN);
}

void CannonSpawner::OnAnimTrigStart() {
    if (!Goes()) return;
    if (const char* const sound = ShotOf(_abilityType).soundRaise) PlaySound(sound);
    if (_pfxRaise && _boatOwner->_pIsInCameraViewPart()) _pfxRaise->Play();
}

void CannonSpawner::OnAnimTrigSpawn() {
    if (!Goes()) return;
    const Shot& shot = ShotOf(_abilityType);
    Fire(shot.type, shot.damageType, _abilityData->_pUniqueData3(), _pTransSpawn().Position());
    // The blunderbuss row has no sound here, as its bang belongs to the fuse handler below.
    if (shot.soundFire) PlaySound(shot.soundFire);
    if (_pfxFireDefault && _boatOwner->_pIsInCameraViewPart()) _pfxFireDefault->Play();
}

void CannonSpawner::OnAnimTrigBlunderFuse() {
    if (!Goes()) return;
    PlaySound("GAME_ABILITY_BLUNDERBUSS");
    if (_pfxBlunderFuseAndFire) _pfxBlunderFuseAndFire->Play();
}
