// What a ship's hull touches, and the edge of the sea.
#include "actors/MatchDisplay.h"
#include "actors/eDamageType.h"
#include "ai/AvoidableIsland.h"
#include "engine/core/PlaneExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"
#include "islands/TriggerDockForHop.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "progression/Moments.h"
#include "progression/Reward.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"
#include "ships/WideBerth.h"
#include "weather/ControllerBattleArea.h"

using namespace GlobalDefines;

void ActorLogicBoat::UpdateCollisions() {
    if (!_pIsAlive()) return;
    _voyage.island = nullptr;
    const bool canHop = TouchAllAround();
    FeelLand();
    GlideOffShips();
    if (_pIsPlayer()) RememberCoast();
    _voyage.timeRoundIsland -= Time::Delta();
    SailRoundIsland();
    StayAfloat();
    if (canHop != _actorDataBoat->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP))
        _actorDataBoat->SetFlagBoat(eBoatFlags::CAN_ISLAND_HOP, canHop);
}

// Answers whether a pirate can go ashore here.
bool ActorLogicBoat::TouchAllAround() {
    const bool dives = _actorDataBoat->CheckFlagBoat(eBoatFlags::DIVING);
    const int count = Physics::Overlap(_pPosition(), _actorDataBoat->_pSphereCastRadius(),
                                       uint32_t(dives ? LAYERMASK_SHIP_COLLISION_DIVING : LAYERMASK_SHIP_COLLISION),
                                       Triggers::Count, _collisions);
    bool canHop = false, touchesAnything = false;
    for (int i = 0; i < count; ++i) {
        const Collider* const collider = _collisions[size_t(i)].Get();
        if (!collider || &collider->Object() == &Object()) continue;
        touchesAnything = true;
        SceneObject& touched = collider->Object();
        if (touched.Layer == LAYER_BOAT_TRIGGER) {
            canHop |= TouchTrigger(touched);
        } else if (touched.Layer == LAYER_BOAT) {
            ActorLogicBoat* const other = touched.Get<ActorLogicBoat>();
            if (other && other->_pIsAlive()) WideBerth::Collide(*this, *other);
        } else if (const Ref<AvoidableBase> island = touched.Get<AvoidableBase>()) {
            _voyage.island = island;
            TouchIsland();
        }
    }
    if (!touchesAnything) _chestShopTimer = 0;
    return canHop;
}

void ActorLogicBoat::GlideOffShips() {
    constexpr float Swing = 60;  // degrees a second, each second, for each metre a second: its bow turns off, too
    const Vec3 clear = WideBerth::GlideOff(*this);
    if (clear == Vec3()) return;
    _pPosition(_pPosition() + clear * Time::Delta());
    _voyage.angularVelocity += Swing * Time::Delta() * Dot(_pRight(), clear);
}

// It helps the captain's hand off it.
void ActorLogicBoat::RememberCoast() {
    const AvoidableIsland* const land = _voyage.island ? _voyage.island->_pIslandData() : nullptr;
    const AvoidancePoint* const coast = land ? land->GetWpByIndex(land->GetWpIndexClosestToPos(_pPosition())) : nullptr;
    if (!coast) return;
    _voyage.offLand = coast->_pNormalOfCollider();
    _voyage.byLandAt = Time::Now();
}

// Only one at a time: pressed between two it would fly off.
void ActorLogicBoat::Shove(Vec3 velocity) {
    constexpr float Gentle = 3;  // metres a second
    if (_voyage.shove.Length() < Gentle) _voyage.shove = velocity;
}

// Answers whether a pirate can go ashore here.
bool ActorLogicBoat::TouchTrigger(SceneObject& trigger) {
    _hoppableIslandTrig = trigger.Get<TriggerDockForHop>();
    const Ref<ControllerIslandHop> island = _hoppableIslandTrig ? _hoppableIslandTrig->_pHoppableIsland() : nullptr;
    const GameModeData* const rules = SeaMatch::_pRuleData();
    if (SeaMatch::_pGamePlayActive() && island && !island->_pIsLocked() && rules && rules->_pHasIslandGameplay)
        return true;
    if (ControllerIslandShop* const shop = trigger.Get<ControllerIslandShop>()) SellAt(*shop);
    return false;
}

