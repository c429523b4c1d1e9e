/*
 * Gives a single authored modifier the same cycle as the match's camera: update, take wishes,
 * travel, and place the rig after the frame. Activation and deactivation can start and stop it.
 */
#include "presentation/camera/DirectCameraMod.h"

#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(DirectCameraMod, CameraModDriver, _cameraMod, _cam, _cameraTransform, _startModOnEnable, _clearOnDisable)

void DirectCameraMod::StartMod() {
    // A running modifier is left alone, so a second call does not reset its travel speeds.
    if (!_cameraMod || _cameraMod->_pIsActive()) return;
    _cameraMod->StartUse();
    TakeWishesOf(*_cameraMod);
    BeginTravel();
}

void DirectCameraMod::StopMod() {
    if (_cameraMod) _cameraMod->FinishUse();
}

void DirectCameraMod::OnActivation() {
    if (_startModOnEnable) StartMod();
}
void DirectCameraMod::OnDeactivation() {
    if (_clearOnDisable) StopMod();
}

void DirectCameraMod::EachFrame() {
    if (_cameraMod && (_cameraMod->_pIsActive() || _cameraMod->_pIsAlwaysUpdate())) _cameraMod->Update();
    const bool isActive = _cameraMod && _cameraMod->_pIsActive();
    if (isActive) {
        TakeWishesOf(*_cameraMod);
        if (_cameraMod->_pUsesGlobalOffset() && _cameraTransform)
            _posLookAtDesired += _cameraTransform->Up() * _offsetPerMVert;
    }
    // With no active modifier the camera still travels to the last wishes, at the authored speeds.
    Travel(isActive ? _cameraMod.Get() : nullptr);
}

void DirectCameraMod::AfterEachFrame() {
    if (_cameraTransform && _cam) Place(*_cameraTransform, *_cam, _posCamActual);
}
