// The ways over the islands that tests/islands/ways.txt tells, and how one goes them.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;
class SceneObject;
class Transform;

struct Way {
    std::string island, landing;
    std::vector<Vec3> places;  // as the island sees them; the last is the prize

    static std::vector<Way> ReadAll();
    Transform& Landing(const SceneObject& island) const;
    // Where one goes on after a fall; else from the beginning.
    size_t NearestTo(Vec3 place) const;
    size_t AfterRespawn(Vec3 place) const;  // who was put there
};

// What a pirate does next on his way: he jumps where the ground ends or rises, and waits for lifts.
struct Stride {
    Vec2 way;
    bool jumps = false;

    static Stride Towards(const ActorLogicIslandHopper& pirate, Vec3 goal);
    static bool IsThere(const ActorLogicIslandHopper& pirate, Vec3 goal);
};
