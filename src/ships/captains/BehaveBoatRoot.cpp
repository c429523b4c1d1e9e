/*
 * Picks the moves of a computer's ship by pushing and popping behaviours on its brain. ChooseMove
 * goes down a ladder: back into the arena when too far out, then a shop, then evading, then a
 * thing of interest, and last a fight or a chest island. The first rung that applies decides. Some
 * moves are laid over the present one, others take its place through MoveInstead, and a bot starts
 * roaming again whenever no move is left.
 */
#include "ships/captains/BehaveBoatRoot.h"

#include "ai/BehaveBoatMiscAvoidIslands.h"
#include "ai/navigation/WpMaps.h"
#include "islands/IslandData.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "ships/captains/BehaveBoatMiscAbilityUse.h"
#include "ships/captains/BehaveBoatMiscPeripheralVision.h"
#include "ships/captains/BehaveBoatMoveEngage.h"
#include "ships/captains/BehaveBoatMoveEnterArena.h"
#include "ships/captains/BehaveBoatMoveEvade.h"
#include "ships/captains/BehaveBoatMoveGoToDestination.h"
#include "ships/captains/BehaveBoatMoveRoam.h"
#include "ships/captains/BehaveBoatMoveToChestIsland.h"
#include "ships/captains/BehaveBoatMoveToShop.h"

namespace {

constexpr float REACH_OF_ISLANDS = 100;

float DistanceOnSea(Vec3 a, Vec3 b) { return Vec2{a.x - b.x, a.z - b.z}.Length(); }

}  // namespace

void BehaveBoatRoot::InitialiseData() {
    BehaveBoat::InitialiseData();
    if (_pIsValid()) _timerIslandChoice = _pTimeTillNextIslandCheck();
}

void BehaveBoatRoot::OnFixedUpdate() {
    if (_actorBoatOwner->_pIsPlayer()) return;
    // Comes before ChooseMove, which looks for the lookout in MISC2; a ship without one skips the
    // rungs for evading and for things of interest.
    if (_pIsBot() && !Beside<BehaveBoatMiscPeripheralVision>(eBType::MISC2))
        Push<BehaveBoatMiscPeripheralVision>(eBType::MISC2, true);
    ChooseMove();
    if (!Beside<BehaveBoatMiscAbilityUse>(eBType::MISC3)) Push<BehaveBoatMiscAbilityUse>(eBType::MISC3, true);
}

bool BehaveBoatRoot::_pIsBot() const {
    return _actorBoatOwner->_pAssignedToBotUser() && _actorBoatOwner->_pIsLocalActor();
}

// ---- moves ----

template <class T>
T* BehaveBoatRoot::MoveInstead() {
    // Null also tells the caller not to call GoTo again, so a running errand keeps its target.
    if (Beside<T>(eBType::MOVE)) return nullptr;
    _brainBoatOwner->PopBehaviour(_brainBoatOwner->GetCurrentBehaviourIdFromType(eBType::MOVE), eBType::MOVE);
    T* const below = Beside<T>(eBType::MOVE);
    return below ? below : Push<T>(eBType::MOVE, false);
}

void BehaveBoatRoot::ChooseMove() {
    const bool isLocked = _actorBoatOwner->_pIsLockedInPlace();
    if (!_brainBoatOwner->_pMoveBehaviour()) {
        if (!isLocked && _pIsBot()) StartRoaming();
        return;
    }
    // No new move starts until the lock ends, because the branch above doesn't start roaming on a
    // locked ship either.
    if (isLocked) return _brainBoatOwner->RemoveBehaviour(eBType::MOVE);

    const auto lookout = Beside<BehaveBoatMiscPeripheralVision>(eBType::MISC2);
    if (_actorBoatOwner->_pPos2dNormalised().Length() >= NORM_DIST_MAX) {
        if (!Beside<BehaveBoatMoveEnterArena>(eBType::MOVE)) Push<BehaveBoatMoveEnterArena>(eBType::MOVE, false);
    } else if (const auto shop = FindShop()) {
        if (const auto move = MoveInstead<BehaveBoatMoveToShop>()) move->GoTo(shop);
    } else if (lookout && lookout->_pHasObjectOfAvoidance()) {
        if (Beside<BehaveBoatMoveEvade>(eBType::MOVE)) return;
        if (const auto move = Push<BehaveBoatMoveEvade>(eBType::MOVE, false))
            move->Evade(lookout->_pTransOfAvoidance());
    } else if (lookout && lookout->_pHasObjectOfInterest()) {
        if (Beside<BehaveBoatMoveGoToDestination>(eBType::MOVE)) return;
        if (const auto move = Push<BehaveBoatMoveGoToDestination>(eBType::MOVE, false))
            move->GoTo(lookout->_pTransOfInterest());
        lookout->OnInterestPeaked();
    } else if (!Beside<BehaveBoatMoveGoToDestination>(eBType::MOVE) &&
               !Beside<BehaveBoatMoveToChestIsland>(eBType::MOVE)) {
        ChooseFightOrChest();
    }
}

