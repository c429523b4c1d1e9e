// Damage, death, and what comes before and after a ship's life.
#include "actors/MatchDisplay.h"
#include "actors/eDamageType.h"
#include "ai/KnowledgeSystemBase.h"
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
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BrainBoat.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/Cannon.h"

using namespace GlobalDefines;

// ---- damage ----

void ActorLogicBoat::_pHealth(float value) {
    // The base class has the last word on the value, so the old and the new health are compared
    // after its setter has run. A value that changes nothing is not told to the others, nor is one
    // set on a machine that does not own the ship.
    const float before = _pHealth();
    ActorLogicProject::_pHealth(value);
    if (_actorMsgsBoat && _pHealth() != before && _pIsLocalActor())
        _actorMsgsBoat->RegisterSyncableDataChange(int(eSyncDataBoat::HEALTH), false);
}

// For some kinds of damage the amount is a time, in seconds.
void ActorLogicBoat::TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool /*quiet*/,
                                int damageType) {
    // NaN or infinity would spoil the health for good, so such an amount is dropped before any sum
    // is done with it.
    if (!std::isfinite(amount) || _pIsDead() || _pIsImmuneToDamage()) return;
    // This comes before the kinds are told apart, so for a zombie a time in seconds is scaled just
    // like a loss of health.
    if (_actorDataBoat->_pIsZombie()) amount *= GameData::_pInstance()->_zombieDamageTakeModifier;
    ActorLogicBoat* const damager = ActorDataBoat::FindActorLogicBoat(damagerActorId);
    // Done before the switch, so a hit that a power-up absorbs still freezes or throws. Steady
    // damage is no blow and throws nobody.
    if (damager && _pIsLocalActor()) OnHitBy(*damager, eDamageTypeProject(damageType) != eDamageTypeProject::DOT);

    // The first three kinds set a flag and a timer and return, costing no health here. Fire costs
    // it later: UpdateDotDamage sees the timer and comes back here with DOT.
    switch (eDamageTypeProject(damageType)) {
        case eDamageTypeProject::DISCO: return Suffer(eBoatFlags::ROCKING_OUT, _state.timerRockout, amount);
        case eDamageTypeProject::MEDICINE: return Suffer(eBoatFlags::TAKEN_MEDICINE, _state.timerMedicine, amount);
        case eDamageTypeProject::BURNEM:
            if (amount > 0) _state.actorIdDotDamageCredit = damagerActorId;
            return Suffer(eBoatFlags::BURNING_DOT, _state.timerBurnDot, amount);
        // Who gets the credit is looked up again here, whatever id was passed. The break also
        // passes by the power-ups, so fire and bananas use up no absorption.
        case eDamageTypeProject::DOT: damagerActorId = DotDamager(); break;
        default:
            // An absorbed hit still goes on to the base class, with amount 0 and its own kind. The
            // storm comes this way too.
            if (!_powerUps || !_powerUps->_pCanAbsorbDamage()) break;
            _powerUps->OnAbsorbedDamage();
            amount = 0;
            damageType = int(eDamageTypeProject::ABSORBED);
    }
    ActorLogicProject::TakeDamage(amount, position, normal, damagerActorId, false, damageType);
}

void ActorLogicBoat::Suffer(eBoatFlags state, float& timer, float seconds) {
    constexpr float Longest = 30;  // anybody may tell any time
    if (seconds <= 0) return;
    _actorDataBoat->SetFlagBoat(state, true);
    // The new time replaces what is left and is not added to it: with 10 seconds left, a hit of 4
    // leaves 4, and one of 45 leaves 30. A time of zero or less has returned above and ends
    // nothing that is running.
    timer = std::min(seconds, Longest);
}

// Power-ups of both ships have their say, on its own machine: that alone moves it, and knows when its ice is ready again.
// The storm hurts it in its own name.
void ActorLogicBoat::OnHitBy(ActorLogicBoat& damager, bool isBlow) {
    // The ice is spent by OnFrozenOpponent once the message is out. An immune damager, or one
    // without messages, does not cost this ship its ice.
    if (_powerUps && _powerUps->_pCanFreezeOnDamage() && !damager._pIsImmuneToDamage() && damager._pActorMsgsBoat()) {
        damager._pActorMsgsBoat()->MessageSend_LocalInstanceToDamager_ApplyFrozen();
        _powerUps->OnFrozenOpponent();
    }
    if (&damager == this) return;  // it would go nowhere, and no foe could push it meanwhile
    const float distance = isBlow && damager._powerUps ? damager._powerUps->_pDistKnockBack() : 0;
    // A zero vector means that the ship is not being thrown, so one already on its way keeps its
    // goal. Example: damager at (0, 0, 0), ship at (10, 0, 0), distance 5: the goal is (15, 0, 0).
    if (distance > 0 && _state.knockbackPos == Vec3())
        _pKnockbackPos(_pPosition() + Extensions::Level(_pPosition() - damager._pPosition()).Normalised() * distance);
}

