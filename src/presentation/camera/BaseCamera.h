// On a camera of the scene: the interface is drawn over what it sees.
#pragma once

#include "runtime/core/Component.h"

class Camera;

class BaseCamera : public Component {
    DESCRIBED(BaseCamera)
public:
    void OnCreation() override;
    void OnActivation() override { Join(); }
    void EachFrame() override;
    void OnDeactivation() override;

private:
    void Join();

    bool _registeredWithScreenFacade = false;
    Ref<Camera> _camera;
    static inline int _numStacksContainingUICam = 0;
};
