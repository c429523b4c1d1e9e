// Marks a ship: what is tall opens round it while it hides it from the camera (ThinsOut).
#pragma once

#include <vector>

#include "runtime/core/Component.h"

class KeptInView : public Component {
    DESCRIBED(KeptInView)
public:
    static const std::vector<KeptInView*>& All();
    void OnActivation() override;
    void OnDeactivation() override;

    float opening = 0;  // 1: what stands before it is open
};
