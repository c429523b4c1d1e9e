// What lies before somebody who runs over a track that moves.
#pragma once

#include <optional>
#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class Body;
class Transform;

class Lookout {
public:
    // He stands there; what he stands on doesn't strike him.
    Lookout(Vec3 feet, const Transform* ground);

    // Height of the ground at so many metres, or none down to 3 metres.
    std::optional<float> Ground(Vec3 way, float distance) const;
    // Metres from an edge to the other side, when one can jump there.
    std::optional<float> Gap(Vec3 way, float edge) const;

    struct Wall {
        float distance, height;  // metres, above his feet; the height may be beyond any jump
    };
    std::optional<Wall> WallAhead(Vec3 way, float reach) const;

    // Seconds until something that moves strikes who goes on at that speed, and, perhaps, jumps now; none within a second.
    std::optional<float> Strike(Vec3 velocity, float jumpSpeed = 0) const;

private:
    struct Mover {
        Ref<Body> body;
        float swing = 0;  // radians of its rhythm in a second, when it hangs on a rope

        float TurnIn(float time) const;  // radians about the axis of its present turning
    };
    void FindMovers();
    bool IsStruck(Vec3 place, float time) const;

    Vec3 _feet;
    const Transform* _ground;
    std::vector<Mover> _movers;
};
