/*
 * Abilities add their effects to what the base classes do. Active ones let the base's Activate()
 * decide first and change nothing if it refuses; passive ones keep their own timers in Tick().
 * Effects that concern others are registered with the ship's messages and also handed to its
 * visual here. Links share one start and end, and leave the search for a target and the telling to
 * their subclasses.
 */
#include "ships/abilities/Abilities.h"

#include "actors/eDamageType.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/Ability.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/captains/BrainBoat.h"
#include "ships/captains/KnowledgeSystemBoat.h"
#include "ships/pickups/ControllerPowerUps.h"

namespace {

void PlaySound(const ActorLogicBoat& ship, const char* soundGroup) {
    if (ship._pIsInCameraViewPart()) SoundFacade::PlayOneShotSFX(soundGroup, ship.transform());
}

// No target is passed for events that name no other ship. A ship without messages registers
// nothing.
void Register(const ActorLogicBoat& ship, eSyncDataBoat event, std::optional<int> target = {}) {
    if (ship._pActorMsgsBoat()) ship._pActorMsgsBoat()->RegisterSyncableDataChange(int(event), true, target);
}

}  // namespace

// ---- for the own ship ----

bool AbilityBattenDown::Activate() {
    if (!AbilityActive::Activate()) return false;
    ActorLogicBoat& ship = *_actorBoatOwner;
    // The ability's number is a share here: 0.25 of a maximum of 400 adds 100.
    ship._pHealth(ship._pHealth() + ship._pHealthMax() * _data->_pUniqueData());
    ship.ShowHealing();
    PlaySound(ship, "GAME_ABILITY_BATTENDOWN");
    return true;
}

bool AbilityHeaveHo::Activate() {
    if (!AbilityActive::Activate()) return false;
    PlaySound(*_actorBoatOwner, "GAME_ABILITY_HEAVEHO");
    return true;
}

float AbilityLetLoose::_pTimeActive() const {
    const ControllerPowerUps* const powerUps = RankedPowerUps();
    return powerUps ? powerUps->_pTimeRampage() : AbilityActive::_pTimeActive();
}
bool AbilityLetLoose::Activate() {
    if (!AbilityActive::Activate()) return false;
    // At zero, the first shot is due in the first update, and every run begins to port.
    _timeTillNextFire = 0;
    _nextSide = eBoatSides::PORT;
    return true;
}
void AbilityLetLoose::UpdateActive() {
    // Counted in the ship's own time: at a time scale of 0.5 the shots come 0.4 seconds apart.
    _timeTillNextFire -= Time::Delta() * _actorBoatOwner->_pTimeScale();
    if (_timeTillNextFire <= 0) {
        // The time runs on for who dives, sleeps or is frozen.
        if (_actorBoatOwner->_pIsAllowedToFireCannons()) _actorBoatOwner->FireRandomHeaveHoCannon(_nextSide);
        // Set anew, not added to, so a long frame gives one shot and never a burst to catch up.
        // With frames of 0.15 seconds a shot falls due in every second one. The side changes even
        // when the shot was held back.
        _timeTillNextFire = TIME_BETWEEN_FIRE;
        _nextSide = _nextSide == eBoatSides::PORT ? eBoatSides::STARBOARD : eBoatSides::PORT;
    }
    AbilityActive::UpdateActive();
}

bool AbilityDiveDiveDive::Activate() {
    if (!AbilityActive::Activate()) return false;
    _actorBoatOwner->Object().Layer = GlobalDefines::LAYER_SUBMARINE;
    return true;
}
void AbilityDiveDiveDive::Deactivate() {
    AbilityActive::Deactivate();
    // The owner may be gone by now, hence the test. The layer goes back to the fixed one for
    // ships, not to whichever it had before.
    if (_actorBoatOwner) _actorBoatOwner->Object().Layer = GlobalDefines::LAYER_BOAT;
}

void AbilityShipShape::Tick() {
    if (!_pValidToRun()) return;
    ActorLogicBoat& ship = *_actorBoatOwner;
    // It starts at zero, so the first healing comes with the first valid tick, and then one for
    // each second of the ship's own time.
    _timer -= Time::Delta() * ship._pTimeScale();
    if (_timer > 0) return;
    _timer = TIME_BETWEEN_HEAL;
    ship._pHealth(ship._pHealth() + ship._pHealthMax() * _data->_pUniqueData());
}

