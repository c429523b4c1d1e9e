// A hull as seen from above: round at both ends.
#pragma once

#include "runtime/core/Maths.h"

struct HullShape {
    Vec3 place, forward;
    float halfWidth, bow, stern;  // metres; from the place along forward

    // Its outline is as far from the line between them as it is wide.
    Vec3 Aft() const { return place + forward * (stern + halfWidth); }
    Vec3 Fore() const { return place + forward * (bow - halfWidth); }

    // With so many metres of water all round.
    HullShape With(float water) const { return {place, forward, halfWidth + water, bow + water, stern - water}; }
    // The shortest way, on the sea, on which it leaves the other one; none while they are apart.
    Vec3 WayOutOf(const HullShape& other) const;
};