void BehaveBoatRoot::StartRoaming() {
    Push<BehaveBoatMoveRoam>(eBType::MOVE, true);
    if (!Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1)) Push<BehaveBoatMiscAvoidIslands>(eBType::MISC1, true);
}

void BehaveBoatRoot::ChooseFightOrChest() {
    Vec3 dock;
    const Ref<ControllerIslandHop> island = FindChestIsland(dock);
    bool fights = _pHasTarget();
    // With both at hand the fight goes on until the timer runs out, then one draw decides: at an
    // interest of 0.3, a draw of 0.25 goes for the chest and 0.6 stays with the fight.
    if (fights && island) {
        _timerIslandChoice -= Time::Delta();
        if (_timerIslandChoice <= 0) {
            _timerIslandChoice = _pTimeTillNextIslandCheck();
            fights = Random::Float() >= _brainBoatOwner->_pChanceOfInterestInChest();
        }
    }
    if (fights) MoveInstead<BehaveBoatMoveEngage>();
    else if (island) {
        if (const auto move = MoveInstead<BehaveBoatMoveToChestIsland>()) move->GoTo(dock, island);
    }
}

// ---- islands ----

float BehaveBoatRoot::_pTimeTillNextIslandCheck() const {
    // An interest of 0 gives 10 seconds between draws, 0.7 gives 3, and 1 gives no wait at all.
    return (1 - _brainBoatOwner->_pChanceOfInterestInChest()) * TIME_BETWEEN_CHEST_CONSIDERATION_MAX;
}

bool BehaveBoatRoot::_pHasIslandGame() const {
    const GameModeData* const rules = SeaMatch::_pRuleData();
    // FindShop and FindChestIsland use the IslandData instance without a check of their own, so
    // they must ask here first.
    return rules && rules->_pHasIslandGameplay && IslandData::_pInstance() &&
           !_actorBoatOwner->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE);
}

Ref<ControllerIslandShop> BehaveBoatRoot::FindShop() const {
    if (_actorBoatOwner->_pNumChests() <= 0 || !_pHasIslandGame()) return nullptr;
    Ref<ControllerIslandShop> nearest;
    float least = REACH_OF_ISLANDS;
    for (const auto& shop : IslandData::_pInstance()->_pShops()) {
        // A missing shop counts as 101 away, just beyond reach, so the next test drops it.
        const float distance = shop ? DistanceOnSea(shop->transform().Position(), _pPosition()) : REACH_OF_ISLANDS + 1;
        if (distance > least) continue;
        least = distance;
        nearest = shop;
    }
    return nearest;
}

// Writes dock only along with an island, so the caller may use it only when the result isn't null.
Ref<ControllerIslandHop> BehaveBoatRoot::FindChestIsland(Vec3& dock) const {
    if (!_pHasIslandGame()) return nullptr;
    const auto hopper = _actorBoatOwner->_pActorVisBoat()->_pActorHopper();
    if (!hopper) return nullptr;
    Ref<ControllerIslandHop> nearest;
    float least = REACH_OF_ISLANDS;
    for (const auto& island : IslandData::_pInstance()->_pChestIslands()) {
        if (!island || !island->_pHasTreasureChest() || !island->_pWpMaps() ||
            !island->_pWpMaps()->HasMapForActorType(hopper->_pWpMapNameId()))
            continue;
        const Vec3 closest = island->GetClosetsDockToPos(_pPosition());
        const float distance = DistanceOnSea(closest, _pPosition());
        // An equal distance passes: exactly 100 is still within reach, and of two equally near
        // islands the later one wins.
        if (distance > least) continue;
        least = distance;
        nearest = island;
        dock = closest;
    }
    return nearest;
}
