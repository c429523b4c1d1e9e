// Damage, death, and what comes before and after a ship's life.
#include "actors/MatchDisplay.h"
#include "actors/eDamageType.h"
#include "engine/core/PlaneExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/TweenScale.h"
#include "progression/Ability.h"
#include "progression/Crew.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "progression/Ship.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController_AI.h"
#include "ships/BoatController_Human.h"
#include "ships/Fairness.h"
#include "ships/Onslaught.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BrainBoat.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/Cannon.h"
#include "weather/ControllerBattleArea.h"

using namespace GlobalDefines;

namespace {

// Bots have no colours of their own. Those who sail the same kind of ship wear its skins by turns, but not the player's: one
// could take them for each other, or for him.
int SkinOf(const UserData& user, bool isBot) {
    const Ref<Ship> ship = user.GetLoadoutDataInstance(eLoadOutObject::SHIP).As<Ship>();
    const int skins = ship ? ship->_pNumSkins() : 0;
    if (!isBot || skins < 2) return user._pShipSkin();
    const auto isSameKind = [&](const UserData& other) {
        return other.GetLoadoutInternalId(eLoadOutObject::SHIP) == ship->_pInternalId();
    };
    int turn = 0;
    for (const Ref<UserData>& other : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
        if (other.Get() == &user) break;
        turn += other->_pIsUserBot() && isSameKind(*other);
    }
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!player || !isSameKind(*player)) return turn % skins;
    return (player->_pShipSkin() + skins - 1 - turn % (skins - 1)) % skins;
}

}  // namespace

// ---- damage ----

void ActorLogicBoat::_pHealth(float value) {
    const float before = _pHealth();
    ActorLogicProject::_pHealth(value);
    if (_actorMsgsBoat && _pHealth() != before && _pIsLocalActor())
        _actorMsgsBoat->RegisterSyncableDataChange(int(eSyncDataBoat::HEALTH), false);
}

void ActorLogicBoat::Heal(float amount) {
    const float before = _pHealth();
    _pHealth(before + amount);
    if (_actorVisBoat) _actorVisBoat->OnHealed(_pHealth() - before);
}

// For some kinds of damage the amount is a time, in seconds.
void ActorLogicBoat::TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool /*quiet*/,
                                int damageType) {
    if (!std::isfinite(amount) || _pIsDead() || _pIsImmuneToDamage()) return;
    if (_actorDataBoat->_pIsZombie()) amount *= GameData::_pInstance()->_zombieDamageTakeModifier;
    ActorLogicBoat* const damager = ActorDataBoat::FindActorLogicBoat(damagerActorId);
    // The storm's harm is in the ship's own name: nobody is frozen by his own ice there. Nor is he by what his turret does.
    if (damager && damager != this && _blow != eHarm::TURRET)
        OnHitBy(*damager, eDamageTypeProject(damageType) != eDamageTypeProject::DOT);

    switch (eDamageTypeProject(damageType)) {
        case eDamageTypeProject::DISCO:
            if (amount > 0) _plight->_now.dancesBy = damagerActorId;
            return Suffer(eBoatFlags::ROCKING_OUT, _plight->_now.timerRockout, amount);
        case eDamageTypeProject::MEDICINE:
            return Suffer(eBoatFlags::TAKEN_MEDICINE, _plight->_now.timerMedicine, amount);
        case eDamageTypeProject::BURNEM:
            if (amount > 0) _plight->_now.actorIdDotDamageCredit = damagerActorId;
            return Suffer(eBoatFlags::BURNING_DOT, _plight->_now.timerBurnDot, amount);
        case eDamageTypeProject::DOT: damagerActorId = _plight->_now.actorIdDotDamageCredit; break;
        case eDamageTypeProject::STORM: break;  // hardly anything each frame: a shield waits for a blow
        default:
            if (damager && damager->_pAssignedToBotUser() && _pAssignedToBotUser())
                amount *= damager->_pActorDataBoat()->_pDamageAmongBots() * SeaMatch::_pForceAmongBots();
            if (!_powerUps || !_powerUps->_pCanAbsorbDamage()) break;
            _powerUps->OnAbsorbedDamage();
            amount = 0;
            damageType = int(eDamageTypeProject::ABSORBED);
    }
    Feel(_blow == eHarm::NONE ? HarmOf(damageType, damagerActorId) : _blow, damagerActorId, amount);
    ActorLogicProject::TakeDamage(amount, position, normal, damagerActorId, false, damageType);
}

void ActorLogicBoat::TakeBlow(eHarm harm, float amount, Vec3 position, Vec3 normal, int damagerActorId,
                              int damageType) {
    _blow = harm;
    TakeDamage(amount, position, normal, damagerActorId, false, damageType);
    _blow = eHarm::NONE;
}

