// Turns back from the storm towards the middle of the battle area.
#pragma once

#include "ships/captains/BehaveBoatMove.h"

class BehaveBoatMoveEnterArena : public BehaveBoatMove {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_ENTER_ARENA;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;
    void OnUpdate() override;

private:
    static constexpr float ROTATION_MIN = 0, ROTATION_MAX = 45, DIST_TO_TRAVEL = 20, TIME_MOVE_MAX = 10;
    enum class eState { PLOTTING, MOVING_TO };

    void Plot();

    eState _stateCurrent = eState::PLOTTING;
    float _distNorm = 0;  // from the middle when it was plotted; 1: on the border
};
