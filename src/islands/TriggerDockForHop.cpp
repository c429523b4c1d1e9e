#include "islands/TriggerDockForHop.h"

#include "islands/ControllerIslandHop.h"

DESCRIBE(TriggerDockForHop, Component, _islandController, _indexDock)
