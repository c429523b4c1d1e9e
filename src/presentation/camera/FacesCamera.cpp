/*
 * Copies the camera's direction and up axis, so the object stays parallel to the picture even at
 * its edge.
 */
#include "presentation/camera/FacesCamera.h"

#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Transform.h"
#include "runtime/picture/Camera.h"

DESCRIBE(FacesCamera, Component)

void FacesCamera::AfterEachFrame() {
    if (const Ref<Camera> camera = ControllerCamera::_pCamera())
        transform().SetRotation(Quat::Look(camera->transform().Forward(), camera->transform().Up()));
}
