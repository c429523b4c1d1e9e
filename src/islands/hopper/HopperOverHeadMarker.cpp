#include "islands/hopper/HopperOverHeadMarker.h"

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"

DESCRIBE(HopperOverHeadMarker, Component, _txtName)

std::string HopperOverHeadMarker::_pName() const { return _txtName ? _txtName->Text() : ""; }
void HopperOverHeadMarker::_pName(const std::string& name) {
    if (_txtName) _txtName->SetText(name);
}

void HopperOverHeadMarker::AfterEachFrame() {
    const Camera* const camera = Camera::Main();
    if (!camera || !transform().Parent()) return;
    const Transform& eye = camera->transform();
    transform().SetRotation(eye.Rotation());  // level and upright anywhere in the picture
    // In a crowd round the camera names would hide all else.
    constexpr float NEAR = 9;  // metres; from there on they look equally large
    const float away = Dot(transform().Position() - eye.Position(), eye.Forward());
    transform().SetLocalScale(Vec3::One() * Clamp01(away / NEAR));
}
