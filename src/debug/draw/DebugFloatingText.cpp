#include "debug/draw/DebugFloatingText.h"

#include "runtime/core/Resources.h"

DESCRIBE(DebugFloatingText, Component, _uiText)
DESCRIBE(DebugFloatingTextPool, InstancePool)

SceneObject* DebugFloatingTextPool::_pTemplate() const { return Resources::Load<SceneObject>("Debug/FloatingText"); }

void DebugFloatingText::Draw(Vec3 position, Vec3 camSpaceOffset, const std::string& text, Colour colour,
                             const Ref<Transform>& cameraTrans) {
    DebugFloatingText* const shown = DebugFloatingTextPool::_pInstance()->InstantiateTyped();
    if (!shown) return;
    shown->transform().SetPosition(cameraTrans ? position + cameraTrans->VectorToWorld(camSpaceOffset) : position);
    shown->SetText(text);
    shown->SetColour(colour);
    shown->SetCamera(cameraTrans);
}

void DebugFloatingText::SetText(const std::string& newText) {
    if (_uiText) _uiText->SetText(newText);
}
void DebugFloatingText::SetColour(Colour newColour) {
    if (_uiText) _uiText->SetColour(newColour);
}
void DebugFloatingText::SetCamera(const Ref<Transform>& newCameraTrans) {
    _cameraTrans = newCameraTrans;
    FaceCamera();
}

void DebugFloatingText::FaceCamera() {
    if (_cameraTrans) transform().SetRotation(Quat::Look(_cameraTrans->Forward(), _cameraTrans->Up()));
}
