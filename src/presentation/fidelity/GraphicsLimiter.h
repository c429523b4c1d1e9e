#pragma once

#include "runtime/core/Component.h"

// Lets large screens draw fewer pixels than they have: 1080 lines, or 720 on weak devices and on screens of up to 1080.
// Stands in a scene that comes after the start-up jobs, since until then every device counts as weak, and that is loaded
// only once, since each start goes on from the size that the last one left.
class GraphicsLimiter : public Component {
    DESCRIBED(GraphicsLimiter)
public:
    void BeforeFirstFrame() override { SetScreenSize(); }
    void SetScreenSize();
};
