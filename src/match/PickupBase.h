// Not built yet: things that ships and pirates collect by touching them.
#pragma once

#include "runtime/core/SceneObject.h"
#include "progression/GameDefines.h"

class ActorLogicBoat;
class ControllerPickupsInArea;

class PickupBase : public Component {
    DESCRIBED(PickupBase)
public:
    ePickupType _pType() const { return _type; }
    Ref<ControllerPickupsInArea> _pController() const { return nullptr; }  // the place that it belongs to
    bool _pCollected() const { return false; }
    virtual void Return() {}  // to its pool

protected:
    ePickupType _type = ePickupType::NUM_PICKUPS;  // authored
};

// A chest that floats.
class PickupBoatChest : public PickupBase {
    DESCRIBED(PickupBoatChest)
};

// Everything that floats and can be taken, for bots.
struct PickupBoat {
    static const std::vector<Ref<PickupBase>>& _pPickupsActive() {
        static const std::vector<Ref<PickupBase>> none;
        return none;
    }
};

class ControllerPickupsInArea : public Component {
public:
    int _pIdController() const { return -1; }
    void ResetChestPickup() {}
    void PlaceSeaChest(Vec3 /*position*/) {}
};
