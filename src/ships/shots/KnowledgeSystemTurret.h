// What a turret knows of others: it has a radar only, and leaves its own ship in peace.
#pragma once

#include "ai/KnowledgeSystemProject.h"

class ActorLogicTurret;

class KnowledgeSystemTurret : public KnowledgeSystemProject {
public:
    void Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) override;

protected:
    bool ValidateActorThreatProject(const ActorLogicBase& actor) const override;
    bool ValidateKnowledgeProject(Knowledge& knowledge) override;
    std::unique_ptr<SenseBase> InstantiateVisionSense() override { return nullptr; }
    std::unique_ptr<SenseBase> InstantiateRadarSense() override;

private:
    static constexpr float TIME_BETWEEN_PINGS = 0.75f;  // seconds

    Ref<ActorLogicTurret> _actorLogicTurret;
};
