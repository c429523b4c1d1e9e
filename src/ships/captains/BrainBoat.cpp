/*
 * Sets up the brain of a ship: it takes typed references to the owner and the knowledge, reads the
 * interest in chests from the blueprint and lists behaviours by name. It also passes a request for
 * manual fire on to the attack behaviour.
 */
#include "ships/captains/BrainBoat.h"

#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/BehaveBoatAttackAllFire.h"
#include "ships/captains/BehaveBoatMiscAbilityUse.h"
#include "ships/captains/BehaveBoatMiscPeripheralVision.h"
#include "ships/captains/BehaveBoatMoveEngage.h"
#include "ships/captains/BehaveBoatMoveEnterArena.h"
#include "ships/captains/BehaveBoatMoveEvade.h"
#include "ships/captains/BehaveBoatMoveGoToDestination.h"
#include "ships/captains/BehaveBoatMoveRoam.h"
#include "ships/captains/BehaveBoatMoveToChestIsland.h"
#include "ships/captains/BehaveBoatMoveToShop.h"
#include "ships/captains/BehaveBoatRoot.h"
#include "ships/captains/KnowledgeSystemBoat.h"

// Registered at load, so the factory can build this brain from its name alone.
RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainBoat>("BrainBoat");
})

BrainBoat::BrainBoat(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainVessel(owner, blueprint), _actorBoatOwner(OwnerAs<ActorLogicBoat>("BrainBoat")) {}

void BrainBoat::Initialise() {
    BrainVessel::Initialise();
    _knowledgeBoat = KnowledgeAs<KnowledgeSystemBoat>("BrainBoat");
}

void BrainBoat::PopulateDataFromBlurprint() {
    BrainVessel::PopulateDataFromBlurprint();
    // Without an entry the interest is 0, and a captain with a target then never leaves it for a
    // chest, as no draw falls below 0.
    _chanceOfInterestInChest = ReadFromBlueprint("ChestInterestChance", 0);
}

std::span<const BrainProject::Behaviour> BrainBoat::Behaviours() const {
    // Static because the span returned only points at the array, which must outlive the call.
    static constexpr Behaviour all[] = {
        Kind<BehaveBoatRoot>("BOAT_ROOT"),
        Kind<BehaveBoatMoveRoam>("BOAT_MOVE_ROAM"),
        Kind<BehaveBoatMoveEngage>("BOAT_MOVE_ENGAGE"),
        Kind<BehaveBoatMoveEnterArena>("BOAT_MOVE_ENTER_ARENA"),
        Kind<BehaveBoatMoveEvade>("BOAT_MOVE_EVADE"),
        Kind<BehaveBoatMoveGoToDestination>("BOAT_MOVE_GOTO_DEST"),
        Kind<BehaveBoatMoveToChestIsland>("BOAT_MOVE_TO_CHEST"),
        Kind<BehaveBoatMoveToShop>("BOAT_MOVE_TO_SHOP"),
        Kind<BehaveBoatAttackAllFire>("BOAT_ATTACK_ALL_FIRE"),
        Kind<BehaveBoatMiscPeripheralVision>("BOAT_MISC_PERIPHERAL_VISION"),
        Kind<BehaveBoatMiscAbilityUse>("BOAT_ABILITY_USE"),
    };
    return all;
}

void BrainBoat::RequestManualFire() {
    BehaveBase* const attack = GetCurrentBehaviourOfType(eBType::ATTACK);
    // The id is compared before the cast, since the attack slot may hold another behaviour; the
    // request is then dropped.
    if (attack && attack->_pBehaviourType() == BehaveBoatAttackAllFire::ID)
        static_cast<BehaveBoatAttackAllFire*>(attack)->RequestManualFire();
}
