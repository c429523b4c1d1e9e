/*
 * Keeps the flags of a ship and works out its speed, health, damage and firing time from base
 * values, the user's stats, active abilities and power-ups. OnCreation enters the ship in a list
 * that the searches go through, and OnDestruction takes it out. Setting the user data turns stats
 * into stored additions; abilities and power-ups are asked for with each call. The flags of the
 * ships are also kept joined together, so that effects of ships near by cost little while nobody
 * uses them.
 */
#include "ships/ActorDataBoat.h"

#include <array>
#include <span>

#include "engine/core/Extensions.h"
#include "engine/core/PlaneExtensions.h"
#include "net/UserData.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/pickups/ControllerPowerUps.h"

DESCRIBE(ActorDataBoat, ActorDataProject, _timeFireCool, _timeFireCharge, _damagePerBall, _internalId,
         _sphereCastRadius, _ambientAudio)

using namespace GlobalDefines;

namespace {

// A fraction in spite of its name: 10 points add 0.01, which is 1% of the base speed.
constexpr float STAT_SPEED_PERCENT_PER_STAT = 0.001f;
constexpr float STAT_LIFE_DELTA_PER_STAT = 0.25f;
constexpr float STAT_DAMAGE_DELTA_PER_STAT = 0.02f;

}  // namespace

ActorBoatInRange::ActorBoatInRange(ActorLogicBoat* ship, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat)
    : ActorProjectInRange(ship, dist, dirFromPosToThis, sideOfBoat), _actorLogicBoat(ship) {}

// ---- all ships ----

ActorLogicBoat* ActorDataBoat::FindActorLogicBoat(int idActor) { return _actorLogicBoats.Find(idActor); }
ActorLogicBoat* ActorDataBoat::FindLocalPlayerBoat() {
    return _actorLogicBoats.Find([](const ActorLogicBoat& ship) { return ship._pIsInUse() && ship._pIsPlayer(); });
}

std::map<int, float> ActorDataBoat::GetAllBoatsHealth() {
    // Keyed by user, so of two ships with the same user id the later one in the list counts.
    std::map<int, float> health;
    for (const Ref<ActorLogicBoat>& ship : _pListBoats())
        if (ship) health[ship->_pNetworkIdOfUserInControl()] = ship->_pHealth();
    return health;
}

std::vector<ActorBoatInRange> ActorDataBoat::GetAllBoatsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                    std::initializer_list<int> exclusions) {
    return _actorLogicBoats.FindWithinRange(pos, range, flatRange, exclusions);
}
// Skips ships that cannot be targeted, a filter that GetAllBoatsWithinRange does not ask for.
std::optional<ActorBoatInRange> ActorDataBoat::GetNearestBoatToPos(Vec3 pos, std::initializer_list<int> exclusions) {
    return _actorLogicBoats.FindNearest(pos, exclusions,
                                        [](const ActorLogicBoat& ship) { return ship._pIsTargetable(); });
}

std::vector<Ref<ActorLogicBoat>> ActorDataBoat::GetBoatsTouching(Vec3 place, float radius, size_t mostColliders) {
    // mostColliders must not be above 16, the size of this array. It limits colliders, not ships,
    // so a ship with several uses up several places.
    std::array<Ref<Collider>, 16> colliders;
    const int count = Physics::Overlap(place, radius, uint32_t(GlobalDefines::LAYERMASK_SHIP_COLLISION),
                                       Triggers::Count, std::span(colliders).first(mostColliders));
    std::vector<Ref<ActorLogicBoat>> ships;
    for (int i = 0; i < count; ++i) {
        ActorLogicBoat* const ship =
            colliders[size_t(i)] ? colliders[size_t(i)]->Object().GetAbove<ActorLogicBoat>() : nullptr;
        // On its own machine a diver is out of reach, on a layer of its own: so it is on all.
        if (ship && ship->_pIsInUse() && !ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING))
            Extensions::AddExclusive(ships, Ref<ActorLogicBoat>(ship));
    }
    return ships;
}

// ---- its state ----

