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
    float hidden = 0, glass = 0;          // most of him is behind something solid, or behind what has thinned out

    int jumps = 0;  // turns of more than 25 degrees within 0.3 seconds

private:
    double _last = 0, _lastTurn = 0;
    Vec3 _before;  // where it looked 0.3 seconds ago
};
