// A hull as seen from above: round at both ends.
#pragma once

#include "runtime/core/Maths.h"

struct HullShape {
    Vec3 place, forward;
    float halfWidth, bow, stern;  // metres; from the place along forward

    // The shortest way, on the sea, on which it leaves the other one; none while they are apart.
    Vec3 WayOutOf(const HullShape& other) const;
};
