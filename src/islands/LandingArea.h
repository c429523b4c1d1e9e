// Where on an island a pirate comes down who was fired at it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class BoxCollider;

// On a start point.
class LandingArea : public Component {
    DESCRIBED(LandingArea)
public:
    // From corner to corner of the area, 0 to 1 each way.
    Vec3 GetSpawnLocation(Vec2 normalisedPos) const;

private:
    Ref<BoxCollider> _spawnArea;  // authored: only its size counts; none: the place of the object itself
};
