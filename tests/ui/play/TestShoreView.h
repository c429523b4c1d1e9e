// How well one sees one's pirate ashore.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;

class ShoreView {
public:
    void Look(const ActorLogicIslandHopper& pirate);  // each frame

    // Seconds.
    float all = 0;
    float close = 0, steep = 0, low = 0;  // less than 3 metres from his head; above 60 degrees; lower than his belt
    float hidden = 0;                     // most of him is behind something solid

private:
    double _last = 0;
};
