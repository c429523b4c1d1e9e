#include "ships/captains/BehaveBoatMoveEngage.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/captains/BrainVessel.h"

namespace {

constexpr int APPROACH = -1;

struct Route {
    int count;
    int markers[4];
};
// For each quadrant: when both head the same way, and when they don't.
constexpr Route ROUTES_SLOWER[4][2] = {{{4, {APPROACH, 2, 3, 4}}, {3, {2, 3, 4}}},
                                       {{4, {APPROACH, 6, 5, 4}}, {3, {6, 5, 4}}},
                                       {{2, {4, 5}}, {2, {4, 5}}},
                                       {{2, {4, 3}}, {2, {4, 3}}}};
constexpr Route ROUTES_FASTER[4][2] = {
    {{2, {0, 7}}, {2, {3, 4}}}, {{2, {0, 1}}, {2, {5, 4}}}, {{2, {1, 0}}, {2, {4, 5}}}, {{2, {7, 0}}, {2, {4, 3}}}};

}  // namespace

void BehaveBoatMoveEngage::InitialiseData() {
    BehaveBoatMove::InitialiseData();
    _stateCurrent = eState::MOVING_TO;
    _attackMarkerIndexs = {};
    _inVainFor = _sideOnFor = 0;
}

// One behind the other neither can hit, and equally fast ones would sail on like that for ever, also in a circle. Whoever has
// the other in his wake comes about and passes him, side to side.
bool BehaveBoatMoveEngage::TurnsSideOn() {
    const Vec3 way = _pTargetInfo()->_positionFloor - _pPosition(), along = way.Normalised();
    const bool isNear = way.Length() < DIST_BROADSIDE;
    const float ahead = Dot(along, _pForward());
    if (_sideOnFor <= 0) {
        const auto brain = _brainProjectOwner.As<BrainVessel>();
        // Weak captains shoot only straight to the side.
        const float bearsFrom = std::max(BEARS, brain ? std::cos(brain->_pFireConeAngleSide() * DegreesToRadians) : 0);
        const bool bears = std::abs(Dot(along, _actorProjectOwner->_pRight())) > bearsFrom;
        _inVainFor = isNear && !bears ? _inVainFor + Time::Delta() : 0;
        if (_inVainFor < TIME_IN_VAIN) return false;
        _inVainFor = 0;
        const Vec3 across = Cross(Vec3::Up(), along);
        const float asTarget = Dot(across, _pActorTarget()->_pForward()), turn = Dot(across, _pForward());
        // Side by side both have time to aim. Else the shorter way, or inwards, where there is more room.
        _turnsRight = std::abs(asTarget) > 0.3f ? asTarget > 0
                      : std::abs(turn) > 0.2f   ? turn > 0
                                                : Dot(across, _pPosition()) < 0;
    }
    _sideOnFor += Time::Delta();
    const bool isAbout = !isNear || ahead > 0.3f;
    if (_sideOnFor > (isAbout ? TIME_SIDE_ON : TIME_COMING_ABOUT)) _sideOnFor = 0;
    // Towards whoever would else stay astern.
    const float nearer = ahead < -0.2f ? 1.5f : Clamp((way.Length() - ALONGSIDE) * 0.1f, -0.5f, 0.8f);
    ChaseTo(_pPosition() + (Cross(Vec3::Up(), along) * (_turnsRight ? 1 : -1) + along * nearer) * DIST_ENGAGE);
    return true;
}

Vec3 BehaveBoatMoveEngage::EngageRoot() const {
    return _pTargetInfo()->_positionFloor + _pActorTarget()->transform().VectorToWorld(ENGAGE_OFFSET_LOCAL);
}

BehaveBoatMoveEngage::eQuadrant BehaveBoatMoveEngage::FindQuadrantOfTarget() const {
    const Vec3 fromRoot = _pPosition() - EngageRoot();
    const bool isRight = Dot(fromRoot, _pActorTarget()->_pRight()) >= 0;
    if (Dot(fromRoot, _pActorTarget()->_pForward()) > 0)
        return isRight ? eQuadrant::FRONT_RIGHT : eQuadrant::FRONT_LEFT;
    return isRight ? eQuadrant::REAR_RIGHT : eQuadrant::REAR_LEFT;
}

// Of two that hunt each other round an island only one turns back, or they would never meet.
std::optional<Vec3> BehaveBoatMoveEngage::_pQuarry() const {
    const ActorLogicBase* const target = _pActorTarget();
    return target && target->_pIdActor() < _actorProjectOwner->_pIdActor() ? target->_pVelocity() : Vec3();
}

void BehaveBoatMoveEngage::OnUpdate() {
    if (!_pHasTarget()) return Finish();
    if (TurnsSideOn()) return;
    const float distance = Distance(_pPosition(), EngageRoot());
    if (_stateCurrent == eState::MOVING_TO) {
        ChaseTo(_pTargetInfo()->_positionFloor);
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
    if (marker == APPROACH || !target) ChaseTo(_posApproach);
    else ChaseTo(target->AttackMarker(marker).Position());
    if (_pIsAtDestination()) _attackMarkerIndexs = _attackMarkerIndexs.subspan(1);
}

void BehaveBoatMoveEngage::PlotRoute() {
    const ActorLogicBase& target = *_pActorTarget();
    const bool isSlower = target._pActorData()->_pSpeedMax() > _brainProjectOwner->_pSpeedMax();
    const bool headsSameWay = Dot(target._pForward(), _pForward()) > 0;
    _quadOnPlot = FindQuadrantOfTarget();
    const Route& route = (isSlower ? ROUTES_SLOWER : ROUTES_FASTER)[size_t(_quadOnPlot)][headsSameWay ? 0 : 1];
    _attackMarkerIndexs = {route.markers, size_t(route.count)};
    const Vec3 aside = _quadOnPlot == eQuadrant::FRONT_LEFT ? -target._pRight() : target._pRight();
    _posApproach = EngageRoot() + (aside + target._pForward()) * DIST_ENGAGE;
}
