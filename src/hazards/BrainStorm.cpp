/*
 * Registers the storm's brain by name at load and ties the names of its behaviours to their types.
 * Like the ghost's brain it knows its owner from construction on, but its knowledge only once
 * Initialise has run.
 */
#include "hazards/BrainStorm.h"

#include "hazards/ActorLogicStorm.h"
#include "hazards/BehaveStormRoot.h"
#include "hazards/KnowledgeSystemStorm.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"

RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainStorm>("BrainStorm");
})

BrainStorm::BrainStorm(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainProject(owner, blueprint), _actorStormOwner(OwnerAs<ActorLogicStorm>("BrainStorm")) {}

void BrainStorm::Initialise() {
    BrainProject::Initialise();
    _knowledgeStorm = KnowledgeAs<KnowledgeSystemStorm>("BrainStorm");
}

std::span<const BrainProject::Behaviour> BrainStorm::Behaviours() const {
    // Holds the storm's own kinds; the island avoidance that the root pushes as well is not among
    // them.
    static constexpr Behaviour all[] = {
        Kind<BehaveStormRoot>("STORM_ROOT"),
        Kind<BehaveStormMoveRoam>("STORM_MOVE_ROAM"),
        Kind<BehaveStormMoveEngage>("STORM_MOVE_ENGAGE"),
    };
    return all;
}
