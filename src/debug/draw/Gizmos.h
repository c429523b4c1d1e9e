// Draws what has no picture of its own: where pirates land, how far a whirl reaches, where sticks point, and the course of a
// race with its starting places.
#pragma once

#include "runtime/core/Component.h"

// While DebugDraw shows gizmos.
class Gizmos : public Component {
    DESCRIBED(Gizmos)
public:
    void EachFrame() override;
};