void ActorLogicBoat::SellAt(ControllerIslandShop& shop) {
    _chestShopTimer = _pNumChests() > 0 ? _chestShopTimer + Time::Delta() : 0;
    if (_chestShopTimer <= _timeToSellChest) return;
    _chestShopTimer = 0;
    if (_actorVisBoat) shop.SetUpSalesProcedureWithBoat(*_actorVisBoat, 1);
    const std::vector<Reward> rewards = CashInChest();
    if (!_pIsPlayer()) return;
    Moments::_OnChestSold();
    Start(ShowRewards(rewards));
}

Routine ActorLogicBoat::ShowRewards(std::vector<Reward> rewards) {
    co_await Seconds(1.5f);
    MatchDisplay::Get()->ShowShopRewards(rewards);
}

// ---- islands ----

void ActorLogicBoat::TouchIsland() {
    if (_plight->_now.knockbackPos != Vec3()) {
        _plight->_now.knockbackPos = {};
        _voyage.timeRoundIsland = -TIME_COLLISION_RESOLIVE;
    } else if (_voyage.timeRoundIsland > -TIME_COLLISION_RESOLIVE) {
        return;
    }
    const AvoidableIsland* const island = _voyage.island->_pIslandData();
    if (!island || !BeginWayRound(*island, TIME_COLLISION_RESOLIVE)) return;
    if (_pIsPlayer() && _actorVisBoat) _actorVisBoat->OnCollision();
}

void ActorLogicBoat::SailRoundIsland() {
    const AvoidableIsland* const island = _voyage.island ? _voyage.island->_pIslandData() : nullptr;
    if (!island) return;
    // One that rises from the sea shoves ships off.
    const bool isShoved =
        _voyage.island->_pIsTreasureIsland() && SeaMatch::Get() && SeaMatch::Get()->HasTreasureIsland();
    if (isShoved || _voyage.timeRoundIsland > 0)
        SailAlongCoast(*island, isShoved ? _actorDataBoat->_pSpeedMax() : _voyage.speed, 3, 2);
}

// None: it is afloat. So many metres off it counts as touched, too.
static Ref<Collider> LandUnder(const HullShape& hull, float off = 0) {
    std::array<Ref<Collider>, 8> touched;
    const int count = Physics::OverlapCapsule(hull.Aft(), hull.Fore(), hull.halfWidth + off,
                                              uint32_t(LAYERMASK_ISLANDS), Triggers::Ignore, touched);
    for (const Ref<Collider>& land : std::span(touched).first(size_t(count)))
        if (land->Object().Get<AvoidableBase>()) return land;
    return nullptr;
}

HullShape ActorLogicBoat::Hull() const {
    constexpr float Least = 1.2f;  // metres to each side
    const Vec2 forward = _pForward2D();
    HullShape hull = _actorVisBoat ? _actorVisBoat->Shape() : HullShape{};
    if (hull.halfWidth < Least)
        hull = {
            _pPosition(), {forward.x, 0, forward.y}, Least, std::max(hull.bow, Least), std::min(hull.stern, -Least)};
    return hull;
}

// Its bow may be there long before the rest.
void ActorLogicBoat::FeelLand() {
    constexpr float Close = 0.2f;  // metres
    if (_voyage.island) return;
    const Ref<Collider> land = LandUnder(Hull(), Close);
    _voyage.island = land ? land->Object().Get<AvoidableBase>() : nullptr;
    if (_voyage.island) TouchIsland();
}

