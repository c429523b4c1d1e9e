#include "actors/ActorVisualProject.h"

#include "actors/ActorDataProject.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ActorVisualProject, ActorVisualBase)

void ActorVisualProject::OnCreation() {
    _actorDataProject = Object().Get<ActorDataProject>();
    if (_actorDataProject && !_actorDataProject->_pHasBlueprintBehaviourInitialised())
        _actorDataProject->InitialiseBlueprintBehaviour();
    ActorVisualBase::OnCreation();
}
