// What a pointer hook is told.
#pragma once

#include "runtime/core/Describe.h"
#include "runtime/core/Maths.h"

struct PointerData {
    DESCRIBED(PointerData)

    int id = 0;              // of the finger
    Vec2 position, delta;    // pixels
    Vec3 pressPoint, point;  // in the world: of the press, and of the last hit
};
