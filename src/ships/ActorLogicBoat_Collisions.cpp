// What a ship's hull touches, and the edge of the sea.
#include "ai/AvoidableIsland.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"
#include "match/ControllerBattleArea.h"
#include "match/ControllerNetworkGame.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/hud/ScreenHUD.h"

using namespace GlobalDefines;

void ActorLogicBoat::UpdateCollisions() {
    if (!_pIsAlive()) return;
    const bool dives = _actorDataBoat->CheckFlagBoat(eBoatFlags::DIVING);
    const int count = Physics::Overlap(_pPosition(), _actorDataBoat->_pSphereCastRadius(),
                                       uint32_t(dives ? LAYERMASK_SHIP_COLLISION_DIVING : LAYERMASK_SHIP_COLLISION),
                                       Triggers::Count, _collisions);
    _islandCollision = nullptr;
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
            if (!other || !other->_pIsAlive()) continue;
            PushApart(*other);
        }
        // Beside another ship there is no room for a way round the island.
        _islandCollision = touched.Get<AvoidableBase>();
        if (_islandCollision) TouchIsland();
    }
    if (!touchesAnything) _chestShopTimer = 0;
    _islandCollisionResolveTimer -= Time::Delta();
    SailRoundIsland();
    if (canHop != _actorDataBoat->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP))
        _actorDataBoat->SetFlagBoat(eBoatFlags::CAN_ISLAND_HOP, canHop);
}

// The player's ship holds its course; the other one gives way, as far as this machine sees it.
void ActorLogicBoat::PushApart(ActorLogicBoat& other) {
    Vec3 toOther = other._pPosition() - _pPosition();
    toOther.y = 0;
    toOther = toOther.Normalised();
    if (!_pIsPlayer()) return _pPosition(_pPosition() - toOther * _speed * Time::Delta());
    other._pPosition(other._pPosition() + toOther * other._speed * Time::Delta());
    if (_actorVisBoat) _actorVisBoat->OnCollision();
}

// Answers whether a pirate can go ashore here.
bool ActorLogicBoat::TouchTrigger(SceneObject& trigger) {
    _hoppableIslandTrig = trigger.Get<TriggerDockForHop>();
    const Ref<ControllerIslandHop> island = _hoppableIslandTrig ? _hoppableIslandTrig->_pHoppableIsland() : nullptr;
    const bool canLand = ControllerNetworkGame::_pGamePlayActive() && island && !island->_pIsLocked();
    if (canLand) {
        const Ref<BaseSeaGameModeRules>& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
        if (rules && rules->_pHasIslandGameplay()) return true;
    }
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
    if (const auto& tutorial = ControllerModularFTUE::_pInstance())
        tutorial->RunFtue(ControllerModularFTUE::eModularFtueIds::MODFTUE_FREESAIL_SHOP);
    Start(ShowRewards(rewards));
}

Routine ActorLogicBoat::ShowRewards(std::vector<Reward> rewards) {
    co_await Seconds(1.5f);
    if (const auto& hud = ScreenHUD::_pInstance()) hud->ShowShopRewards(rewards);
}

// ---- islands: a ship that runs aground sails some way along the ring of points round them ----

void ActorLogicBoat::TouchIsland() {
    if (_knockbackPos != Vec3()) {
        _knockbackPos = {};
        _islandCollisionResolveTimer = -TIME_COLLISION_RESOLIVE;
    } else if (_islandCollisionResolveTimer > -TIME_COLLISION_RESOLIVE) {
        return;
    }
    AvoidableIsland* const island = _islandCollision->_pIslandData();
    const int closest = island ? island->GetWpIndexClosestToPos(_pPosition()) : -1;
    if (closest < 0) return;

    _islandCollisionResolveTimer = TIME_COLLISION_RESOLIVE;
    const AvoidancePoint& point = *island->GetWpByIndex(closest);
    const Vec3 tangent = point._pTangentToIsland();
    _collCw = Dot(tangent, _pForward()) <= 0;
    const bool isPastPoint = (Dot(_pPosition() - point._pPosWp(), tangent) <= 0) == _collCw;
    _collIndex = isPastPoint ? island->WrapIndex(closest, _collCw) : closest;
    if (IsOutside(island->GetWpByIndex(_collIndex)->_pPosWp())) _collCw = !_collCw;
    if (_pIsPlayer() && _actorVisBoat) _actorVisBoat->OnCollision();
}

