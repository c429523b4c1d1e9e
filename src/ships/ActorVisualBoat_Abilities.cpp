// Shots and abilities as one sees them: each machine shows its own copies.
#include <algorithm>
#include <charconv>

#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Text.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/GunRecoil.h"
#include "ships/HitFlash.h"
#include "ships/links/ShipLinkConkerPowerUp.h"
#include "ships/links/ShipLinkLifeSteal.h"
#include "ships/links/ShipLinkWeighAnchor.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicCannonBall.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/Cannon.h"
#include "ships/shots/CannonSpawner.h"
#include "ships/shots/CannonSpawnerBlunderbess.h"
#include "ships/shots/SplinterSpawner.h"

namespace {

// Gives nothing while there is no GameData, so callers test the result before they read numbers
// from it.
Ref<Ability> Definition(eAbility type) {
    return GameData::_pInstance() ? GameData::_pInstance()->GetAbilityDataByInternalId(type) : nullptr;
}

// The shared list also holds balls that are not in use, so ownership alone would count too many.
size_t CountBallsOf(const ActorLogicProject* ship) {
    return size_t(std::ranges::count_if(ActorDataCannonBall::_pListCannonBalls(), [ship](const auto& ball) {
        return ball->_pIsInUse() && ball->_pOwner() == ship;
    }));
}

}  // namespace

// ---- cannonballs ----

void ActorVisualBoat::HandleCannonBirthData(const std::vector<CannonBallBirth>& births) {
    if (births.empty()) return;
    // Its owner may tell of any number. No ship has more, though two broadsides come at once over a bad line.
    const size_t most = 3 * _cannons.size();
    // Counted once before the loop and then raised by one per birth, so that the balls of this
    // message use up the limit too. Six cannons allow 18: with 14 in flight, a message of six
    // fires four and drops two.
    size_t flying = CountBallsOf(_actorLogicBoat.Get());
    // The first birth alone asks for audio, or a broadside would play the same bang once per gun.
    for (const CannonBallBirth& birth : births)
        if (flying++ < most) FireCannon(birth._index, int(birth._ballType), &birth == &births.front());
    // Once per message, however many balls it brought.
    Jolt(0.7f);
    if (!_pIsPlayer()) return;
    ControllerCamera::Shake(0.18f);
    // The shake above comes with the player's shots of whatever type. The broadside sound needs
    // more: a living ship and a normal ball, judged by the first birth for the whole message.
    if (births.front()._ballType != int(eCannonBallType::NORMAL) || !_pIsAlive()) return;
    PlaySound("GAME_OWN_BROADSIDE", _pPosition());
}

void ActorVisualBoat::FireCannon(int index, int type, bool audio) {
    // The index comes from a message and the list may have gaps, so both are tested. The sign must
    // be tested before the cast, which would turn -1 into a huge number.
    if (index < 0 || index >= int(_cannons.size()) || !_cannons[size_t(index)]) return;
    // With the GameData test folded in, the modifier below is not read through a null instance.
    // Without GameData a zombie's damage stays unscaled.
    const bool isZombie = _actorDataBoat->_pIsZombie() && GameData::_pInstance();
    const float damage =
        _actorDataBoat->_pDamagePerProjectile() * (isZombie ? GameData::_pInstance()->_zombieDamageGiveModifier : 1);
    // A ship without power-ups fires with factor 1, at the plain speed.
    const ControllerPowerUps* const powerUps = _actorLogicBoat->_pPowerUps();
    _cannons[size_t(index)]->Fire(*_actorLogicBoat, eCannonBallType(type), damage,
                                  powerUps ? powerUps->_pFireCannonSpeedMultiplier() : 1, audio);
    // The recoil needs the side on which the gun stands, so it is asked of the cannon and not
    // worked out from the index.
    if (_gunRecoil) _gunRecoil->Kick(_cannons[size_t(index)]->_pSide());
}

// ---- effects at the ship ----

void ActorVisualBoat::OnUsedHealthPack() {
    if (!_isInCameraViewPart) return;
    if (_hitFlash) _hitFlash->Strike(1, {0.33f, 0.9f, 0.4f});
    // Hung below the ship so that it travels along; left in the world it would stay behind in the
    // wake.
    if (SceneObject* const effect = PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_HEAL_SHIP, _pPosition()))
        effect->transform().SetParent(&transform());
}

