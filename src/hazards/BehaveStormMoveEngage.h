// Follows the target for as long as there is one.
#pragma once

#include "ships/captains/BehaveBoatMove.h"

class BehaveStormMoveEngage : public BehaveBoatMove {
public:
    static constexpr int ID = eBehaviourProject::STORM_MOVE_ENGAGE;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;
    void OnFixedUpdate() override;
};
