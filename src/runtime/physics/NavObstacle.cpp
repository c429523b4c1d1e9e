/*
 * Describes a component that has no properties of its own.
 */
#include "runtime/physics/NavObstacle.h"

DESCRIBE(NavObstacle, Component)
