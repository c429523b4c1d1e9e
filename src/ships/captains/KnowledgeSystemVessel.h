// What somebody who fires to the sides knows of others. Whom it sees over the bow is never its target.
#pragma once

#include "ai/KnowledgeSystemProject.h"

class ActorLogicVessel;
class BrainVessel;
class SenseVisionBoat;

class KnowledgeSystemVessel : public KnowledgeSystemProject {
public:
    void Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) override;

protected:
    bool ValidateActorThreatProject(const ActorLogicBase& actor) const override;
    bool ValidateKnowledgeProject(Knowledge& knowledge) override;  // keeps the side, as eBoatSides, in _projectData1
    std::unique_ptr<SenseBase> InstantiateVisionSense() override;
    std::unique_ptr<SenseBase> InstantiateRadarSense() override;
    void IssueBestThreat() override;

    bool IsOpponent(const ActorLogicBase& actor) const;

    Ref<SenseVisionBoat> _visionBoat;

private:
    Ref<ActorLogicVessel> _actorOwnerVessel;
    Ref<BrainVessel> _brainOwnerVessel;
};
