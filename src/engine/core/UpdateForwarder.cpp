#include "engine/core/UpdateForwarder.h"

#include "runtime/core/Application.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(UpdateForwarder, Component)

void UpdateForwarder::OnCreation() {
    if (Application::IsPlaying()) Object().KeepAcrossScenes();
}
