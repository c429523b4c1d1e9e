// In the water before an island: a ship that touches it can send its pirate ashore.
#pragma once

#include "runtime/core/Component.h"

class ControllerIslandHop;

// On the layer "ShipTrigger", with a trigger collider.
class TriggerDockForHop : public Component {
    DESCRIBED(TriggerDockForHop)
public:
    const Ref<ControllerIslandHop>& _pHoppableIsland() const { return _islandController; }
    int _pStartPosIndex() const { return _indexDock; }  // where on the island one begins
    void Serve(const Ref<ControllerIslandHop>& island, int index);

private:
    Ref<ControllerIslandHop> _islandController;  // authored; none: that on which it lies, if a landing area is below it
    int _indexDock = 0;                          // authored
};
