// The one source of chance.
#pragma once

#include <cstdint>
#include <string>

#include "runtime/core/Maths.h"

class Random {
public:
    static void Seed(uint64_t seed);  // for tests: the same numbers follow

    static float Float(float a = 0, float b = 1);  // both ends included
    static int Int(int from, int below);           // from, when there is nothing between
    static Vec2 OnCircle();                        // of radius 1
    static Vec2 InCircle();
    static Vec3 OnSphere();
    static Vec3 InSphere();
    static std::string Guid();  // 32 hexadecimal digits in five groups, lower case
};