void ActorLogicBoat::LoseBlood(eHarm harm, int damagerActorId, float amount) {
    _pHealth(_pHealth() - amount);
    Feel(harm, damagerActorId, amount);
}

eHarm ActorLogicBoat::HarmOf(int damageType, int damagerActorId) const {
    switch (eDamageTypeProject(damageType)) {
        case eDamageTypeProject::STORM: return eHarm::STORM;
        case eDamageTypeProject::GAS: return eHarm::DRAGONS_BREATH;
        case eDamageTypeProject::BLUNDERBUSS: return eHarm::BLUNDERBUSS;
        case eDamageTypeProject::METEOR: return eHarm::METEOR_SHOWER;
        case eDamageTypeProject::CANNON_BALL:
            return ActorDataBoat::FindActorLogicBoat(damagerActorId) ? eHarm::GUNS : eHarm::GHOST_SHIP;
        default: return eHarm::NONE;
    }
}

void ActorLogicBoat::Feel(eHarm harm, int damagerActorId, float amount) {
    constexpr float Still = 0.2f;  // of its speed
    const ePlight plight = _plight->_now.frozenTimer > 0                            ? ePlight::IS_FROZEN
                           : _actorDataBoat->CheckFlagBoat(eBoatFlags::ASLEEP)      ? ePlight::IS_ASLEEP
                           : _actorDataBoat->CheckFlagBoat(eBoatFlags::ROCKING_OUT) ? ePlight::DANCES
                           : _pIsLockedInPlace()                                    ? ePlight::IS_HELD
                           : _pSpeedNormalised() < Still                            ? ePlight::LIES_STILL
                                                                                    : ePlight::SAILS;
    _wounds.Add(harm, damagerActorId, amount, plight);
    if (amount <= 0) return;
    _onslaught->Take(amount / _pHealthMax());
}

void ActorLogicBoat::Suffer(eBoatFlags state, float& timer, float seconds) {
    if (seconds <= 0) return;
    _actorDataBoat->SetFlagBoat(state, true);
    timer = seconds;
}

// How far a ship can be shoved that way: a little into the storm, and no farther out if it is there already. Else a few
// shots, one after the other, would hold it there until it sinks. Out of the last ring nobody is shoved: guns decide.
static float WayIntoStorm(Vec3 place, Vec3 way) {
    constexpr float Beyond = 6, Within = 0.5f;  // metres
    const auto& area = ControllerBattleArea::_pInstance();
    const float edge = ControllerBattleArea::_pRadiusCurrent();
    const float goal = edge + (area && area->_pIsRoomForFew() ? -Within : Beyond);
    const float farthest = place.Length() > std::min(edge, goal) ? place.Length() : goal;
    const float outwards = Dot(place, way);
    return std::sqrt(std::max(outwards * outwards + farthest * farthest - place.LengthSqr(), 0.f)) - outwards;
}

// Power-ups of both ships have their say.
void ActorLogicBoat::OnHitBy(ActorLogicBoat& damager, bool isBlow) {
    if (Freezes(damager) && _powerUps->_pCanFreezeOnDamage() && !damager._pIsImmuneToDamage() &&
        damager._pActorMsgsBoat()) {
        damager._plight->_now.frozenBy = _pIdActor();
        damager._pActorMsgsBoat()->MessageSend_LocalInstanceToDamager_ApplyFrozen();
        _powerUps->OnFrozenOpponent();
        if (_actorVisBoat) _actorVisBoat->OnFrozeAttacker(damager._pTargetPos());
    }
    const float distance = isBlow && damager._powerUps ? damager._powerUps->_pDistKnockBack() : 0;
    if (_plight->_now.knockbackPos == Vec3()) ThrowFrom(damager._pPosition(), distance);
}

void ActorLogicBoat::ThrowFrom(Vec3 place, float distance, eAbility by) {
    const Vec3 away = Extensions::Level(_pPosition() - place).Normalised();
    const float shove = std::min(distance, DoesBoundaryHurt() ? WayIntoStorm(_pPosition(), away) : distance);
    if (shove > 0) _pKnockbackPos(_pPosition() + away * shove, by);
}

void ActorLogicBoat::OnFrozenByPowerUp() { _plight->_now.frozenTimer = Plight::TIME_FROZEN; }
bool ActorLogicBoat::_pFreezesAttackers() const { return _pIsAlive() && _powerUps && _powerUps->_pCanSoonFreeze(); }
bool ActorLogicBoat::Freezes(const ActorLogicBoat& attacker) const {
    return _pFreezesAttackers() &&
           (attacker._assignedToBotUser || attacker._plight->_pUnheldFor() > Fairness::BEFORE_ICE);
}

