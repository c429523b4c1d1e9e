/*
 * Keeps the interface's camera on the stack of this object's camera, so that it draws on top. Join
 * runs on activation and is retried each frame until both cameras are there; deactivation takes
 * the interface's camera off again. A count shared by all instances turns it back into a base
 * camera when the last stack lets go of it.
 */
#include "presentation/camera/BaseCamera.h"

#include "engine/core/Facades.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(BaseCamera, Component)

namespace {

Ref<Camera> InterfaceCamera() {
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    return screens ? screens->_pMainUICamera() : nullptr;
}

}  // namespace

void BaseCamera::OnCreation() {
    _camera = Object().Get<Camera>();
    if (_camera) return _camera->SetKind(Camera::Kind::BASE);
    Log::Error("BaseCamera - Object does not have a Camera attached!", this);
    Destroy(this);
}

void BaseCamera::EachFrame() {
    if (!_registeredWithScreenFacade) Join();
}

void BaseCamera::Join() {
    const Ref<Camera> interface = InterfaceCamera();
    if (!interface || !_camera) return;
    _registeredWithScreenFacade = true;
    std::vector<Ref<Camera>>& stack = _camera->Stack();
    // If it is already there it must not be counted twice, or the count could not return to 0.
    if (std::ranges::find(stack, interface) != stack.end()) return;
    interface->SetKind(Camera::Kind::OVERLAY);
    stack.push_back(interface);
    ++_numStacksContainingUICam;
}

void BaseCamera::OnDeactivation() {
    const Ref<Camera> interface = InterfaceCamera();
    if (!interface || !_camera || std::erase(_camera->Stack(), interface) == 0) return;
    if (--_numStacksContainingUICam == 0) interface->SetKind(Camera::Kind::BASE);
}
