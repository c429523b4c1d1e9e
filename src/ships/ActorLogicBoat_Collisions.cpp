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
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

using namespace GlobalDefines;

void ActorLogicBoat::UpdateCollisions() {
    if (!_pIsAlive()) return;
    const bool dives = _actorDataBoat->CheckFlagBoat(eBoatFlags::DIVING);
    const int count = Physics::Overlap(_pPosition(), _actorDataBoat->_pSphereCastRadius(),
                                       uint32_t(dives ? LAYERMASK_SHIP_COLLISION_DIVING : LAYERMASK_SHIP_COLLISION),
                                       Triggers::Count, _collisions);
    _voyage.island = nullptr;
    bool canHop = false, touchesAnything = false;
    for (int i = 0; i < count; ++i) {
        const Collider* const collider = _collisions[size_t(i)].Get();
        if (!collider || &collider->Object() == &Object()) continue;
        touchesAnything = true;
        SceneObject& touched = collider->Object();
        if (touched.Layer == LAYER_BOAT_TRIGGER) {
            canHop |= TouchTrigger(touched);
            continue;
        }
        if (touched.Layer == LAYER_BOAT) {
            ActorLogicBoat* const other = touched.Get<ActorLogicBoat>();
            if (other && other->_pIsAlive() && !other->_pIsInVisibleToRemotes()) PushApart(*other);
            continue;
        }
        _voyage.island = touched.Get<AvoidableBase>();
        if (_voyage.island) TouchIsland();
    }
    if (!touchesAnything) _state.chestShopTimer = 0;
    _voyage.timeRoundIsland -= Time::Delta();
    SailRoundIsland();
    if (canHop != _actorDataBoat->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP))
        _actorDataBoat->SetFlagBoat(eBoatFlags::CAN_ISLAND_HOP, canHop);
}

// The player's ship holds its course; the other one gives way, as far as this machine sees it. Nobody gives way farther
// than the hulls are too close, or they would tremble.
void ActorLogicBoat::PushApart(ActorLogicBoat& other) {
    const Vec3 toOther = Extensions::Level(other._pPosition() - _pPosition()).Normalised();
    const float berth = _actorDataBoat->_pSphereCastRadius();
    const auto hull = Physics::Ray(_pPosition(), toOther, 2 * berth, 1u << LAYER_BOAT, Triggers::Count);
    const float tooClose = hull ? std::max(berth - hull->distance, 0.f) : berth;  // none: it lies within
    ActorLogicBoat& pushed = _pIsPlayer() ? other : *this;
    const float way = std::min(pushed._voyage.speed * Time::Delta(), tooClose);
    pushed._pPosition(pushed._pPosition() + toOther * (_pIsPlayer() ? way : -way));
    if (!_pIsPlayer() || !_actorVisBoat) return;
    if (other._pActorVisBoat()) _actorVisBoat->BumpInto(*other._pActorVisBoat());
    _actorVisBoat->OnCollision();
}

// Answers whether a pirate can go ashore here.
bool ActorLogicBoat::TouchTrigger(SceneObject& trigger) {
    if (ControllerIslandShop* const shop = trigger.Get<ControllerIslandShop>()) {
        SellAt(*shop);
        return false;  // the dock beside it stays the last one
    }
    _hoppableIslandTrig = trigger.Get<TriggerDockForHop>();
    const Ref<ControllerIslandHop> island = _hoppableIslandTrig ? _hoppableIslandTrig->_pHoppableIsland() : nullptr;
    const GameModeData* const rules = SeaMatch::_pRuleData();
    return SeaMatch::_pGamePlayActive() && island && !island->_pIsLocked() && rules && rules->_pHasIslandGameplay;
}

void ActorLogicBoat::SellAt(ControllerIslandShop& shop) {
    _state.chestShopTimer = _pNumChests() > 0 ? _state.chestShopTimer + Time::Delta() : 0;
    if (_state.chestShopTimer <= _timeToSellChest) return;
    _state.chestShopTimer = 0;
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
    // One that shoves ships off does so at once: the way round the island before would lead across it.
    const bool isShoved = _voyage.island != _voyage.coast && _voyage.island->_pIsTreasureIsland();
    if (_state.knockbackPos != Vec3()) {
        _state.knockbackPos = {};
        _voyage.timeRoundIsland = -TIME_COLLISION_RESOLIVE;
    } else if (_voyage.timeRoundIsland > -TIME_COLLISION_RESOLIVE && !isShoved) {
        return;
    }
    const AvoidableIsland* const island = _voyage.island->_pIslandData();
    if (!island || !BeginWayRound(*island, TIME_COLLISION_RESOLIVE)) return;
    _voyage.coast = _voyage.island;
    if (_pIsPlayer() && _actorVisBoat) _actorVisBoat->OnCollision();
}

// Off the coast it heads for it again, and is back in the next frame: it is held and let go gently, or it would tremble.
void ActorLogicBoat::SailRoundIsland() {
    constexpr float Gentle = 0.1f, Least = 0.05f;  // seconds; of the share
    const bool touches = _voyage.island && _voyage.island->_pIslandData();
    float& share = _voyage.shareAlongCoast;
    share += (float(touches) - share) * (1 - std::exp(-Time::Delta() / Gentle));
    const bool isShovedOff = _voyage.coast && _voyage.coast->_pIsTreasureIsland();  // past any coast beside it
    if (touches && !isShovedOff) _voyage.coast = _voyage.island;
    else if (!touches && share < Least) _voyage.coast = nullptr;
    const AvoidableIsland* const island = _voyage.coast ? _voyage.coast->_pIslandData() : nullptr;
    const bool isThrown = _state.knockbackPos != Vec3();
    if (!island || isThrown) return;
    // One that rises from the sea shoves ships off.
    const bool isShoved =
        _voyage.coast->_pIsTreasureIsland() && SeaMatch::Get() && SeaMatch::Get()->HasTreasureIsland();
    const float timeLeft = _voyage.timeRoundIsland;
    if (!isShoved && timeLeft <= 0) return;
    SailAlongCoast(*island, isShoved ? _actorDataBoat->_pSpeedMax() : _voyage.speed, 3, 2, share);
    if (!touches) _voyage.timeRoundIsland = timeLeft;  // only on the coast does it end early
}

// ---- the battle area ----

void ActorLogicBoat::UpdateBoundary() {
    const bool isOver = DoesBoundaryHurt() && !SeaMatch::_pGamePlayActive();  // whoever has won out there stays
    if (_pIsDead() || isOver || _pPosition().LengthSqr() <= ControllerBattleArea::_pRadiusCurrentSqrd()) {
        _state.timeOutsideBoundary = 0;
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
    return rules && rules->_pIsBoundaryPain;
}

void ActorLogicBoat::SufferOutside() {
    if (!_actorDataBoat->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS))
        _actorDataBoat->SetFlagBoat(eBoatFlags::OUT_OF_BOUNDS, true);
    _state.timeOutsideBoundary += Time::Delta();
    if (_state.timeOutsideBoundary < _timeBeforeBoundaryPain) return;
    const float perSecond =
        GameData::_pInstance()->_damagePerSecondOutOfBounds * float(ControllerBattleArea::_pStepsShrunken());
    TakeDamage(perSecond * Time::Delta(), _pTargetPos(), Vec3::Up(), _pIdActor(), false,
               int(eDamageTypeProject::STORM));
}

void ActorLogicBoat::HoldWithin(float radius) {
    _pPosition(_pPosition().Normalised() * radius);
    _state.knockbackPos = {};  // it would never get there
}