void ActorVisualBoat::OnEngagedDragonsBreath() {
    Play(_pfxDragonBreath);
    PlaySoundIfInView("GAME_ABILITY_DRAGONBREATH");
}

void ActorVisualBoat::OnSirenScream() {
    if (_isInCameraViewPart) {
        Play(_pfxSirenScream);
        PlaySound("GAME_ABILITY_SIRENSCREAM", _pPosition());
    }
    // From here on the camera no longer matters: the scream must hurt whether or not it is seen on
    // this machine.
    const Ref<Ability> scream = Definition(eAbility::SIREN_SCREAM);
    if (!scream || scream->_pUniqueData() == 0) return;
    // The ability's first number serves as the radius and the second as the damage. A radius of 0
    // has already ended the call.
    for (const ActorBoatInRange& heard :
         ActorDataBoat::GetAllBoatsWithinRange(_pPosition(), scream->_pUniqueData(), true, {_pIdActor()})) {
        ActorLogicBoat* const ship = heard._actorLogicBoat.Get();
        // Each machine hurts its own ships.
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead() || ship->_pIsImmuneToDamage() ||
            ship->_pAllegiance() == _pAllegiance() || !ship->_pIsLocalActor())
            continue;
        // The direction runs from the ship that is hit back to the one that screams, and the
        // screamer's id goes along as the damager.
        ship->TakeDamage(scream->_pUniqueData2(), ship->_pTargetPos(), (_pPosition() - ship->_pPosition()).Normalised(),
                         _pIdActor(), false, int(eDamageTypeCore::DEFAULT));
    }
}

// ---- effects that fly to another ship ----

ActorVisualBoat* ActorVisualBoat::FindTarget(int idActorTarget) const {
    // An id of -1 means no target and is not looked up. A ship that is dead or back in its pool
    // counts as none too, so callers need just one null test.
    const ActorLogicBoat* const target =
        idActorTarget == -1 ? nullptr : ActorDataBoat::FindActorLogicBoat(idActorTarget);
    return target && target->_pIsAlive() && target->_pIsInUse() ? target->_pActorVisBoat() : nullptr;
}

void ActorVisualBoat::OnSplinterShotRequest(int idActorTarget) {
    const Ref<Ability> waves = Definition(eAbility::SOUND_WAVES);
    const Ref<ActorVisualBoat> target = FindTarget(idActorTarget);
    // Tested before the pool is asked, so that no spawner is taken out for a shot that can't be
    // set up.
    if (!waves || !target) return;
    if (auto* const spawner = PoolHubLocal::Take<SplinterSpawner>(ePooledTypeLocal::ABILITY_SPLINTER_FIRE))
        spawner->SetUpAndGo(waves->_pUniqueData3(), this, target);
}
void ActorVisualBoat::OnAbilityCannonShotRequest(int idActorTarget, eAbility abilityType) {
    const Ref<ActorVisualBoat> target = FindTarget(idActorTarget);
    if (!target) return;
    if (auto* const spawner = PoolHubLocal::Take<CannonSpawner>(ePooledTypeLocal::ABILITY_CANNON_FIRE))
        spawner->SetUpAndGo(this, target, abilityType);
}
void ActorVisualBoat::OnAbilityBlunderBussFire(int idActorTarget) {
    const Ref<ActorVisualBoat> target = FindTarget(idActorTarget);
    if (!target || !PoolHubLocal::_pExists()) return;
    const Ref<SceneObject> root =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::ABILITY_CANNON_FIRE_BLUNDERBESS, true);
    // The gun may sit on a child of the pooled object, so it is searched for below the root. The
    // root is handed on as well, since it is what was taken from the pool.
    if (CannonSpawnerBlunderbess* const gun = root ? root->GetBelow<CannonSpawnerBlunderbess>(true) : nullptr)
        gun->SetUpAndGo(this, target, root);
}
void ActorVisualBoat::OnMetorCallRequest(int idActorTarget) {
    const Ref<ActorVisualBoat> target = FindTarget(idActorTarget);
    if (!target) return;
    if (auto* const spawner = PoolHubLocal::Take<SateliteSpawner>(ePooledTypeLocal::ABILITY_SATELITE_SPAWN))
        spawner->SetUpAndGo(this, target);
}

