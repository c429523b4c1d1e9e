// Chance, from two sources.
#pragma once

#include <cstdint>
#include <string>

#include "runtime/core/Maths.h"

enum class ChanceFor { GAME, LOOKS };

template <ChanceFor>
class ChanceSource {
public:
    static void Seed(uint64_t seed);  // the same numbers follow

    static float Float(float a = 0, float b = 1);  // both ends included
    static int Int(int from, int below);           // from, when there is nothing between
    static Vec2 OnCircle();                        // of radius 1
    static Vec2 InCircle();
    static Vec3 OnSphere();
    static Vec3 InSphere();
    static std::string Guid();  // 32 hexadecimal digits in five groups, lower case; never repeats
};

// A match repeats from its seed, whatever is drawn or heard: what only concerns looks and sounds (particles, the choice
// of a clip or a tip) draws from a source of its own.
using Random = ChanceSource<ChanceFor::GAME>;
using LooksRandom = ChanceSource<ChanceFor::LOOKS>;
