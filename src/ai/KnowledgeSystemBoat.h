// What a ship knows of others. Whom it sees over the bow is never its target: guns fire to the sides.
#pragma once

#include "ai/KnowledgeSystemProject.h"

class ActorLogicBoat;
class BrainBoat;
class SenseVisionBoat;

class KnowledgeSystemBoat : public KnowledgeSystemProject {
public:
    void Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) override;

    // Ships close before the bow, nearest first; empty when nobody looks there.
    const std::vector<ActorProjectInRange>& _pAllActorsVisibleFromBow() const;
    bool _pHasBowThreat() const { return !_pAllActorsVisibleFromBow().empty(); }

protected:
    bool ValidateActorThreatProject(const ActorLogicBase& actor) const override;
    bool ValidateKnowledgeProject(Knowledge& knowledge) override;  // keeps the side, as eBoatSides, in _projectData1
    std::unique_ptr<SenseBase> InstantiateVisionSense() override;
    std::unique_ptr<SenseBase> InstantiateRadarSense() override;
    void ScoreKnowledge(Knowledge& knowledge) override;
    void IssueBestThreat() override;

private:
    static constexpr float SCORE_FLAG_CARRIER = 1000;

    bool IsOpponent(const ActorLogicBase& actor) const;

    Ref<ActorLogicBoat> _actorOwnerBoat;
    Ref<BrainBoat> _brainOwnerBoat;
    Ref<SenseVisionBoat> _visionBoat;
};
