// Sails up to the target, then round it from point to point, so that the guns of a side bear. Whose guns
// don't bear for a moment turns a side to it and sails alongside.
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

protected:
    std::optional<Vec3> _pQuarry() const override;

private:
    enum class eState { MOVING_TO, BROAD_SIDING };
    enum class eQuadrant { FRONT_RIGHT, FRONT_LEFT, REAR_RIGHT, REAR_LEFT };

    static constexpr float ALONGSIDE = 12;                            // metres
    static constexpr float BEARS = 0.85f;                             // cosine
    static constexpr float TIME_IN_VAIN = 0.5f;                       // seconds
    static constexpr float TIME_SIDE_ON = 8, TIME_COMING_ABOUT = 10;  // seconds

    bool TurnsSideOn();
    Vec3 EngageRoot() const;
    eQuadrant FindQuadrantOfTarget() const;  // in which of the target's we are
    void FollowRoute();
    void PlotRoute();

    eState _stateCurrent = eState::MOVING_TO;
    eQuadrant _quadOnPlot = eQuadrant::FRONT_RIGHT;
    std::span<const int> _attackMarkerIndexs;  // still to come; -1: the point below
    Vec3 _posApproach;
    float _inVainFor = 0, _sideOnFor = 0;  // seconds: near but without a gun that bears; turning
    bool _turnsRight = false;              // of the way to the target
};
