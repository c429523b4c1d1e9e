/*
 * Closes in on the target, then follows a short route of markers around it. PlotRoute picks the
 * route by relative speed, quadrant and heading; FollowRoute works through it and plots anew when
 * it is used up or the quadrant changes.
 */
#include "ships/captains/BehaveBoatMoveEngage.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "runtime/core/SceneObject.h"

namespace {

constexpr int APPROACH = -1;

// The count is needed because unused places are filled with 0, which is itself a marker.
struct Route {
    int count;
    int markers[4];
};
// For each quadrant: when both head the same way, and when they don't.
constexpr Route ROUTES_SLOWER[4][2] = {{{4, {APPROACH, 2, 3, 4}}, {3, {2, 3, 4}}},
                                       {{4, {APPROACH, 6, 5, 4}}, {3, {6, 5, 4}}},
                                       {{2, {4, 5}}, {2, {4, 5}}},
                                       {{2, {4, 3}}, {2, {4, 3}}}};
// Rows follow the order of eQuadrant, which indexes them. A faster ship at the front right,
// heading the same way, takes markers 0 and 7, across the bow.
constexpr Route ROUTES_FASTER[4][2] = {
    {{2, {0, 7}}, {2, {3, 4}}}, {{2, {0, 1}}, {2, {5, 4}}}, {{2, {1, 0}}, {2, {4, 5}}}, {{2, {7, 0}}, {2, {4, 3}}}};

}  // namespace

void BehaveBoatMoveEngage::InitialiseData() {
    BehaveBoatMove::InitialiseData();
    _stateCurrent = eState::MOVING_TO;
    _attackMarkerIndexs = {};
}

Vec3 BehaveBoatMoveEngage::EngageRoot() const {
    return _pTargetInfo()->_positionFloor + _pActorTarget()->transform().VectorToWorld(ENGAGE_OFFSET_LOCAL);
}

// Exactly abeam of the root counts as rear, and exactly in line as right.
BehaveBoatMoveEngage::eQuadrant BehaveBoatMoveEngage::FindQuadrantOfTarget() const {
    const Vec3 fromRoot = _pPosition() - EngageRoot();
    const bool isRight = Dot(fromRoot, _pActorTarget()->_pRight()) >= 0;
    if (Dot(fromRoot, _pActorTarget()->_pForward()) > 0)
        return isRight ? eQuadrant::FRONT_RIGHT : eQuadrant::FRONT_LEFT;
    return isRight ? eQuadrant::REAR_RIGHT : eQuadrant::REAR_LEFT;
}

void BehaveBoatMoveEngage::OnUpdate() {
    if (!_pHasTarget()) return Finish();
    const float distance = Distance(_pPosition(), EngageRoot());
    if (_stateCurrent == eState::MOVING_TO) {
        _pPosDestination(_pTargetInfo()->_positionFloor);
        // Two distances keep the state from flickering: it engages at 25 but lets go beyond 32, so
        // at 28 it stays as it was.
        if (distance > DIST_BROADSIDE) return;
        _stateCurrent = eState::BROAD_SIDING;
        PlotRoute();
    } else if (distance > DIST_DISENGAGE) {
        _stateCurrent = eState::MOVING_TO;
    } else {
        FollowRoute();
    }
}

void BehaveBoatMoveEngage::OnFixedUpdate() {
    BehaveBoatMove::OnFixedUpdate();
    if (!_pHasTarget()) Finish();
}

void BehaveBoatMoveEngage::FollowRoute() {
    if (_attackMarkerIndexs.empty() || FindQuadrantOfTarget() != _quadOnPlot) return PlotRoute();
    const int marker = _attackMarkerIndexs.front();
    const ActorLogicProject* const target = _pActorTargetProject();
    // The approach point is no marker index and must be caught before AttackMarker. Markers are
    // read afresh, so they move with the target.
    if (marker == APPROACH || !target) _pPosDestination(_posApproach);
    else _pPosDestination(target->AttackMarker(marker).Position());
    if (_pIsAtDestination()) _attackMarkerIndexs = _attackMarkerIndexs.subspan(1);
}

void BehaveBoatMoveEngage::PlotRoute() {
    const ActorLogicBase& target = *_pActorTarget();
    // Equal speeds take the routes for the faster ship.
    const bool isSlower = target._pActorData()->_pSpeedMax() > _brainProjectOwner->_pSpeedMax();
    const bool headsSameWay = Dot(target._pForward(), _pForward()) > 0;
    _quadOnPlot = FindQuadrantOfTarget();
    const Route& route = (isSlower ? ROUTES_SLOWER : ROUTES_FASTER)[size_t(_quadOnPlot)][headsSameWay ? 0 : 1];
    // The span points into the constant table, so it outlives this call, and stepping through it
    // copies nothing.
    _attackMarkerIndexs = {route.markers, size_t(route.count)};
    // Left for the front left quadrant, right for the other three. The point lies 15 aside and 15
    // ahead of the root, and stays put until the next plot.
    const Vec3 aside = _quadOnPlot == eQuadrant::FRONT_LEFT ? -target._pRight() : target._pRight();
    _posApproach = EngageRoot() + (aside + target._pForward()) * DIST_ENGAGE;
}
