#pragma once

#include "runtime/core/Component.h"

// Beside a camera: small things are not drawn far away.
class LayerBasedCulling : public Component {
    DESCRIBED(LayerBasedCulling)
public:
    void BeforeFirstFrame() override;
};
