// A short race track with a bit of everything: slopes, stairs, a wall, gaps, an arm that sweeps and a block that slides.
#pragma once

#include "TestRace.h"

class TestCourse {
public:
    static constexpr float Height = 1.5f;  // of its start; the sea is at 0

    explicit TestCourse(TestRace& race);
    // Fifteen bots at the start, in rows of five.
    std::vector<Ref<ActorLogicCharacter>> LaunchAll() const;

    float length = 0;  // metres along z; it begins at 0

private:
    void Floor(float size);
    void Slope(float size, float degrees);
    void Gap(float size);
    void Stairs(int count, float high, float deep);
    void Mark();  // a waypoint

    TestRace& _race;
    Vec3 _end{0, Height, 0};
    std::vector<Vec3> _places;
};
