/*
 * Moves a camera smoothly: each call of Glide covers a share of the way that is left, so it slows
 * as it comes near.
 */
#include "race/cameras/IslandRaceCam.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"

DESCRIBE(IslandRaceCam, Component, _renderDebugInfo, _offsetFromFocalPoint)

void IslandRaceCam::OnCreation() { _cam = Object().Get<Camera>(); }

void IslandRaceCam::Glide(Vec3 place, Vec3 lookAt) {
    constexpr float SPEED = 4;         // shares of the way in a second
    constexpr float SPEED_TURN = 180;  // degrees a second
    const float share = SPEED * Time::Delta();
    _posDesired = place;
    _posLookAtDesired = lookAt;
    const Vec3 now = Lerp(transform().Position(), place, share);
    _posLookAtActual = Lerp(_posLookAtActual, lookAt, share);
    // The turn has a limit of its own: at 60 frames a second, 3 degrees a frame.
    transform().SetPose(
        now, TurnTowards(transform().Rotation(), Quat::Look(_posLookAtActual - now), SPEED_TURN * Time::Delta()));
}
