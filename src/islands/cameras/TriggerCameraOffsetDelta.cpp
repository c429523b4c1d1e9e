/*
 * Sets the camera's offsets while the player's pirate is inside and resets them as he leaves.
 * Staying sets them again, so a reset from elsewhere does not last.
 */
#include "islands/cameras/TriggerCameraOffsetDelta.h"

#include "islands/cameras/CamModIslandHop.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(TriggerCameraOffsetDelta, Component, _offsetDeltaY, _offsetDeltaXZ)

void TriggerCameraOffsetDelta::OnCreation() { Object().Layer = GlobalDefines::LAYER_IR_TRIGGER; }
void TriggerCameraOffsetDelta::OnTriggerEntered(Collider& other) {
    // The level distance comes first here, the height second.
    if (IslandCameras::IsPlayersPirate(other)) IslandCameras::SetOffsets(_offsetDeltaXZ, _offsetDeltaY);
}
void TriggerCameraOffsetDelta::OnTriggerLeft(Collider& other) {
    if (IslandCameras::IsPlayersPirate(other)) IslandCameras::ResetOffsets();
}
