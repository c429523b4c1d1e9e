/*
 * Registers the boat's brain by name and gives the shared brain code what is special to boats: the
 * owner as a boat, authored angles and chances, and a table of behaviours. BrainProject searches
 * that table to turn a blueprint's name into a number and a number into an object. Calls about
 * firing go on to the attack behaviour or to the ship.
 */
#include "ai/BrainBoat.h"

#include "ai/BehaveBoatAttackAllFire.h"
#include "ai/BehaveBoatMiscAbilityUse.h"
#include "ai/BehaveBoatMiscPeripheralVision.h"
#include "ai/BehaveBoatMoveEngage.h"
#include "ai/BehaveBoatMoveEnterArena.h"
#include "ai/BehaveBoatMoveEvade.h"
#include "ai/BehaveBoatMoveGoToDestination.h"
#include "ai/BehaveBoatMoveRoam.h"
#include "ai/BehaveBoatMoveToChestIsland.h"
#include "ai/BehaveBoatMoveToShop.h"
#include "ai/BehaveBoatRoot.h"
#include "ai/KnowledgeSystemBoat.h"
#include "engine/data/DataBlueprint.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorLogicBoat.h"

RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainBoat>("BrainBoat");
})

BrainBoat::BrainBoat(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainProject(owner, blueprint), _actorBoatOwner(OwnerAs<ActorLogicBoat>("BrainBoat")) {}

void BrainBoat::Initialise() {
    BrainProject::Initialise();
    // After the base's Initialise, because the cast sees only the knowledge system held at this
    // moment. With none, or one of another kind, this stays none.
    _knowledgeBoat = KnowledgeAs<KnowledgeSystemBoat>("BrainBoat");
}

void BrainBoat::PopulateDataFromBlurprint() {
    BrainProject::PopulateDataFromBlurprint();
    const DataBlueprint* const blueprint = _pBlueprint();
    // The default counts without a blueprint as well as for a name it lacks: one that has only
    // AngleFireConeSides, at 60, gives 35, 60 and 0.
    const auto read = [&](const char* name, float otherwise) {
        float value;
        return blueprint && blueprint->TryGetFloat(name, value) ? value : otherwise;
    };
    _angleFireConeFront = read("AngleFireConeFront", 35);
    _angleFireConeSide = read("AngleFireConeSides", 45);
    _chanceOfInterestInChest = read("ChestInterestChance", 0);
}

std::span<const BrainProject::Behaviour> BrainBoat::Behaviours() const {
    // Static, because the span, and the pointers that Find returns into it, outlive the call. The
    // first match wins, so names and numbers must not repeat.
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
    // Only the top of the attack stack is asked; with another behaviour there the request is
    // dropped. The number is compared first, as static_cast checks nothing.
    BehaveBase* const attack = GetCurrentBehaviourOfType(eBType::ATTACK);
    if (attack && attack->_pBehaviourType() == BehaveBoatAttackAllFire::ID)
        static_cast<BehaveBoatAttackAllFire*>(attack)->RequestManualFire();
}

float BrainBoat::_pTimeFireCool() const { return _actorBoatOwner ? _actorBoatOwner->_pTimeFireCool() : 0; }
float BrainBoat::_pTimeFireCharge() const { return _actorBoatOwner ? _actorBoatOwner->_pTimeFireCharge() : 0; }
