// Not built yet: islands, and the pirates who go ashore.
#include "islands/CannonHopperSpawner.h"
#include "islands/ControllerIslandShop.h"

DESCRIBE(ActorLogicIslandHopper, ActorLogicProject)
DESCRIBE(CannonHopperSpawner, Component)
DESCRIBE(ControllerIslandHop, Component)
DESCRIBE(ControllerIslandShop, Component)
DESCRIBE(LandingArea, Component)
DESCRIBE(TriggerDockForHop, Component)
