#include "islands/cameras/TriggerCameraOffsetDelta.h"

#include "islands/cameras/CamModIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"

DESCRIBE(TriggerCameraOffsetDelta, Component, _offsetDeltaY, _offsetDeltaXZ)

static bool IsPlayersPirate(const Collider& other) {
    const auto* const pirate = other.Object().Get<ActorLogicIslandHopper>();
    return pirate && pirate->_pIsPlayer();
}

void TriggerCameraOffsetDelta::OnCreation() { Object().Layer = GlobalDefines::LAYER_IR_TRIGGER; }
void TriggerCameraOffsetDelta::OnTriggerEntered(Collider& other) {
    if (IsPlayersPirate(other)) IslandCameras::SetOffsets(_offsetDeltaXZ, _offsetDeltaY);
}
void TriggerCameraOffsetDelta::OnTriggerLeft(Collider& other) {
    if (IsPlayersPirate(other)) IslandCameras::ResetOffsets();
}
