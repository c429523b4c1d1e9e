/*
 * Looks again each time the period has run out: Tick empties the list and has the derived class
 * fill it through UpdateSense. Between looks, queries read that list, so it can be a period old.
 */
#include "ai/SenseBase.h"

#include "actors/ActorLogicProject.h"
#include "ai/KnowledgeSystemBase.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

SenseBase::SenseBase(ActorLogicBase& owner, KnowledgeSystemBase& knowledgeSystem, float range, float period)
    : _actorLogicOwner(owner),
      _knowledgeSys(knowledgeSystem),
      _range(range),
      _period(period),
      _timerUpdate(Random::Float(0, period)) {}

void SenseBase::Tick() {
    _timerUpdate += Time::Delta();
    if (_timerUpdate < _period) return;
    Forget();
    UpdateSense();
    _timerUpdate = 0;
}

const ActorProjectInRange* SenseBase::_pClosestSensedActor() const {
    return _sensedActors.empty() ? nullptr : &_sensedActors.front();
}

// The list may be older than the actor's death, so its state is asked for now.
bool SenseBase::IsActorSensed(int actorId) const {
    for (const ActorProjectInRange& sensed : _sensedActors)
        if (sensed._idActor == actorId && sensed._actorLogicBase)
            return sensed._actorLogicBase->_pIsAlive() && sensed._actorLogicBase->_pIsInUse();
    return false;
}

// The greatest float stands for no limit, so callers can compare as usual.
float SenseBase::_pRange() const { return _range > 0 ? _range : std::numeric_limits<float>::max(); }
