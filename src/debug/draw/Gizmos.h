// Draws what has no picture of its own: where pirates land, how far a whirl reaches, where sticks point, the course of a race
// with its starting places and how runners feel the ground, and what NavigationGizmos tells.
#pragma once

#include "runtime/core/Component.h"

// While DebugDraw shows gizmos.
class Gizmos : public Component {
    DESCRIBED(Gizmos)
public:
    void EachFrame() override;
};
