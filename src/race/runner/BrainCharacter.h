// The mind of a runner. It neither wants nor senses anything: his input follows the track.
#pragma once

#include "ai/BrainProject.h"
#include "ai/KnowledgeSystemProject.h"

class ActorLogicCharacter;

// Lets every threat and every piece of knowledge pass the project's checks, and makes no object
// for sight or radar.
class KnowledgeSystemCharacter : public KnowledgeSystemProject {
protected:
    bool ValidateActorThreatProject(const ActorLogicBase&) const override { return true; }
    bool ValidateKnowledgeProject(Knowledge&) override { return true; }
    // Null stands for a sense that he doesn't have.
    std::unique_ptr<SenseBase> InstantiateVisionSense() override { return nullptr; }
    std::unique_ptr<SenseBase> InstantiateRadarSense() override { return nullptr; }
};

class BrainCharacter : public BrainProject {
public:
    BrainCharacter(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicCharacter* _pActorCharacterOwner() const { return _actorCharacterOwner.Get(); }
    KnowledgeSystemCharacter* _pKnowledgeCharacter() const { return _knowledgeCharacter.Get(); }

    void Initialise() override;

protected:
    // Does nothing, so that the base's default look direction isn't applied to a runner.
    void UpdateDefaultLookDirection() override {}

private:
    // The constructor sets this one, Initialise the one below, so the knowledge can't be used
    // before Initialise.
    Ref<ActorLogicCharacter> _actorCharacterOwner;
    Ref<KnowledgeSystemCharacter> _knowledgeCharacter;
};
