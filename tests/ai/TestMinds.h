// Rafts that think: they see each other up to 100 m away, and count what their behaviours do.
#pragma once

#include "actors/TestActors.h"
#include "ai/BrainActorBase.h"
#include "ai/KnowledgeSystemBase.h"

// The numbers have to stay in one unbroken run, because CreateBehaviour tests for the range from
// DRIFT to FISH: 100, 101, 102.
enum TestBehaviours { DRIFT = 100, ROW, FISH };

class ActorLogicTarget : public ActorLogicRaft {
    DESCRIBED(ActorLogicTarget)
public:
    bool _pIsTargetable() const override { return isTargetable; }

    // Open to tests, which can switch a raft off as a target while it is afloat.
    bool isTargetable = true;
};

// Does nothing but count, so a test can tell from updates and shutdowns whether a behaviour had
// its turn and how often it was ended.
struct BehaveCounting : BehaveBase {
    explicit BehaveCounting(int id) : id(id) {}

    int _pBehaviourType() const override { return id; }
    void OnUpdate() override { ++updates; }
    void OnShutdown() override { ++shutdowns; }

    const int id;
    int updates = 0, shutdowns = 0;
};

class BrainRaft : public BrainActorBase {
public:
    using BrainActorBase::BrainActorBase;

    int GetBehaviourEnumFromNameString(const std::string& name) const override;
    std::unique_ptr<BehaveBase> CreateBehaviour(int id) const override;
};

class KnowledgeSystemRaft : public KnowledgeSystemBase {
protected:
    bool ValidateActorThreatProject(const ActorLogicBase&) const override { return true; }
    bool ValidateKnowledgeProject(Knowledge&) override { return true; }
    std::unique_ptr<SenseBase> InstantiateVisionSense() override;
    // No radar is made, which leaves the sighting to SenseRaft.
    std::unique_ptr<SenseBase> InstantiateRadarSense() override { return nullptr; }
};

// The template "ThinkingRaft", and all that WriteRafts writes.
void WriteMinds(const TestAssets& assets);
