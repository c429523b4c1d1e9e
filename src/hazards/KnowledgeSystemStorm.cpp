/*
 * Registers the storm's knowledge by name at load, so that the factory can make it. The radar and
 * the validation both rest on the owner that Initialise keeps.
 */
#include "hazards/KnowledgeSystemStorm.h"

#include "hazards/ActorLogicStorm.h"
#include "hazards/SenseRadarStorm.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"

RUN_ON_LOAD([] { Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemStorm>("KnowledgeSystemStorm"); })

void KnowledgeSystemStorm::Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) {
    // Kept before the base class initialises, so that a radar asked for from there would find its
    // owner.
    _actorOwnerStorm = dynamic_cast<ActorLogicStorm*>(&actorOwner);
    KnowledgeSystemProject::Initialise(actorOwner, brainOwner);
}

std::unique_ptr<SenseBase> KnowledgeSystemStorm::InstantiateRadarSense() {
    return _actorOwnerStorm ? std::make_unique<SenseRadarStorm>(*_actorOwnerStorm, *this) : nullptr;
}

bool KnowledgeSystemStorm::ValidateKnowledgeProject(Knowledge&) {
    return _actorOwnerStorm && !_actorOwnerStorm->_pIsLockedInPlace();
}