void AbilityReinforceHull::_pActorBoatOwner(ActorLogicBoat* value) {
    AbilityPassive::_pActorBoatOwner(value);
    // Here the number is health, not a share: 200 adds 50 when the ship is assigned. Null merely
    // passes through to the base.
    if (value && _data) value->_pHealth(value->_pHealth() + _data->_pUniqueData() * 0.25f);
}

// ---- shots ----

void AbilityDragonsBreath::Tick() {
    // Runs down before the other tests, so the wait goes on while nobody is ahead. Once over, it
    // stays ready until a threat shows at the bow.
    if (_timer > 0) _timer -= Time::Delta();
    if (_timer > 0 || !_data || !_actorBoatOwner) return;
    ActorLogicBoat& ship = *_actorBoatOwner;
    const KnowledgeSystemBoat* const knowledge = ship._pBrainBoat() ? ship._pBrainBoat()->_pKnowledgeBoat() : nullptr;
    if (!knowledge || !knowledge->_pHasBowThreat()) return;
    // The wait begins before the targets are gone through, so a breath is spent even if none of
    // them can be hurt.
    _timer = _data->_pUniqueData2();
    Register(ship, eSyncDataBoat::ENGAGED_DRAGONS_BREATH);
    if (ship._pActorVisBoat()) ship._pActorVisBoat()->OnEngagedDragonsBreath();
    for (const ActorProjectInRange& seen : knowledge->_pAllActorsVisibleFromBow()) {
        const ActorLogicProject* const actor = seen._actorLogicProject.Get();
        if (actor && actor->_pActorMessages() && actor->_pAllegiance() != ship._pAllegiance() &&
            !actor->_pIsImmuneToDamage())
            actor->_pActorMessages()->MessageSend_AllInstances_TakeDamage(_data->_pUniqueData(), ship._pIdActor(),
                                                                          int(eDamageTypeProject::GAS));
    }
}

bool AbilityTargeted::Activate() {
    if (!_pValidToRun()) return false;
    ActorLogicBoat& ship = *_actorBoatOwner;
    if (!ship._pBrainBoat() || !ship._pBrainBoat()->_pHasTargetValid()) return false;
    const TargetInfo& info = ship._pBrainBoat()->_pTargetInfo();
    // The order matters: AbilityActive::Activate() comes last, so that a target which is too far
    // off, or isn't a ship, doesn't start the ability. The cast also rules out a null target,
    // which the lines below rely on.
    if (info._distToTarget > _data->_pUniqueData() || !dynamic_cast<ActorLogicBoat*>(info._actorTarget.Get()) ||
        !AbilityActive::Activate())
        return false;

    const int target = info._actorTarget->_pIdActor();
    ActorVisualBoat& visual = *ship._pActorVisBoat();
    switch (_type) {
        case eAbility::SOUND_WAVES:
            Register(ship, eSyncDataBoat::SPLINTER_SHOT_ID, target);
            visual.OnSplinterShotRequest(target);
            Deactivate();  // it takes no time
            break;
        case eAbility::METEOR_SHOWER:
            Register(ship, eSyncDataBoat::METEOR_CALL, target);
            visual.OnMetorCallRequest(target);
            Deactivate();
            break;
        case eAbility::BLUNDERBUSS:
            Register(ship, eSyncDataBoat::BLUNDERBUSS_SHOT_ID, target);
            visual.OnAbilityBlunderBussFire(target);
            break;
        // Whatever isn't BURN_EM is registered as BADEMEDICINE_SHOT_ID here, so a further type
        // with an event of its own needs its own case.
        default:
            Register(ship,
                     _type == eAbility::BURN_EM ? eSyncDataBoat::BURNEM_SHOT_ID : eSyncDataBoat::BADEMEDICINE_SHOT_ID,
                     target);
            visual.OnAbilityCannonShotRequest(target, _type);
            break;
    }
    return true;
}

bool AbilitySirenScream::Activate() {
    if (!AbilityActive::Activate()) return false;
    Register(*_actorBoatOwner, eSyncDataBoat::SCREAMED);
    _actorBoatOwner->_pActorVisBoat()->OnSirenScream();
    return true;
}

