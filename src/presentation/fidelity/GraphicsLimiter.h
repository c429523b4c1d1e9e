#pragma once

#include "runtime/core/Component.h"

// Lets large screens draw fewer pixels than they have: 1080 lines, or 720 on weak devices and on screens of up to 1080.
// Stands in a scene that comes after the start-up jobs: until then every device counts as weak.
class GraphicsLimiter : public Component {
    DESCRIBED(GraphicsLimiter)
public:
    void BeforeFirstFrame() override { SetScreenSize(); }
    void SetScreenSize();
};
