// A ship with a camera of its own, which draws it as it is rigged.
#pragma once

#include "progression/Crew.h"
#include "runtime/picture/Camera.h"

class ShipRenderTextureManager_PhotoBooth : public Component {
    DESCRIBED(ShipRenderTextureManager_PhotoBooth)
public:
    const std::string& _pShipID() const { return _shipId; }
    bool _pIsTakingPhoto() const { return _isTakingPhoto; }

    // The first of the crew has the front sail; without somebody a sail stays as it was.
    void SetMaterials(const Ref<Crew>& crew1, const Ref<Crew>& crew2, int skinIdx);
    void TakePhoto(const Ref<RenderTexture>& texture);  // drawn at the end of this frame

    void OnCreation() override;

private:
    Routine Take(Ref<RenderTexture> texture);

    std::string _shipId;          // authored
    Ref<SceneObject> _shipModel;  // authored
    Ref<Camera> _camera;          // authored
    bool _isTakingPhoto = false;
};