void ActorLogicBoat::OnFrozenByPowerUp() { _state.frozenTimer = TIME_FROZEN; }

// Whose bananas are near has the credit for as long, else who has set the ship on fire.
int ActorLogicBoat::DotDamager() const {
    return _state.numberBananageddons > 0 ? _state.actorIdBananas : _state.actorIdDotDamageCredit;
}

// By fire and bananas: so much a second, in steps.
void ActorLogicBoat::UpdateDotDamage() {
    if (!_pIsSufferingDotDamage()) {
        // Time gathered in an earlier fire must not count for the next, which starts with a whole
        // step.
        _state.timerDotDamage = 0;
        return;
    }
    _state.timerDotDamage += Time::Delta();
    if (_state.timerDotDamage < TIME_DOT_DAMAGE_MSG) return;
    // Each step costs the rate times TIME_DOT_DAMAGE_MSG, however late the frame came, so the
    // count starts again from zero.
    _state.timerDotDamage = 0;

    const auto perSecond = [](eAbility type) {
        const Ref<Ability> ability = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        return ability ? ability->_pUniqueData2() : 0;
    };
    // Bananas add up, fire counts once. With 2 bananageddons at 3 a second and fire at 5, it is 2
    // * 3 + 5 = 11 a second. An ability without data adds 0.
    float amount = perSecond(eAbility::BANANAGEDDON) * float(_state.numberBananageddons);
    if (_state.timerBurnDot > 0) amount += perSecond(eAbility::BURN_EM);
    if (amount > 0)
        TakeDamage(amount * TIME_DOT_DAMAGE_MSG, _pTargetPos(), Vec3::Up(), DotDamager(), false,
                   int(eDamageTypeProject::DOT));
}

// ---- death ----

void ActorLogicBoat::OnDeath(bool quiet, int damageType, int killerId) {
    if (!_pIsAlive()) return;
    // A negative _respawnTime means that the ship does not come back. Then the player's abilities
    // also leave the display, at the end of this method.
    if (_respawnTime >= 0) _life.isRespawning = true;
    ActorLogicProject::OnDeath(quiet, damageType, killerId);
    if (_pIsPlayer()) HapticManager::DoVibrate();
    if (_pController()) _pController()->EndDrag();
    DropChests();
    for (const Actives* const tricks : {&_abilitiesActive, &_abilitiesBoosts})
        for (const auto& trick : *tricks) trick->Tick();  // none goes on without a ship
    // This empties _voyage too, and with it the shots still waiting: a sunk ship does not fire
    // what was asked of it before.
    EndWhatLasts();
    if (_pIsPlayer() && _respawnTime < 0 && SeaMatch::_pGamePlayActive()) MatchDisplay::Get()->UnRegisterAllAbilities();
}

// In free sail the player says when. A bot is back before this, unless its host was lost while it sank.
void ActorLogicBoat::RespawnActor() {
    // When play is over nobody comes back this way. In an endless match only a bot's ship passes,
    // in any other match every ship.
    if (SeaMatch::_pGamePlayActive() && (!SeaMatch::_pIsEndless() || _assignedToBotUser)) OnRespawn();
}

void ActorLogicBoat::OnRespawn() {
    ActorLogicProject::RespawnActor();
    EndWhatLasts();
    if (_brainBoat && _brainBoat->_pKnowledgeSys()) _brainBoat->_pKnowledgeSys()->ClearAllKnowledge();
    TeleportToSpawn();

    // ClearFlags would turn a zombie back into a common ship, so that one flag is read before and
    // set again after.
    const bool isZombie = _actorDataBoat->_pIsZombie();
    _actorDataBoat->ClearFlags();
    _actorDataBoat->SetFlagBoat(eBoatFlags::IS_ZOMBIE, isZombie);
    _pIsInUse(true);
    _pIsAlive(true);
    const SeaRules* const rules = SeaMatch::_pRules();
    // Under the curse a ship starts with three quarters: of 200 it gets 150.
    _pHealth(_pHealthMax() * (rules && rules->_pHasCurse() ? 0.75f : 1));

    if (!_pIsPlayer()) return;
    ControllerCamera::Show(transform(), eCameraMods::SHIP_FOLLOW, true);
    MatchDisplay::Get()->_pSpectatorMode(false);
}

void ActorLogicBoat::TeleportToSpawn() {
    const auto& match = SeaMatch::Get();
    const Vec3 place = match ? match->GetSpawnPointPosFromIndex(_spawnPointIndex) : Vec3();
    // The bow points to the middle of the sea, which is the origin: from (30, 0, 40) the ship
    // looks along (-0.6, 0, -0.8).
    Teleport(place, -place.Normalised());
}

