/*
 * Ties a dock trigger to an island and to a start index on it.
 */
#include "islands/TriggerDockForHop.h"

#include "islands/ControllerIslandHop.h"

DESCRIBE(TriggerDockForHop, Component, _islandController, _indexDock)

void TriggerDockForHop::Serve(const Ref<ControllerIslandHop>& island, int index) {
    _islandController = island;
    _indexDock = index;
}
