// What a storm knows: every ship on the sea.
#pragma once

#include "ai/KnowledgeSystemProject.h"

class ActorLogicStorm;

// Leaves a storm with radar as its only sense of the two: vision is refused, and no actor is
// turned down as a threat. What it knows counts only while it is not locked in place.
class KnowledgeSystemStorm : public KnowledgeSystemProject {
public:
    void Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) override;

protected:
    bool ValidateActorThreatProject(const ActorLogicBase&) const override { return true; }
    bool ValidateKnowledgeProject(Knowledge& knowledge) override;
    std::unique_ptr<SenseBase> InstantiateVisionSense() override { return nullptr; }
    std::unique_ptr<SenseBase> InstantiateRadarSense() override;

private:
    // Null if the owner is no storm; then there is no radar and no knowledge holds.
    Ref<ActorLogicStorm> _actorOwnerStorm;
};
