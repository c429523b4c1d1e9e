// Ways over water that lead past all islands. Captains steer round one when they come to it; signs have to know before.
#pragma once

#include <vector>

#include "runtime/core/Maths.h"

class SeaRoute {
public:
    // The shortest one towards the middle of the sea, until so near to it. Where none leads there: straight on.
    static SeaRoute FindWayIn(Vec3 from, float radius);

    void Follow(Vec3 place);             // of who sails it: leaves out corners that he has passed, or needn't
    float LengthFrom(Vec3 place) const;  // metres; infinite where land lies before the next corner
    // The next corner, or a place beyond it: so many metres of the way ahead or more.
    Vec3 FindMark(Vec3 place, float ahead) const;
    Vec3 _pEnd() const { return _corners.empty() ? Vec3() : _corners.back(); }

private:
    std::vector<Vec3> _corners;  // the end is the last
};
