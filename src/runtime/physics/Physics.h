// Searches among the colliders of all scenes.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class Collider;

enum class Triggers { Count, Ignore };

struct RayHit {
    Vec3 point, normal;
    float distance = 0;
    Ref<Collider> collider;
};

// Queries see every pose that was written before, need no bodies, and go by their mask alone: a bit for each layer.
// Buffers belong to the caller; a full one ends the search. What is not finite or has no length finds nothing.
class Physics {
public:
    static constexpr Vec3 Gravity() { return {0, -9.81f, 0}; }
    static constexpr uint32_t AllLayers = ~0u;

    // The nearest hit. A ray that starts inside a collider does not hit it.
    static std::optional<RayHit> Ray(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers);
    // Number of hits, the nearest of each collider, in any order.
    static int RayAll(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers,
                      std::span<RayHit> buffer);
    // The same for a ball; what it touches at the start is left out. The points lie on the colliders.
    static int SweepAll(Vec3 from, float radius, Vec3 direction, float length, uint32_t mask, Triggers triggers,
                        std::span<RayHit> buffer);
    // Number of colliders that touch the sphere, each once, the caller's own too.
    static int Overlap(Vec3 centre, float radius, uint32_t mask, Triggers triggers, std::span<Ref<Collider>> buffer);
    // The same for all that is within the radius of a line.
    static int OverlapCapsule(Vec3 from, Vec3 to, float radius, uint32_t mask, Triggers triggers,
                              std::span<Ref<Collider>> buffer);
};
