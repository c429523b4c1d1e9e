// A coin of the coin dash: floats until a ship takes it.
#pragma once

#include "ships/pickups/PickupBoat.h"

class SeaCoinObj : public BoatDrop {
    DESCRIBED(SeaCoinObj)
public:
    SeaCoinObj() { _despawnTime = 0; }

    static const std::vector<Ref<PickupBoat>>& _pCoinsActive() { return _coinsActive; }

    void PickUp(ActorLogicBoat& ship) override;

protected:
    std::vector<Ref<PickupBoat>>* ListOfKind() const override { return &_coinsActive; }

private:
    static inline std::vector<Ref<PickupBoat>> _coinsActive;
};