// By fire and bananas: so much a second, in steps.
void ActorLogicBoat::UpdateDotDamage() {
    if (!_pIsSufferingDotDamage()) {
        _plight->_now.timerDotDamage = 0;
        return;
    }
    _plight->_now.timerDotDamage += Time::Delta();
    if (_plight->_now.timerDotDamage < TIME_DOT_DAMAGE_MSG) return;
    _plight->_now.timerDotDamage = 0;

    const auto perSecond = [](eAbility type) {
        const Ref<Ability> ability = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        return ability ? ability->_pUniqueData2() : 0;
    };
    const float bananas = perSecond(eAbility::BANANAGEDDON) * float(_plight->_now.numberBananageddons);
    const float fire = _plight->_now.timerBurnDot > 0 ? perSecond(eAbility::BURN_EM) : 0;
    if (bananas + fire > 0)
        TakeBlow(bananas > fire ? eHarm::BANANAGEDDON : eHarm::BURN_EM, (bananas + fire) * TIME_DOT_DAMAGE_MSG,
                 _pTargetPos(), Vec3::Up(), _plight->_now.actorIdDotDamageCredit, int(eDamageTypeProject::DOT));
}

// ---- death ----

void ActorLogicBoat::OnDeath(bool quiet, int damageType, int killerId) {
    if (!_pIsAlive()) return;
    _sunkBy = killerId == _pIdActor() ? -1 : killerId;
    if (_respawnTime >= 0) _life.isRespawning = true;
    ActorLogicProject::OnDeath(quiet, damageType, killerId);
    if (_pIsPlayer()) HapticManager::DoVibrate();
    if (_pController()) _pController()->EndDrag();
    DropChests();
    for (const Actives* const tricks : {&_abilitiesActive, &_abilitiesBoosts})
        for (const auto& trick : *tricks) trick->Tick();  // none goes on without a ship
    EndWhatLasts();
    if (_pIsPlayer() && _respawnTime < 0 && SeaMatch::_pGamePlayActive()) MatchDisplay::Get()->UnRegisterAllAbilities();
}

// In free sail the player says when. A bot is back before this, unless its host was lost while it sank.
void ActorLogicBoat::RespawnActor() {
    if (SeaMatch::_pGamePlayActive() && (!SeaMatch::_pIsEndless() || _assignedToBotUser)) OnRespawn();
}

void ActorLogicBoat::OnRespawn() {
    ActorLogicProject::RespawnActor();
    EndWhatLasts();
    _wounds.Forget();
    _onslaught->Forget();
    TeleportToSpawn();

    const bool isZombie = _actorDataBoat->_pIsZombie();
    _actorDataBoat->ClearFlags();
    _actorDataBoat->SetFlagBoat(eBoatFlags::IS_ZOMBIE, isZombie);
    _pIsInUse(true);
    _pIsAlive(true);
    const SeaRules* const rules = SeaMatch::_pRules();
    _pHealth(_pHealthMax() * (rules && rules->_pHasCurse() ? 0.75f : 1));

    if (!_pIsPlayer()) return;
    if (const auto& camera = ControllerCamera::_pInstance()) {
        camera->_pTarget(transform());
        ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW, true);
    }
    MatchDisplay::Get()->_pSpectatorMode(false);
}

void ActorLogicBoat::TeleportToSpawn() {
    const auto& match = SeaMatch::Get();
    const Vec3 place = match ? match->GetSpawnPointPosFromIndex(_spawnPointIndex) : Vec3();
    Teleport(place, -place.Normalised());
}

void ActorLogicBoat::Teleport(Vec3 position, Vec3 forward) {
    ActorLogicProject::Teleport(position, forward);
    SyncMotion();
}
void ActorLogicBoat::Teleport(Vec3 position, Quat rotation) {
    ActorLogicProject::Teleport(position, rotation);
    SyncMotion();
}

// ---- from pool to pool ----

void ActorLogicBoat::InitialiseActor() {
    ActorLogicProject::InitialiseActor();
    _shipData = GameData::_pInstance()->GetShipDataByInternalId(_actorDataBoat->_pInternalId());
    if (_shipData) _poolTypeNetwork = _shipData->_pShipPool();
    if (_powerUps) _powerUps->InitReset();
    else _powerUps = std::make_unique<ControllerPowerUps>(*this);
    Object().Name = "BOAT_" + ToText(_pIdActor());
    _wounds.Forget();
    _onslaught->Forget();
    Object().Layer = LAYER_BOAT;
    EndWhatLasts();
    _cannonBallBirths.clear();
    _actorDataBoat->_pDistanceTraveled(0);
}

