// Draws what has no picture of its own: where pirates land, how far a whirl reaches, where sticks point, and what
// NavigationGizmos and RaceGizmos tell.
#pragma once

#include "runtime/core/Component.h"

// While DebugDraw shows gizmos.
class Gizmos : public Component {
    DESCRIBED(Gizmos)
public:
    void EachFrame() override;
};
