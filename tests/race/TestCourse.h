// A short race track with a bit of everything: slopes, stairs, a wall, gaps, an arm that sweeps and a block that slides.
#pragma once

#include "TestRace.h"

class TestCourse {
public:
    explicit TestCourse(TestRace& race);

    float length = 0;  // metres along z; it begins at the origin

private:
    void Floor(float size);
    void Slope(float size, float degrees);
    void Gap(float size);
    void Stairs(int count, float high, float deep);
    void Mark();  // a waypoint

    Vec3 _end;
    std::vector<Vec3> _places;
};