// The ship sails on. All machines know what it suffers from, only the lost host knew for how long: it goes on for a
// fair while.
void ActorLogicBoat::OnTakenOver() {
    constexpr float FairTime = 2;  // seconds
    const bool dances = _actorDataBoat->CheckFlagBoat(eBoatFlags::ROCKING_OUT);
    const bool isPoisoned = _actorDataBoat->CheckFlagBoat(eBoatFlags::TAKEN_MEDICINE);
    const bool burns = _actorDataBoat->CheckFlagBoat(eBoatFlags::BURNING_DOT);
    EndWhatLasts();
    if (dances) Suffer(eBoatFlags::ROCKING_OUT, _plight->_now.timerRockout, FairTime);
    if (isPoisoned) Suffer(eBoatFlags::TAKEN_MEDICINE, _plight->_now.timerMedicine, FairTime);
    if (burns) Suffer(eBoatFlags::BURNING_DOT, _plight->_now.timerBurnDot, FairTime);
    _voyage.speed = _actorMsgsBoat->_pSpeedSync();
    PickupDummyChests(_actorMsgsBoat->_pChestsSync() - int(_chests.size()));
}

// Also when the host is lost who kept count of it.
void ActorLogicBoat::EndWhatLasts() {
    using enum eBoatFlags;
    _voyage = {};
    _plight->End();
    _chestShopTimer = 0;
    if (_tweenIslandScale) {
        _tweenIslandScale->Stop();
        _tweenIslandScale->ResetScale();
    }
    _actorDataBoat->SetFlagBoat(SPEED_BOOST | DIVING | TELLING_TALL_TALE | BANANAGEDDON | ASLEEP | ROCKING_OUT |
                                    TAKEN_MEDICINE | BURNING_DOT | FROZEN,
                                false);
}

void ActorLogicBoat::OnNewNetworkOwnerSet(int idNetworkUser) {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    if (!roster) return;
    ActorLogicProject::OnNewNetworkOwnerSet(idNetworkUser);
    const UserData* const user = _actorDataBoat->_pUserData();
    if (!user) return;
    _assignedToBotUser = _networkIdOfUserControlling != -1 && roster->IsActorAssignedToBotUser(_pIdActor());
    InstantiateAbilitiesFromLoadout(*user);

    if (_actorVisBoat) {
        _actorVisBoat->ApplySkin(SkinOf(*user, _assignedToBotUser));
        _actorVisBoat->ApplyCrewSails(user->GetLoadoutDataInstance(eLoadOutObject::CREW_1).As<Crew>(),
                                      user->GetLoadoutDataInstance(eLoadOutObject::CREW_2).As<Crew>());
    }
    if (_pIsPlayer()) _pController(std::make_unique<BoatController_Human>());
    else if (_assignedToBotUser) _pController(std::make_unique<BoatController_AI>());
    else _pController(nullptr);
    if (_pIsPlayer()) MatchDisplay::Get()->RegisterAbilitiesForBoat(*this);
    if (_actorVisBoat) _actorVisBoat->OnNewNetworkOwnerSet();
}

void ActorLogicBoat::CreateBrainForActorTypeClass() {
    ActorLogicProject::CreateBrainForActorTypeClass();
    _brainBoat = BrainAs<BrainBoat>("boat");
}

// A ring round a point before the bow, where attackers aim to be.
void ActorLogicBoat::CreateAttackMarkers() {
    if (!_markersAttack.empty()) return;
    Transform* parent = transform().FindChild(GO_NAME_MARKER_ATTACK_PARENT);
    if (!parent) parent = &transform();
    for (int k = 0; k < 8; ++k) {
        Transform& marker = SceneObject::Create(Format("MarkerAttack_{0:00}", k), &parent->Object()).transform();
        marker.SetLocalRotation(Quat::About(Vec3::Up(), float(k) * 45));
        marker.SetLocalPosition(Vec3{0, 0, 5} + marker.LocalRotation().Forward() * 15);
        _markersAttack.emplace_back(marker);
    }
}

void ActorLogicBoat::OnActorHungUpInPool() {
    ActorLogicProject::OnActorHungUpInPool();
    _assignedToBotUser = false;
    const auto& match = SeaMatch::Get();
    if (match && _spawnPointIndex != -1) match->SpawnPointAvailabilityUpdate(_spawnPointIndex, true);
    _spawnPointIndex = -1;
}

void ActorLogicBoat::DisposeOfActorObject() {
    ReturnChests();
    if (_actorVisBoat && _actorDataBoat->CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE))
        _actorVisBoat->RecallIslandHopper(false);
    ActorLogicProject::DisposeOfActorObject();
}
