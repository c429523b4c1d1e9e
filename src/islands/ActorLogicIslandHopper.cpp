/*
 * Holds just the type's description; the methods stand in the class.
 */
#include "islands/ActorLogicIslandHopper.h"

DESCRIBE(ActorLogicIslandHopper, ActorLogicProject)
