// The ways over the islands that tests/islands/ways.txt tells, and how one goes them.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;

struct Way {
    std::string island, landing;
    std::vector<Vec3> places;  // as the island sees them; the last is the prize

    static std::vector<Way> ReadAll();
    // Where one goes on after a fall; else from the beginning.
    size_t NearestTo(Vec3 place) const;
};

// What a pirate does next on his way: he jumps where the ground ends or rises, and waits for lifts.
struct Stride {
    Vec2 way;
    bool jumps = false;

    static Stride Towards(const ActorLogicIslandHopper& pirate, Vec3 goal, float edge = 0.7f);  // metres ahead
    static bool IsThere(const ActorLogicIslandHopper& pirate, Vec3 goal);
};
