/*
 * Gives the actor's data part its blueprint behaviour, if it has none yet, before the base visual
 * part is created, and settles whether the actor is in view.
 */
#include "actors/ActorVisualProject.h"

#include "actors/ActorDataProject.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Application.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ActorVisualProject, ActorVisualBase)

void ActorVisualProject::OnCreation() {
    _actorDataProject = Object().Get<ActorDataProject>();
    if (_actorDataProject && !_actorDataProject->_pHasBlueprintBehaviourInitialised())
        _actorDataProject->InitialiseBlueprintBehaviour();
    ActorVisualBase::OnCreation();
}

void ActorVisualProject::UpdateInCameraView() {
    // One point is tested, so partly and fully in view can't differ; an unseen application counts
    // as out of view.
    _isInCameraViewPart = _isInCameraViewFull = !Application::IsUnseen() && ControllerCamera::IsInView(_pPosition());
}
