// Not built yet: islands that pirates can go ashore on, and their docks.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

class LandingArea : public Component {
    DESCRIBED(LandingArea)
};

class ControllerIslandHop : public Component {
    DESCRIBED(ControllerIslandHop)
public:
    bool _pIsLocked() const { return true; }
    bool _pHasTreasureChest() const { return false; }
    Ref<LandingArea> GetStartAreaByIndex(int /*index*/) const { return nullptr; }
    Ref<Transform> GetStartTransByIndex(int /*index*/) const { return nullptr; }
    void OnHopLocalPlayerToIsland() {}
    bool HasMapForActorType(const std::string& /*mapNameId*/) const { return false; }
    Vec3 GetClosetsDockToPos(Vec3 position) const { return position; }
};

// In the water before an island: who touches it can send a pirate ashore.
class TriggerDockForHop : public Component {
    DESCRIBED(TriggerDockForHop)
public:
    Ref<ControllerIslandHop> _pHoppableIsland() const { return nullptr; }
    int _pStartPosIndex() const { return 0; }
};
