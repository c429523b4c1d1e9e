// A size that changes along a curve.
#pragma once

#include "runtime/core/Curve.h"
#include "runtime/core/Transform.h"

// For components that change the size of their object. In real time: it goes on while the game is paused.
class ScaleCurve {
protected:
    bool Step(Transform& target);  // false at the end of the curve

    Curve _curve;      // authored: factor of the scale by seconds
    float _delay = 0;  // authored: seconds

    Vec3 _initScale;
    float _time = 0;
};
