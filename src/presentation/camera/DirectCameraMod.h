// Runs one modifier on one camera, without the match's controller: for a shop window, say.
#pragma once

#include "presentation/camera/CameraModDriver.h"

class DirectCameraMod : public CameraModDriver {
    DESCRIBED(DirectCameraMod)
public:
    const Ref<Camera>& _pCamera() const { return _cam; }
    const Ref<CamModBase>& _pCameraMod() const { return _cameraMod; }

    void StartMod();
    void StopMod();

    void OnActivation() override;
    void OnDeactivation() override;
    void EachFrame() override;
    void AfterEachFrame() override;

private:
    Ref<CamModBase> _cameraMod;  // authored, as all of these
    Ref<Camera> _cam;
    Ref<Transform> _cameraTransform;
    bool _startModOnEnable = false, _clearOnDisable = false;
};
