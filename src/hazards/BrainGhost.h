// The mind of the ghost ship. Every machine has its own copy of the ship, and each of them thinks.
#pragma once

#include "ships/captains/BrainVessel.h"

class ActorLogicGhost;
class KnowledgeSystemGhost;

class BrainGhost : public BrainVessel {
public:
    BrainGhost(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicGhost* _pActorGhostOwner() const { return _actorGhostOwner.Get(); }
    KnowledgeSystemGhost* _pKnowledgeGhost() const { return _knowledgeGhost.Get(); }

    void Initialise() override;

protected:
    std::span<const Behaviour> Behaviours() const override;

private:
    Ref<ActorLogicGhost> _actorGhostOwner;
    Ref<KnowledgeSystemGhost> _knowledgeGhost;
};
