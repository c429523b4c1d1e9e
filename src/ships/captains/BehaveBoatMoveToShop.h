// Sails to a shop with the chests aboard.
#pragma once

#include "ships/captains/BehaveBoatErrand.h"

class ControllerIslandShop;

class BehaveBoatMoveToShop : public BehaveBoatErrand {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_TO_SHOP;
    int _pBehaviourType() const override { return ID; }

    void GoTo(const Ref<ControllerIslandShop>& shop);  // after the push

    void InitialiseData() override;
    void OnUpdate() override;

private:
    Ref<ControllerIslandShop> _shopTarget;
};
