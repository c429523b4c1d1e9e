// Marks a ship: what is tall thins out while it hides it from the camera (ThinsOut).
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
