// A coin of the coin dash: floats until a ship takes it.
#pragma once

#include "ships/pickups/PickupBoat.h"

class SeaCoinObj : public BoatDrop {
    DESCRIBED(SeaCoinObj)
public:
    SeaCoinObj() { _despawnTime = 0; }

    static const std::vector<Ref<PickupBoat>>& _pCoinsActive() { return _coinsActive; }

    void PickUp(ActorLogicBoat& ship) override;

    void EachFrame() override;

protected:
    void Spawn() override;
    std::vector<Ref<PickupBoat>>* ListOfKind() const override { return &_coinsActive; }

private:
    void Drift();

    float _lies = 0;  // seconds
    static inline std::vector<Ref<PickupBoat>> _coinsActive;
};
