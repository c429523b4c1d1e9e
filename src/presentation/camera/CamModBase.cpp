/*
 * Counts how long a modifier has been in use and lets one begin from the camera's present position
 * and look-at point.
 */
#include "presentation/camera/CamModBase.h"

#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(CamModBase, DataAsset, _updateWhenNotActive)

void CamModBase::Update() {
    // A modifier may also be updated while it is not in use; that time doesn't count.
    if (_isActive) _timeActive += Time::Delta();
}

void CamModBase::StartUse() {
    _isActive = true;
    _timeActive = 0;
}

Ref<Transform> CamModBase::Target() const { return _controller ? _controller->_pTarget() : nullptr; }

void CamModBase::BeginFromHere(bool clearsFade) {
    _posCamDesired = _controller ? ControllerCamera::_pPosCamera() : Vec3();
    _posLookAtDesired = _controller ? ControllerCamera::_pPosLookAt() : Vec3();
    if (clearsFade && _controller) ControllerCamera::FadeOut(false, true);
}