bool AbilityTurret::Activate() {
    if (!AbilityActive::Activate()) return false;
    Register(*_actorBoatOwner, eSyncDataBoat::SPAWN_TURRET);
    _actorBoatOwner->_pActorVisBoat()->SpawnTurret(true);
    return true;
}

// ---- links ----

bool AbilityLinked::IsEnemy(const ActorLogicBoat& ship) const {
    return !ship._pIsDead() && !ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING) &&
           ship._pAllegiance() != _actorBoatOwner->_pAllegiance();
}

bool AbilityLinked::Activate() {
    if (!_pValidToRun()) return false;
    // The search comes first: without a target the base isn't asked, and the ability doesn't
    // start.
    ActorLogicBoat* const target = FindTarget();
    if (!target || !AbilityActive::Activate()) return false;
    if (!_pIsActive()) return true;  // it takes no time, and nobody would end the link
    _target = target;
    Tell(target->_pIdActor());
    return true;
}
void AbilityLinked::Deactivate() {
    AbilityActive::Deactivate();
    _target = nullptr;
    // Told after _target is cleared; -1 takes back the id that Activate() gave.
    if (_actorBoatOwner) Tell(-1);
}

void AbilityLifeSteal::Tell(int idActorTarget) {
    Register(*_actorBoatOwner, eSyncDataBoat::LIFESTEAL_TARGET_ID, idActorTarget);
    _actorBoatOwner->_pActorVisBoat()->OnLifeStealTargetChange(idActorTarget);
}

ActorLogicBoat* AbilityLifeSteal::FindTarget() const {
    const ActorLogicBoat& ship = *_actorBoatOwner;
    auto near =
        ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), _data->_pUniqueData(), true, {ship._pIdActor()});
    SortNearestFirst(near);
    // Sorted nearest first and walked from the back, so the farthest that qualifies wins. The
    // index is tested before it is lowered: three ships give 2, 1, 0, and an empty list ends at
    // once.
    for (size_t i = near.size(); i-- > 0;) {
        ActorLogicBoat* const other = near[i]._actorLogicBoat.Get();
        if (other && IsEnemy(*other) && !other->_pIsImmuneToDamage()) return other;
    }
    return nullptr;
}

void AbilityLifeSteal::UpdateActive() {
    const float range = _data->_pUniqueData();
    // The same conditions as in the search, asked again each frame, since the other may dive, die
    // or sail off. A broken link ends the ability; it doesn't look for another ship. Squares are
    // compared, which saves a root.
    const bool holds = _target && _target->_pIsInUse() && IsEnemy(*_target) && !_target->_pIsImmuneToDamage() &&
                       (_target->_pPosition() - _actorBoatOwner->_pPosition()).LengthSqr() < range * range;
    if (holds) AbilityLinked::UpdateActive();
    else Deactivate();
}

void AbilityWeighAnchor::Tell(int idActorTarget) {
    Register(*_actorBoatOwner, eSyncDataBoat::WEIGH_ANCHOR_TARGET_ID, idActorTarget);
    _actorBoatOwner->_pActorVisBoat()->OnWeighAnchorTargetSet(idActorTarget);
}

ActorLogicBoat* AbilityWeighAnchor::FindTarget() const {
    const ActorLogicBoat& ship = *_actorBoatOwner;
    auto near =
        ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), _data->_pUniqueData(), true, {ship._pIdActor()});
    SortNearestFirst(near);
    for (const ActorBoatInRange& found : near) {
        ActorLogicBoat* const other = found._actorLogicBoat.Get();
        // These tests are made once, at the start. Unlike the life steal, this class has no
        // UpdateActive() that breaks the link when the other gets away.
        if (!other || !IsEnemy(*other) || !other->_pIsTargetable() ||
            (ship._pAssignedToBotUser() && other->_pActorDataBoat()->_pIsZombie()))
            continue;
        const Vec3 from = ship._pTargetPos(), way = other->_pTargetPos() - from;
        // The ray is as long as the way to the other ship, so an island behind it doesn't count.
        // If one lies between, the next nearest is tried.
        if (!Physics::Ray(from, way, way.Length(), uint32_t(GlobalDefines::LAYERMASK_ISLANDS), Triggers::Ignore))
            return other;
    }
    return nullptr;
}
