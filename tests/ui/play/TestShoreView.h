// How well one sees one's pirate ashore, in seconds of a way.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;

class ShoreView {
public:
    void Look(const ActorLogicIslandHopper& pirate);  // each frame

    float all = 0;
    float close = 0, steep = 0, low = 0;  // less than 3 metres from his head; above 60 degrees; below his own eyes
    float hidden = 0, glass = 0;          // most of him by something solid, or by what has thinned out
    int jumps = 0;                        // turns of more than 25 degrees within 0.3 seconds

private:
    enum class Sight { FREE, THROUGH_GLASS, NONE };
    static Sight Of(Vec3 eye, Vec3 feet, const ActorLogicIslandHopper& pirate);

    double _last = 0, _lastTurn = 0;
    Vec3 _before;  // where it looked 0.3 seconds ago
};
