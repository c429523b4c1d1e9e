// Sails about, leg by leg: neither far out nor only in the middle, and away from islands.
#pragma once

#include "ships/captains/BehaveBoatMove.h"

class BehaveBoatMoveRoam : public BehaveBoatMove {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_ROAM;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;
    void OnUpdate() override;
    void OnPause() override { _isUnderWay = false; }

private:
    static constexpr float RADIUS_ROAM_MAX = 10, RADIUS_ROAM_AREA_PROPORTION = 0.25f, ROTATION_MIN = 10,
                           ROTATION_MAX = 30, ROTATION_AVOID_SINGLE_OBSTACLE = 90, TIME_MOVE_MAX = 5;

    void Plan();
    Vec3 FindDirection(float radius) const;

    bool _isUnderWay = false;
};
