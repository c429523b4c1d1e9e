// Sails up to the target, then round it from point to point, so that the guns of a side bear.
#pragma once

#include <span>

#include "ships/captains/BehaveBoatMove.h"

class BehaveBoatMoveEngage : public BehaveBoatMove {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_ENGAGE;
    int _pBehaviourType() const override { return ID; }

    // Around a point before the target's bow lie its attack markers, 0 ahead and on clockwise, at the first of these
    // distances.
    static constexpr Vec3 ENGAGE_OFFSET_LOCAL{0, 0, 5};
    static constexpr float DIST_ENGAGE = 15, DIST_BROADSIDE = 25, DIST_DISENGAGE = 32;

    void InitialiseData() override;
    void OnUpdate() override;
    void OnFixedUpdate() override;
    void OnPause() override { _stateCurrent = eState::MOVING_TO; }

private:
    enum class eState { MOVING_TO, BROAD_SIDING };
    enum class eQuadrant { FRONT_RIGHT, FRONT_LEFT, REAR_RIGHT, REAR_LEFT };

    Vec3 EngageRoot() const;
    eQuadrant FindQuadrantOfTarget() const;  // in which of the target's we are
    void FollowRoute();
    void PlotRoute();

    eState _stateCurrent = eState::MOVING_TO;
    eQuadrant _quadOnPlot = eQuadrant::FRONT_RIGHT;
    std::span<const int> _attackMarkerIndexs;  // still to come; -1: the point below
    Vec3 _posApproach;
};