void ActorDataBoat::_pFlagsBoat(int value) {
    // A change makes the joined flags stale; they are joined again when next asked for.
    if (std::exchange(_flagsBoat, value) != value) _flagsOfAll.reset();
}
// Flags 1 and 4 on two ships join to 5, so asking for 2 gives false without looking at the ships
// again. True says little: the flag may be the asking ship's own, or that of a ship not in use.
bool ActorDataBoat::HasAnyShip(eBoatFlags flag) {
    if (!_flagsOfAll) {
        _flagsOfAll = 0;
        for (const Ref<ActorLogicBoat>& ship : _pListBoats())
            if (ship && ship->_pActorDataBoat()) *_flagsOfAll |= ship->_pActorDataBoat()->_flagsBoat;
    }
    return *_flagsOfAll & int(flag);
}

void ActorDataBoat::SetFlagBoat(eBoatFlags flag, bool set) {
    // Goes through the setter, which also drops the joined flags.
    _pFlagsBoat(set ? _flagsBoat | int(flag) : _flagsBoat & ~int(flag));
    if (_actorMsgBase) _actorMsgBase->RegisterSyncableDataChange(int(eSyncDataBoat::DATA_FLAGS), false);
}

void ActorDataBoat::ClearFlags() {
    ActorDataProject::ClearFlags();
    _pFlagsBoat(0);
}

int ActorDataBoat::_pTeamId() const { return _pUserData() ? _pUserData()->_pTeamId() : -1; }

// ---- its values ----

void ActorDataBoat::_pUserData(UserData* value) {
    ActorDataProject::_pUserData(value);
    // Stats count from the average, so those below it take away. With 10 points above it agility
    // is 1.01, health gains 2.5 and damage 0.2. The results are stored, so stats that change later
    // need this setter again.
    const auto added = [](float stat, float perPoint) { return (stat - STAT_AVERAGE_VALUE) * perPoint; };
    _agility = value ? 1 + added(value->_pStatSpeed(), STAT_SPEED_PERCENT_PER_STAT) : 1;
    _healthAdded = value ? added(value->_pStatHealth(), STAT_LIFE_DELTA_PER_STAT) : 0;
    _damageAdded = value ? added(value->_pStatDamage(), STAT_DAMAGE_DELTA_PER_STAT) : 0;
}

// Null stands for no effect: the ability is not active, or the ship has no logic yet.
const Ability* ActorDataBoat::Active(eAbility type) const {
    if (!_actorLogicBoat || !_actorLogicBoat->HasAbilityTypeActive(type)) return nullptr;
    return GameData::_pInstance()->GetAbilityDataByInternalId(type).Get();
}

// A ship that nobody sails has neither abilities nor power-ups.
float ActorDataBoat::_pSpeedMax() const {
    if (!_pUserData()) return _speedMoveMax;
    float points = 0;
    for (const eAbility type : {eAbility::SAIL_HO, eAbility::HEAVE_HO})
        if (const Ability* const ability = Active(type)) points += ability->_pUniqueData();
    if (const ControllerPowerUps* const powerUps = _actorLogicBoat ? _actorLogicBoat->_pPowerUps() : nullptr)
        points += powerUps->_pSpeedStatsAdded();
    // Points add to agility instead of multiplying it: base 10, agility 1.01 and 50 points give 10
    // * (1.01 + 0.05) = 10.6, and medicine halves that to 5.3.
    const float speed = _speedMoveMax * (_agility + points * STAT_SPEED_PERCENT_PER_STAT);
    return CheckFlagBoat(eBoatFlags::TAKEN_MEDICINE) ? speed / 2 : speed;
}

// A poor loadout, or one that this machine doesn't know, makes a weak ship; below 1 nothing could sink it.
float ActorDataBoat::_pHealthMax() const {
    if (!_pUserData()) return _healthMaxBase;
    const Ability* const hull = Active(eAbility::REINFORCE_HULL);
    // The hull adds a share of the base: with base 100 and a value of 2 it is 100 * 2 * 0.25 = 50.
    // Stats add a fixed amount, so 2.5 from them makes 152.5 in all.
    const float reinforced = hull ? _healthMaxBase * hull->_pUniqueData() * STAT_LIFE_DELTA_PER_STAT : 0;
    return std::max(_healthMaxBase + _healthAdded + reinforced, 1.f);
}

