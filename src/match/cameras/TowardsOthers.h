// Where a fight has its middle.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicProject;

// From a ship to the middle between it and those that are near. Who comes or goes weighs nothing at first. The view looks
// north, where it reaches farther: above 1, who is in the south counts more, and who is in the north less.
Vec3 TowardsOthers(const ActorLogicProject& ship, float range, float south = 1);
