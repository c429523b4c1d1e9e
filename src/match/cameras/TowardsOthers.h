// Where a fight has its middle.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicProject;

// From a ship to the middle between it and those that are near. Who comes or goes weighs nothing at first.
Vec3 TowardsOthers(const ActorLogicProject& ship, float range);
