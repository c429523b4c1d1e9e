#pragma once

#include "runtime/core/Component.h"

// Animations and events of a scene call it.
class EnableRenderers : public Component {
    DESCRIBED(EnableRenderers)
public:
    void EnableRenderersAllTypes(bool enable);  // of the object and its active children
};