void ActorLogicBoat::Teleport(Vec3 position, Vec3 forward) {
    ActorLogicProject::Teleport(position, forward);
    // Told after the base class has moved the ship, so that the others get the new place and not
    // the old one. The same holds for the overload below.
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
    // A ship used again keeps its power-up object and resets it; it is made just once.
    if (_powerUps) _powerUps->InitReset();
    else _powerUps = std::make_unique<ControllerPowerUps>(*this);
    Object().Name = "BOAT_" + ToText(_pIdActor());
    Object().Layer = LAYER_BOAT;
    EndWhatLasts();
    // Fire adds to this list, and a ship from the pool must not bring along shots of its last use.
    _cannonBallBirths.clear();
    _actorDataBoat->_pDistanceTraveled(0);
}

// The ship sails on. All machines know what it suffers from, only the lost host knew for how long: it goes on for a
// fair while.
void ActorLogicBoat::OnTakenOver() {
    constexpr float FairTime = 2;  // seconds
    // The three flags are read first, because EndWhatLasts clears them. Suffer then sets flag and
    // timer together, so that no flag is left without a time to run out.
    const bool dances = _actorDataBoat->CheckFlagBoat(eBoatFlags::ROCKING_OUT);
    const bool isPoisoned = _actorDataBoat->CheckFlagBoat(eBoatFlags::TAKEN_MEDICINE);
    const bool burns = _actorDataBoat->CheckFlagBoat(eBoatFlags::BURNING_DOT);
    EndWhatLasts();
    if (dances) Suffer(eBoatFlags::ROCKING_OUT, _state.timerRockout, FairTime);
    if (isPoisoned) Suffer(eBoatFlags::TAKEN_MEDICINE, _state.timerMedicine, FairTime);
    if (burns) Suffer(eBoatFlags::BURNING_DOT, _state.timerBurnDot, FairTime);
    // Must follow EndWhatLasts, which empties _voyage and the speed in it.
    _voyage.speed = _actorMsgsBoat->_pSpeedSync();
    constexpr int Most = 100;  // that host may have told any number
    // What is passed is the difference to the chests on board: told 5 with 2 here gives 3, and
    // told 250 counts as 100.
    PickupDummyChests(std::clamp(_actorMsgsBoat->_pChestsSync(), 0, Most) - int(_chests.size()));
}

// Also when the host is lost who kept count of it.
void ActorLogicBoat::EndWhatLasts() {
    using enum eBoatFlags;
    _voyage = {};
    _state = {};
    // A tween stopped halfway would leave the ship at a wrong size, hence the reset.
    if (_tweenIslandScale) {
        _tweenIslandScale->Stop();
        _tweenIslandScale->ResetScale();
    }
    // Flags not named here stay as they are, IS_ZOMBIE among them. One that is to end with the
    // ship's life or its host belongs in this list.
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
    // The abilities are built anew and the old objects destroyed, so this must come before
    // RegisterAbilitiesForBoat below.
    InstantiateAbilitiesFromLoadout(*user);

    if (_actorVisBoat) {
        _actorVisBoat->ApplySkin(user->_pShipSkin());
        _actorVisBoat->ApplyCrewSails(user->GetLoadoutDataInstance(eLoadOutObject::CREW_1).As<Crew>(),
                                      user->GetLoadoutDataInstance(eLoadOutObject::CREW_2).As<Crew>());
    }
    // A ship that is neither this player's nor a bot's gets no controller, and UpdateMovement then
    // leaves it alone.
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
    // The markers stay with the ship, so a second call must not add another eight.
    if (!_markersAttack.empty()) return;
    Transform* parent = transform().FindChild(GO_NAME_MARKER_ATTACK_PARENT);
    if (!parent) parent = &transform();
    for (int k = 0; k < 8; ++k) {
        Transform& marker = SceneObject::Create(Format("MarkerAttack_{0:00}", k), &parent->Object()).transform();
        marker.SetLocalRotation(Quat::About(Vec3::Up(), float(k) * 45));
        // The ring has its centre 5 before the ship and a radius of 15: marker 0 lies at (0, 0,
        // 20), marker 4, turned by 180 degrees, at (0, 0, -10).
        marker.SetLocalPosition(Vec3{0, 0, 5} + marker.LocalRotation().Forward() * 15);
        _markersAttack.emplace_back(marker);
    }
}

void ActorLogicBoat::OnActorHungUpInPool() {
    ActorLogicProject::OnActorHungUpInPool();
    if (_actorVisBoat) {  // only the host has done it
        _actorVisBoat->ClearAllFx();
        _actorVisBoat->RecallIslandHopper(false);
    }
    _assignedToBotUser = false;
    const auto& match = SeaMatch::Get();
    // -1 stands for no spawn point. It is set right after the point is given back, so that a
    // second call cannot free one that another ship has taken since.
    if (match && _spawnPointIndex != -1) match->SpawnPointAvailabilityUpdate(_spawnPointIndex, true);
    _spawnPointIndex = -1;
}

void ActorLogicBoat::DisposeOfActorObject() {
    ReturnChests();
    if (_actorVisBoat) _actorVisBoat->RecallIslandHopper(false);
    ActorLogicProject::DisposeOfActorObject();
}