float ActorDataBoat::_pDamagePerProjectile() const {
    if (!_pUserData()) return _damagePerBall;
    const ControllerPowerUps* const powerUps = _actorLogicBoat ? _actorLogicBoat->_pPowerUps() : nullptr;
    const float points = powerUps ? float(powerUps->_pDamageStatsAdded()) : 0;
    // The same constant works in two ways: points of power-ups raise the base by a share, points
    // of stats add a fixed amount. Base 10, 5 points and 0.2 added give 10 * 1.1 + 0.2 = 11.2.
    // Poor stats cannot bring it below 0.
    return std::max(_damagePerBall * (1 + points * STAT_DAMAGE_DELTA_PER_STAT) + _damageAdded, 0.f);
}

// Good sights make the guns ready sooner.
float ActorDataBoat::SightsFactor() const {
    const Ability* const sights = Active(eAbility::NO_PREY_NO_PAY);
    return sights ? sights->_pUniqueData() : 1;
}
float ActorDataBoat::_pTimeFireCool() const {
    const ControllerPowerUps* const powerUps = _actorLogicBoat ? _actorLogicBoat->_pPowerUps() : nullptr;
    // The factors multiply, and below 1 they shorten the time: 4 * 0.8 * 0.5 = 1.6.
    return _timeFireCool * SightsFactor() * (powerUps ? powerUps->_pFireCoolDownMultiplier() : 1);
}

// ---- what ships near by do to it ----

int ActorDataBoat::CountOthersAtIt(eBoatFlags flag, eAbility type, int& idNearest) const {
    // The joined flags come first, as they spare the walk through the ships in the usual case.
    // idNearest is left as it was when the result is 0, so callers may read it only above 0.
    if (!HasAnyShip(flag) || !_actorLogicBoat || CheckFlagBoat(eBoatFlags::DIVING)) return 0;
    int count = 0;
    float nearestSqr = INFINITE_DISTANCE;
    Ref<Ability> ability;
    for (const Ref<ActorLogicBoat>& other : _pListBoats()) {
        const ActorDataBoat* const data = other ? other->_pActorDataBoat() : nullptr;
        // What counts is another ship of a different allegiance that is in use, alive and has the
        // flag itself.
        if (!data || data == this || !data->CheckFlagBoat(flag) || !other->_pIsInUse() || !other->_pIsAlive() ||
            other->_pAllegiance() == _actorLogicBoat->_pAllegiance())
            continue;
        // Looked up once, at the first ship that qualifies, since its value is the range for all
        // of them.
        if (!ability) ability = GameData::_pInstance()->GetAbilityDataByInternalId(type);
        if (!ability) return 0;
        const float distanceSqr = Extensions::DistXZSqr(_actorLogicBoat->_pPosition(), other->_pTargetPos());
        // Squares are compared to spare the root: a range of 30 is 900, so a ship 20 and 10 away,
        // with 500, is within it.
        if (distanceSqr > ability->_pUniqueData() * ability->_pUniqueData()) continue;
        ++count;
        // Already counted, but not nearer; of two ships equally far the first keeps its place.
        if (distanceSqr >= nearestSqr) continue;
        nearestSqr = distanceSqr;
        idNearest = other->_pIdActor();
    }
    return count;
}

bool ActorDataBoat::AreWeInRangeOfATallTale() const {
    // Needs no value, as nobody reads it here.
    int idNearest;
    return CountOthersAtIt(eBoatFlags::TELLING_TALL_TALE, eAbility::TELL_TALE, idNearest) > 0;
}
int ActorDataBoat::AreWeInRangeOfABananageddon(int& idOfDamageCredit) const {
    // The damage is credited to the nearest of those ships.
    return CountOthersAtIt(eBoatFlags::BANANAGEDDON, eAbility::BANANAGEDDON, idOfDamageCredit);
}

// ---- hooks ----

void ActorDataBoat::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicBoat = Object().Get<ActorLogicBoat>();
    _actorLogicBoats.Add(_actorLogicBoat);
    // The new ship's flags are not in the joined ones yet.
    _flagsOfAll.reset();
}
void ActorDataBoat::OnDestruction() {
    ActorDataProject::OnDestruction();
    _actorLogicBoats.Remove(_actorLogicBoat);
}
