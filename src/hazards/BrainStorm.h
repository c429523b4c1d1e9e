// The mind of a storm: it roams until it knows of a ship, then it is after that.
#pragma once

#include "ai/BrainProject.h"

class ActorLogicStorm;
class KnowledgeSystemStorm;

class BrainStorm : public BrainProject {
public:
    BrainStorm(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicStorm* _pActorStormOwner() const { return _actorStormOwner.Get(); }
    KnowledgeSystemStorm* _pKnowledgeStorm() const { return _knowledgeStorm.Get(); }

    void Initialise() override;

protected:
    std::span<const Behaviour> Behaviours() const override;
    void UpdateDefaultLookDirection() override {}

private:
    Ref<ActorLogicStorm> _actorStormOwner;
    Ref<KnowledgeSystemStorm> _knowledgeStorm;
};
