// A simpler object on weak devices.
#pragma once

#include "runtime/core/SceneObject.h"

// Shows another object instead, once, when it is created.
class SwapObjectOnLowFidelity : public Component {
    DESCRIBED(SwapObjectOnLowFidelity)
public:
    void OnCreation() override;
    void DoSwap();

private:
    Ref<SceneObject> originalGO, lowFiGO;  // authored
};
