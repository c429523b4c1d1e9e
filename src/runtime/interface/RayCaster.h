// Finds the elements under a point of the screen.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

// On a canvas: elements on it and on all canvases below can be hit.
class RayCaster : public Component {
    DESCRIBED(RayCaster)
public:
    struct Hit {
        Ref<SceneObject> object;
        Vec3 point;
    };
    // The hit objects themselves, from front to back, over all ray casters.
    static std::vector<Hit> Cast(Vec2 pointer);
};
