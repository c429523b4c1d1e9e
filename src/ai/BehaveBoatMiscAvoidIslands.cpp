/*
 * Leads a ship round an island that lies across the straight line to its destination. OnUpdate
 * casts a ray there from time to time, chooses a way round the island it meets, and follows the
 * ring from _indexCurrent to _indexFinish. _islandData ties this together: while it is set and has
 * points the ship steers by the ring, and clearing it sends the ship straight on.
 */
#include "ai/BehaveBoatMiscAvoidIslands.h"

#include "actors/ActorLogicProject.h"
#include "ai/AvoidableIsland.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

namespace {

std::optional<RayHit> FindIsland(Vec3 from, Vec3 to) {
    return Physics::Ray(from, (to - from).Normalised(), Distance(from, to), GlobalDefines::LAYERMASK_ISLANDS,
                        Triggers::Ignore);
}

}  // namespace

void BehaveBoatMiscAvoidIslands::InitialiseData() {
    BehaveProject::InitialiseData();
    // Cleared before the validity check, so that no island from an earlier use remains.
    _islandData = nullptr;
    if (!_pIsValid()) return;
    _posRequested = _brainProjectOwner->_pDestinationPos();
    _timerCastDestination = Random::Float(0, TIME_DEST_CASTS);  // not all ships in the same frame
}

bool BehaveBoatMiscAvoidIslands::_pHasAvoidance() const { return _islandData && _islandData->_pHasWps(); }

void BehaveBoatMiscAvoidIslands::RequestDestination(Vec3 position) {
    // A goal that moves 5 m or more (3 east and 4 north make just 25) is cast for in the next
    // update; smaller moves wait for the timer.
    if ((position - _posRequested).LengthSqr() >= DIST_FOR_IMMEDIATE_RECAST_SQRD) _timerCastDestination = 0;
    _posRequested = position;
    if (_brainProjectOwner) _brainProjectOwner->IssueMoveOrder(position, 1);
}

void BehaveBoatMiscAvoidIslands::OnUpdate() {
    if (_brainProjectOwner->_pIsAtCurrentDestination()) return;
    _timerCastDestination -= Time::Delta();
    if (_timerCastDestination <= 0) CastForDestination();
    if (_pHasAvoidance()) UpdatePath();
}

void BehaveBoatMiscAvoidIslands::CastForDestination() {
    _timerCastDestination = TIME_DEST_CASTS;
    const auto hit = FindIsland(_pPosition(), _posRequested);
    AvoidableBase* const coast = hit ? hit->collider->Object().Get<AvoidableBase>() : nullptr;
    const Ref<AvoidableIsland> island = coast ? coast->_pIslandData() : nullptr;
    // Choosing again here would begin at the nearest point anew and could turn the ship round
    // halfway.
    if (island && island == _islandData) return;  // on its way round it
    // Also ends the way round when the ray meets no island.
    _islandData = island;
    if (!_pHasAvoidance()) return;
    const AvoidableIsland::WayRound way = _islandData->FindWayRound(_pPosition(), _pForward());
    _indexCurrent = way.index;
    _cw = way.clockwise;
    _indexFinish = _islandData->GetWpIndexClosestToPos(_posRequested);
}

void BehaveBoatMiscAvoidIslands::UpdatePath() {
    const AvoidancePoint* const wp = _islandData->GetWpByIndex(_indexCurrent);
    if (!wp) {
        _islandData = nullptr;
        return;
    }
    _posAvoidance = wp->_pPosWp();
    if (Distance(_pPosition(), _posAvoidance) <= _brainProjectOwner->_pArrivalRange())
        _indexCurrent = _islandData->WrapIndex(_indexCurrent, _cw);
    if (_indexCurrent != _indexFinish) LeaveEarlier();
    // Asked a second time because LeaveEarlier may have moved the finish to the current point.
    if (_indexCurrent == _indexFinish) _islandData = nullptr;  // the destination is in sight
}

void BehaveBoatMiscAvoidIslands::LeaveEarlier() {
    _timerCastWp -= Time::Delta();
    if (_timerCastWp > 0) return;
    _timerCastWp = TIME_WP_CASTS;
    // One point back against the way it sails: clockwise with finish 5 it tries 4, which becomes
    // the finish if no island hides the destination from there.
    const int before = _islandData->WrapIndex(_indexFinish, !_cw);
    if (!FindIsland(_islandData->GetWpByIndex(before)->_pPosWp(), _posRequested)) _indexFinish = before;
}
