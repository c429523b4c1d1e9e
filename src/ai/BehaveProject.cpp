/*
 * Finds the game's own kinds of brain, actor and knowledge system behind the plain brain. It is
 * done on each initialisation, since a pooled behaviour may come back under another brain, and a
 * failed cast leaves none, which the validity checks then report.
 */
#include "ai/BehaveProject.h"

#include "actors/ActorLogicProject.h"
#include "ai/KnowledgeSystemProject.h"

void BehaveProject::InitialiseData() {
    _brainProjectOwner = dynamic_cast<BrainProject*>(_pBrain());
    _actorProjectOwner = _brainProjectOwner ? _brainProjectOwner->_pActorProjectOwner() : nullptr;
    _knowledgeProjectOwner =
        _brainProjectOwner ? dynamic_cast<KnowledgeSystemProject*>(_brainProjectOwner->_pKnowledgeSys()) : nullptr;
}

ActorLogicBase* BehaveProject::_pActorTarget() const {
    return _pHasTarget() ? _brainProjectOwner->_pTargetInfo()._actorTarget.Get() : nullptr;
}
ActorLogicProject* BehaveProject::_pActorTargetProject() const {
    return dynamic_cast<ActorLogicProject*>(_pActorTarget());
}