void ActorVisualBoat::SpawnTurret(bool) {
    const Ref<Ability> definition = Definition(eAbility::TURRET);
    // Without a definition there is no lifetime to give, so the pool is not even asked.
    ActorLogicTurret* const turret =
        definition ? PoolHubLocal::Take<ActorLogicTurret>(ePooledTypeLocal::ACTOR_TURRET) : nullptr;
    if (!turret) return;
    turret->_pActorBoatOwner(_actorLogicBoat);
    turret->_pAllegiance(_pAllegiance());
    turret->_pLifeTime(definition->_pTimeActive());
    turret->_pPoolTypeLocal(ePooledTypeLocal::ACTOR_TURRET);
    // Astern, against the heading: a ship at the origin that points along z gets its turret at z =
    // -3.5.
    turret->_pPosition(_pPosition() - _pForward() * DIST_BEHIND_SPAWN_TURRET);
    // Last, when owner, allegiance, lifetime and place are set, so that the turret does not wake
    // with values from an earlier use.
    turret->Object().SetActive(true);
}

// ---- links ----

void ActorVisualBoat::OnLifeStealTargetChange(int idActorTarget) {
    // The old link is cleared before it is replaced, even if the new target turns out to be none.
    // That is how -1 ends the effect.
    if (_shipLinkLifeSteal) _shipLinkLifeSteal->Clear();
    ActorVisualBoat* const target = FindTarget(idActorTarget);
    _shipLinkLifeSteal = target ? std::make_unique<ShipLinkLifeSteal>(this, target) : nullptr;
    if (target) PlaySoundIfInView("GAME_ABILITY_LIFESTEAL");
}
void ActorVisualBoat::OnWeighAnchorTargetSet(int idActorTarget) {
    // The same order as for life steal: clear, look up, replace. At most one such link exists per
    // ship.
    if (_shipLinkWeighAnchor) _shipLinkWeighAnchor->Clear();
    ActorVisualBoat* const target = FindTarget(idActorTarget);
    _shipLinkWeighAnchor = target ? std::make_unique<ShipLinkWeighAnchor>(this, target) : nullptr;
    if (target) PlaySoundIfInView("GAME_IMPACT_CHAIN");
}

void ActorVisualBoat::OnPowerUpConkerGain(Vec3 posOrigin, const std::string& levelData) {
    std::map<ePowerUp, int> levels;
    int type = 0;
    // The place of an entry in the text is the power-up's number, so entries of level 0 must still
    // be counted. "0|2" gives nothing for number 0 and level 2 for number 1. Entries beyond the
    // known power-ups are dropped.
    for (const std::string& entry : Split(levelData, ControllerPowerUps::MSG_DATA_SEPARATOR)) {
        if (type >= int(ePowerUp::NUM_POWERUPS)) break;
        int level = 0;
        // Text that is no number, or one too big for an int, leaves the level at 0, and the entry
        // is then passed over.
        std::from_chars(entry.data(), entry.data() + entry.size(), level);
        if (level > 0) levels[ePowerUp(type)] = std::min(level, ControllerPowerUps::LEVEL_MAX);
        ++type;
    }
    if (!levels.empty()) _shipLinksPowerUp.push_back(std::make_unique<ShipLinkConkerPowerUp>(posOrigin, this, levels));
}

void ActorVisualBoat::UpdateLinks() {
    // Generic because the two links are of different types. A link is updated first and judged
    // afterwards, so one that turns invalid in its update goes in the same call.
    const auto update = [](auto& link) {
        if (!link) return;
        link->Update();
        if (link->_pIsValid()) return;
        link->Clear();
        link = nullptr;
    };
    update(_shipLinkLifeSteal);
    update(_shipLinkWeighAnchor);
    // Finished ones leave before the update, so a link that ends during its update stays in the
    // list until the next call.
    std::erase_if(_shipLinksPowerUp, [](const auto& link) { return link->_pIsFinished(); });
    for (const auto& link : _shipLinksPowerUp) link->Update();
}

// Clears each link before letting go of it. Calling it with no links does nothing, so death,
// handing over and respawn may all call it.
void ActorVisualBoat::ClearLinks() {
    if (_shipLinkLifeSteal) _shipLinkLifeSteal->Clear();
    if (_shipLinkWeighAnchor) _shipLinkWeighAnchor->Clear();
    for (const auto& link : _shipLinksPowerUp) link->Clear();
    _shipLinkLifeSteal = nullptr;
    _shipLinkWeighAnchor = nullptr;
    _shipLinksPowerUp.clear();
}
