/*
 * Holds only the DESCRIBE line; the handlers are inline in the header.
 */
#include "engine/physics/CollisionMessageReceiver.h"

DESCRIBE(CollisionMessageReceiver, Component)