void ActorLogicBoat::SailRoundIsland() {
    if (!_islandCollision) return;
    // One that rises from the sea shoves ships off.
    const bool isShoved = _islandCollision->_pIsTreasureIsland() && ControllerNetworkGame::_pExists() &&
                          ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    const AvoidableIsland* const island = _islandCollision->_pIslandData();
    if (!(isShoved || _islandCollisionResolveTimer > 0) || !island || !island->GetWpByIndex(_collIndex)) return;

    for (int tries = 0; tries < 25 && IsOutside(island->GetWpByIndex(_collIndex)->_pPosWp()); ++tries)
        _collIndex = island->WrapIndex(_collIndex, _collCw);
    const AvoidancePoint& point = *island->GetWpByIndex(_collIndex);
    const AvoidancePoint& before = *island->GetWpByIndex(island->WrapIndex(_collIndex, !_collCw));

    const float time = Time::Delta() * _timeScale;
    const Vec3 ashore = _pPosition() - _pForward() * _speed * time;  // without this frame's way
    const Vec3 outward = Cross((point._pPosWp() - before._pPosWp()).Normalised(), Vec3::Up()) * (_collCw ? 3 : -3);
    Vec3 course = (point._pPosWp() - ashore).Normalised() + outward;
    course.y = 0;
    course = course.Normalised();
    _pPosition(ashore + course * (isShoved ? _actorDataBoat->_pSpeedMax() : _speed) * time);
    _pRotation(Slerp(_pRotation(), Quat::Look(course), Time::Delta() * _actorDataBoat->_pAngVelDeg() * 2));

    if (IsApproximately(_pPosition(), point._pPosWp(), 1)) _collIndex = island->WrapIndex(_collIndex, _collCw);
    static const float OFF_SHORE = std::cos(65 * DegreesToRadians);
    if (Dot(point._pNormalOfCollider(), _pForward()) > OFF_SHORE) _islandCollisionResolveTimer = 0;
}

// ---- the battle area ----

bool ActorLogicBoat::IsOutside(Vec3 place) {
    return place.LengthSqr() >= ControllerBattleArea::_pRadiusCurrentSqrd();
}

void ActorLogicBoat::UpdateBoundary() {
    if (_pIsDead() || _pPosition().LengthSqr() <= ControllerBattleArea::_pRadiusCurrentSqrd()) {
        _timeOutsideBoundary = 0;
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
    if (!ControllerNetworkGame::_pGamePlayActive()) return false;
    const Ref<BaseSeaGameModeRules>& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    return rules && rules->_pRuleData()._pIsBoundaryPain;
}

void ActorLogicBoat::SufferOutside() {
    if (!_actorDataBoat->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS))
        _actorDataBoat->SetFlagBoat(eBoatFlags::OUT_OF_BOUNDS, true);
    _timeOutsideBoundary += Time::Delta();
    if (_timeOutsideBoundary < _timeBeforeBoundaryPain) return;
    const float perSecond =
        GameData::_pInstance()->_damagePerSecondOutOfBounds * float(ControllerBattleArea::_pStepsShrunken());
    TakeDamage(perSecond * Time::Delta(), _pTargetPos(), Vec3::Up(), _pIdActor(), false, int(eDamageTypeProject::STORM));
}

void ActorLogicBoat::HoldWithin(float radius) {
    _pPosition(_pPosition().Normalised() * radius);
    _knockbackPos = {};  // it would never get there
}
