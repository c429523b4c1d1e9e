// An actor's eyes, or its radar: looks for others every now and then.
#pragma once

#include <vector>

#include "actors/ObjectInRange.h"

class KnowledgeSystemBase;

class SenseBase : public Referable {
public:
    // Seconds between two looks; the first comes by chance within them, so that not all look in the same frame. A range of
    // 0 or less has no limit.
    SenseBase(ActorLogicBase& owner, KnowledgeSystemBase& knowledgeSystem, float range, float period);

    void Tick();
    virtual void Forget() { _sensedActors.clear(); }

    const std::vector<ActorProjectInRange>& _pSensedActors() const { return _sensedActors; }  // nearest first
    const ActorProjectInRange* _pClosestSensedActor() const;                                  // or none
    bool IsActorSensed(int actorId) const;                                                    // and it still lives
    float _pRange() const;

protected:
    virtual void UpdateSense() = 0;  // fills _sensedActors, which is empty

    Ref<ActorLogicBase> _actorLogicOwner;
    Ref<KnowledgeSystemBase> _knowledgeSys;
    std::vector<ActorProjectInRange> _sensedActors;

private:
    const float _range, _period;
    float _timerUpdate;
};
