// Not built yet: the cannon that fires pirates ashore, and shops.
#include "islands/CannonHopperSpawner.h"
#include "islands/ControllerIslandShop.h"

DESCRIBE(CannonHopperSpawner, Component)
DESCRIBE(ControllerIslandShop, Component)
