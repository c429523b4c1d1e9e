// A text that stands in the world for one frame, hidden by whatever is before it. DebugDraw::DrawText lies over everything.
#pragma once

#include "debug/draw/DebugRenderInstancePool.h"
#include "runtime/interface/Label.h"

//     DebugFloatingText::Draw(place, Vec3::Up(), "becalmed", {1, 1, 1}, Camera::Main()->transform());
class DebugFloatingText : public Component {
    DESCRIBED(DebugFloatingText)
public:
    // It faces that camera, and the offset is as the camera sees it. Without one it stands as it did, right at the place.
    static void Draw(Vec3 position, Vec3 camSpaceOffset, const std::string& text, Colour colour,
                     const Ref<Transform>& cameraTrans);

    void SetText(const std::string& newText);
    void SetColour(Colour newColour);
    void SetCamera(const Ref<Transform>& newCameraTrans);

    void AfterEachFrame() override { FaceCamera(); }

private:
    void FaceCamera();

    Ref<Label> _uiText;  // authored
    Ref<Transform> _cameraTrans;
};

class DebugFloatingTextPool : public DebugRenderInstancePool<DebugFloatingTextPool, DebugFloatingText> {
    DESCRIBED(DebugFloatingTextPool)
public:
    SceneObject* _pTemplate() const override;
};
