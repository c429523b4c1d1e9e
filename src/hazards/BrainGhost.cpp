/*
 * Makes the ghost's brain and knowledge system known to the factories by name when the program
 * loads, and lists the behaviours that belong to this brain. The owner is bound in the
 * constructor, the knowledge only in Initialise, after the base's part.
 */
#include "hazards/BrainGhost.h"

#include "hazards/ActorLogicGhost.h"
#include "hazards/BehaveGhostRoot.h"
#include "hazards/KnowledgeSystemGhost.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"

RUN_ON_LOAD([] {
    // The text is the key under which the factory finds the type, so a changed name must change
    // wherever it is asked for.
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainGhost>("BrainGhost");
    Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemGhost>("KnowledgeSystemGhost");
})

BrainGhost::BrainGhost(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainVessel(owner, blueprint), _actorGhostOwner(OwnerAs<ActorLogicGhost>("BrainGhost")) {}

void BrainGhost::Initialise() {
    BrainVessel::Initialise();
    _knowledgeGhost = KnowledgeAs<KnowledgeSystemGhost>("BrainGhost");
}

std::span<const BrainProject::Behaviour> BrainGhost::Behaviours() const {
    // Static, because the span that is returned only points at the array and would otherwise
    // outlive it.
    static constexpr Behaviour all[] = {
        Kind<BehaveGhostRoot>("GHOST_ROOT"),
        Kind<BehaveGhostAttack>("GHOST_ATTACK"),
        Kind<BehaveGhostMoveRoam>("GHOST_MOVE_ROAM"),
        Kind<BehaveGhostMoveEngage>("GHOST_MOVE_ENGAGE"),
        Kind<BehaveGhostMoveEnterArena>("GHOST_MOVE_ENTER_ARENA"),
    };
    return all;
}
