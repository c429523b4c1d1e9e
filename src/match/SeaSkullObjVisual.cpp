/*
 * Keeps a list of the skulls now shown and turns the face to the camera each frame. The base's
 * EachFrame isn't called, so no ring is drawn here.
 */
#include "match/SeaSkullObjVisual.h"

#include "engine/core/Extensions.h"
#include "presentation/camera/ControllerCamera.h"

DESCRIBE(SeaSkullObjVisual, SeaCtfFlagVisual, _face)

void SeaSkullObjVisual::ShowObj() {
    SeaCtfFlagVisual::ShowObj();
    Extensions::AddExclusive(_skullsActive, Ref<SeaSkullObjVisual>(this));
}
void SeaSkullObjVisual::HideObj() {
    SeaCtfFlagVisual::HideObj();
    std::erase(_skullsActive, this);
}

void SeaSkullObjVisual::EachFrame() {
    if (const Ref<Transform> camera = ControllerCamera::_pTransformCamera())
        _face->SetForward((camera->Position() - _face->Position()).Normalised());
}
