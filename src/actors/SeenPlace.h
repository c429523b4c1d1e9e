// Where somebody is drawn who moves in physics steps: between the last two, or he would tremble.
#pragma once

#include "runtime/core/Maths.h"
#include "runtime/core/Time.h"

class SeenPlace {
public:
    // Before each step. What carries him moves him at once, and is drawn there, too.
    void Step(Vec3 place, Vec3 carried = {}) {
        _before = place;
        _carried = carried;
    }
    void Jump(Vec3 place) { Step(place); }  // he is there all of a sudden

    // `drift` is how far he will be carried in the next step.
    Vec3 At(Vec3 place, Vec3 drift = {}) const {
        return place + drift - (place - _before - _carried) * (1 - Time::BehindPhysicsStep());
    }

private:
    Vec3 _before, _carried;
};
