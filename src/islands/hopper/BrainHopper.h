// The mind of a pirate ashore whom nobody steers: he fetches the chest, fights over it, and brings it home.
#pragma once

#include "ai/BrainProject.h"
#include "ai/KnowledgeSystemProject.h"

class ActorLogicIslandHopper;

// He knows of all others ashore within his sight, and of nobody else.
class KnowledgeSystemHopper : public KnowledgeSystemProject {
protected:
    bool ValidateActorThreatProject(const ActorLogicBase& actor) const override;
    bool ValidateKnowledgeProject(Knowledge&) override { return true; }
    std::unique_ptr<SenseBase> InstantiateVisionSense() override { return nullptr; }
    std::unique_ptr<SenseBase> InstantiateRadarSense() override;
};

// Every pirate has one; it thinks only for bots, on the machine that moves their ships.
class BrainHopper : public BrainProject {
public:
    static constexpr float THREAT_VALUE_CHEST = 50;

    BrainHopper(ActorLogicBase& owner, const DataBlueprint* blueprint);

    void Initialise() override;
    ActorLogicIslandHopper* _pActorLogicHopper() const { return _actorLogicHopper.Get(); }
    bool _pIsControlledByLocalBot() const;
    using BrainProject::_pShouldUpdate;
    bool _pShouldUpdate() const override { return _pIsControlledByLocalBot() && BrainProject::_pShouldUpdate(); }
    // Who carries a chest is worth more.
    float ScoreKnowledgeBrainSpecific(Knowledge& knowledge) override;

    // ---- what his steering heeds ----

    bool _pOnJumpLink() const { return _onJumpLink; }  // the way goes on with a jump
    void _pOnJumpLink(bool value) { _onJumpLink = value; }
    float _pStuckTimerNorm() const { return _stuckTimerNorm; }  // 1: stuck for as long as it takes to give up
    void _pStuckTimerNorm(float value) { _stuckTimerNorm = value; }

protected:
    std::span<const Behaviour> Behaviours() const override;
    void UpdateDefaultLookDirection() override {}

private:
    Ref<ActorLogicIslandHopper> _actorLogicHopper;
    bool _onJumpLink = false;
    float _stuckTimerNorm = 0;
};
