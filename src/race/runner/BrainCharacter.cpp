/*
 * Registers a runner's brain and his knowledge system with the factories at load, under the names
 * by which they are asked for. The brain itself only adds typed access to its runner and his
 * knowledge.
 */
#include "race/runner/BrainCharacter.h"

#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"

RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainCharacter>(
        "BrainCharacter");
    Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemCharacter>("KnowledgeSystemCharacter");
})

BrainCharacter::BrainCharacter(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainProject(owner, blueprint), _actorCharacterOwner(OwnerAs<ActorLogicCharacter>("BrainCharacter")) {}

void BrainCharacter::Initialise() {
    BrainProject::Initialise();
    // Fetched after the base has initialised; until then _knowledgeCharacter is unset.
    _knowledgeCharacter = KnowledgeAs<KnowledgeSystemCharacter>("BrainCharacter");
}
