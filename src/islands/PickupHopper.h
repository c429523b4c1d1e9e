// What lies on islands and is taken by pirates who run into it.
#pragma once

#include "ships/pickups/PickupBase.h"

class ActorLogicIslandHopper;

// With a trigger collider on the layer "IRTrigger".
class PickupHopper : public PickupBase {
    DESCRIBED(PickupHopper)
public:
    bool _pIsLandBased() const override { return true; }
    virtual void PickUp(ActorLogicIslandHopper& hopper) = 0;

    void OnTriggerEntered(Collider& other) override;
};

class PickupHopperChest : public PickupHopper {
    DESCRIBED(PickupHopperChest)
public:
    void PickUp(ActorLogicIslandHopper& hopper) override;
    void TakenBy(ActorLogicBoat& ship) override;
};

class PickupHopperCoin : public PickupHopper {
    DESCRIBED(PickupHopperCoin)
public:
    void PickUp(ActorLogicIslandHopper& hopper) override;
};
