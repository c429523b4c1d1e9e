/*
 * Decides what a bot's pirate does ashore. In each physics step the root picks one of two
 * movements, fetching the chest or going home, and pushes it unless it is there already. The
 * attack runs on a timer of its own, and strikes a rival within reach when one of the two carries
 * a chest.
 */
#include "islands/hopper/BehaveHopperRoot.h"

#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/BehaveHopperMove.h"
#include "match/ControllerNetworkGame.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

// Of this island; what somebody carries on the next one is none of his business.
bool BehaveHopperRoot::_pHasChestToGetTo() const {
    if (!_islandController || !_islandController->_pHasTreasureChest()) return false;
    const ControllerPickupsInArea& area = *_islandController->_pPickupController();
    // A chest already taken is worth the way only while its carrier is the current target. If he
    // is lost from sight, the pirate goes home.
    return !area._pIsChestCollected() || (_pHasTarget() && area._pActorIdCurrentChestOwnerHopper() == _pIdBestTarget());
}

void BehaveHopperRoot::OnFixedUpdate() {
    // Renewed here as well, since physics steps and frame updates don't keep pace with each other.
    _islandController = _actorHopperOwner->_pControllerIsland();
    if (_islandController && _islandController->_pIsTreasureIsland()) return;
    if (!_pHasChest() && _pHasChestToGetTo()) {
        // Without this check every physics step would push another one and start the way afresh.
        if (!Beside<BehaveHopperMoveGatherChest>(eBType::MOVE)) Push<BehaveHopperMoveGatherChest>(eBType::MOVE, true);
    } else if (!Beside<BehaveHopperMoveReturnToShip>(eBType::MOVE))
        Push<BehaveHopperMoveReturnToShip>(eBType::MOVE, true);
}

// ---- blows ----

void BehaveHopperAttack::WaitAgain() { _timerFire = Random::Float(3, 8); }
void BehaveHopperAttack::InitialiseData() {
    BehaveHopper::InitialiseData();
    WaitAgain();
}

void BehaveHopperAttack::OnUpdate() {
    BehaveHopper::OnUpdate();
    if (!_pShouldUpdate() || !ControllerNetworkGame::_pGamePlayActive()) return;
    // It runs on below zero while nobody is in reach: with 5 seconds drawn and a rival arriving
    // after 9, the blow falls at once.
    _timerFire -= Time::Delta();
    const ActorLogicIslandHopper* const rival = _pHopperTarget();
    if (_timerFire > 0 || !rival || !rival->_pIsAlive() || _pTargetInfo()->_distToTarget > REACH) return;
    if (!_pHasChest() && !rival->_pHasChest()) return;
    _actorHopperOwner->_pActorVisIslandHopper()->OnMelee();
    // The blow is shown here in any case; the ship's messages, if there are any, pass it on.
    if (auto* const messages = _actorHopperOwner->_pActorBoatOwner()->_pActorMsgsBoat())
        messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_MELEE), true);
    // Drawn anew only after a blow, so a failed check above costs him no further waiting.
    WaitAgain();
}
