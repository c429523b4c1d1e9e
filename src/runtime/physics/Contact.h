// What a component is told when solid colliders touch.
#pragma once

#include <span>

#include "runtime/core/Maths.h"

class Collider;

struct ContactPoint {
    Vec3 point;
    Vec3 normal;  // towards who is told
};

struct Contact {
    Collider& other;
    std::span<const ContactPoint> points;
};
