/*
 * Switches to the riding view and hands it the path as the player's pirate enters, and returns to
 * the following view as he leaves.
 */
#include "islands/cameras/TriggerCameraSpline.h"

#include "islands/cameras/CamModFollowSpline.h"
#include "islands/cameras/CamModIslandHop.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "race/TrackPath.h"

DESCRIBE(TriggerCameraSpline, Component, _pathSpline)

static bool IsRiding() { return ControllerCamera::_pCurrentModType() == eCameraMods::FOLLOW_SPLINE; }

void TriggerCameraSpline::OnCreation() { Object().Layer = GlobalDefines::LAYER_IR_TRIGGER; }

void TriggerCameraSpline::OnTriggerEntered(Collider& other) {
    // Already riding, he keeps the path he has, also where two such places overlap.
    if (!IslandCameras::IsPlayersPirate(other) || IsRiding()) return;
    ControllerCamera::SwitchToMod(eCameraMods::FOLLOW_SPLINE);
    if (const auto view = ControllerCamera::_pCurrentMod().As<CamModFollowSpline>()) view->_pPath(_pathSpline);
}
void TriggerCameraSpline::OnTriggerLeft(Collider& other) {
    // If another view has taken over meanwhile, it is left alone.
    if (IslandCameras::IsPlayersPirate(other) && IsRiding()) ControllerCamera::SwitchToMod(IslandCameras::Following());
}
