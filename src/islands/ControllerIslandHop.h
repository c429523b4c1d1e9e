// Not built yet: islands that pirates can go ashore on, and their docks.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

class LandingArea : public Component {};

class ControllerIslandHop : public Component {
public:
    bool _pIsLocked() const { return true; }
    bool _pHasTreasureChest() const { return false; }
    Ref<LandingArea> GetStartAreaByIndex(int /*index*/) const { return nullptr; }
    Ref<Transform> GetStartTransByIndex(int /*index*/) const { return nullptr; }
    void OnHopLocalPlayerToIsland() {}
};

// In the water before an island: who touches it can send a pirate ashore.
class TriggerDockForHop : public Component {
public:
    Ref<ControllerIslandHop> _pHoppableIsland() const { return nullptr; }
    int _pStartPosIndex() const { return 0; }
};