// Whatever pushes, draws or steers a ship: no part of its hull goes over land. It slides along the coast; caught in a
// corner, it is hauled off.
void ActorLogicBoat::StayAfloat() {
    constexpr float Leap = 5, Deep = 1;  // metres: it was put elsewhere; it can't be shoved off at once
    constexpr float Patience = 1, Hauls = 5, Slow = 1.5f;  // seconds; metres a second
    constexpr int Rounds = 4;                              // between two coasts, or round a corner
    const Vec3 before = _voyage.afloatAt, place = _pPosition();
    const AvoidableIsland* const island = _voyage.island ? _voyage.island->_pIslandData() : nullptr;
    HullShape hull = Hull();
    int round = 0;
    for (Ref<Collider> land; island && round < Rounds && (land = LandUnder(hull)); ++round)
        hull.place += Extensions::Level(Physics::WayOut(hull.Aft(), hull.Fore(), hull.halfWidth, *land)) * 1.01f;
    const bool isAground = round > 0, hasWay = Distance(hull.place, before) > Slow * Time::Delta();
    _voyage.heldFor = std::max(_voyage.heldFor + Time::Delta() * (isAground && !hasWay ? 1 : -0.5f), 0.f);
    if (isAground) {
        const AvoidancePoint* const coast = island->GetWpByIndex(island->GetWpIndexClosestToPos(before));
        const bool isCaught = round == Rounds || _voyage.heldFor > Patience || Distance(place, hull.place) > Deep;
        const Vec3 from = Distance(place, before) < Leap ? before : place;
        const Vec3 free = coast ? coast->_pPosWp() + coast->_pDirFromRoot() * hull.bow : hull.place;
        _pPosition(isCaught ? MoveTowards(from, free, Hauls * Time::Delta()) : hull.place);
        if (_voyage.timeRoundIsland <= 0) BeginWayRound(*island, TIME_COLLISION_RESOLIVE);
        const Vec3 off = hull.place - place;
        if (_actorVisBoat && Time::Delta() > 0) _actorVisBoat->BumpInto(off.Normalised(), off.Length() / Time::Delta());
    }
    _voyage.afloatAt = _pPosition();
}

// ---- the battle area ----

void ActorLogicBoat::UpdateBoundary() {
    if (_pIsDead() || _pPosition().LengthSqr() <= ControllerBattleArea::_pRadiusCurrentSqrd()) {
        _plight->_now.timeOutsideBoundary = 0;
        if (_actorDataBoat->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS))
            _actorDataBoat->SetFlagBoat(eBoatFlags::OUT_OF_BOUNDS, false);
    } else if (DoesBoundaryHurt()) {
        SufferOutside();
    } else if (ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pIsSetup()) {
        HoldWithin(ControllerBattleArea::_pRadiusCurrent());
    }
    if (_pPosition().LengthSqr() >= BOUNDARY_MAX_SIZE_SQRD) HoldWithin(BOUNDARY_MAX_SIZE);
}

bool ActorLogicBoat::DoesBoundaryHurt() {
    const GameModeData* const rules = SeaMatch::_pRuleData();
    return SeaMatch::_pGamePlayActive() && rules && rules->_pIsBoundaryPain;
}

void ActorLogicBoat::SufferOutside() {
    if (!_actorDataBoat->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS))
        _actorDataBoat->SetFlagBoat(eBoatFlags::OUT_OF_BOUNDS, true);
    _plight->_now.timeOutsideBoundary += Time::Delta();
    if (_plight->_now.timeOutsideBoundary < _timeBeforeBoundaryPain) return;
    const float perSecond =
        GameData::_pInstance()->_damagePerSecondOutOfBounds * float(ControllerBattleArea::_pStepsShrunken());
    TakeDamage(perSecond * Time::Delta(), _pTargetPos(), Vec3::Up(), _pIdActor(), false,
               int(eDamageTypeProject::STORM));
}

void ActorLogicBoat::HoldWithin(float radius) {
    _pPosition(_pPosition().Normalised() * radius);
    _plight->_now.knockbackPos = {};  // it would never get there
}
