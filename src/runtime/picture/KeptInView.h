// What is tall thins out where it would hide this object from the camera.
#pragma once

#include <vector>

#include "runtime/core/Component.h"

class KeptInView : public Component {
    DESCRIBED(KeptInView)
public:
    static const std::vector<KeptInView*>& All();
    void OnActivation() override;
    void OnDeactivation() override;
};
