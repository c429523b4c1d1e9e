/*
 * Walks a pirate ashore to a goal that the derived behaviours choose: the chest, or his ship. Each
 * update checks that he has a goal and still comes nearer to it, then takes the last steps,
 * follows his path, or plans one if he was waiting. Plan hands a path finder to the traverser;
 * Steer turns the current plot into a follow point and signals on the brain, from which his
 * controller works stick and jump button.
 */
#include "islands/hopper/BehaveHopperMove.h"

#include "actors/MovementSystemBase.h"
#include "engine/core/PlaneExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

void BehaveHopperMove::InitialiseData() {
    BehaveHopper::InitialiseData();
    _traverser = std::make_unique<PathTraverser>(*_pBrain());
    _stateCurrent = eState::WAITING;
    BeginApproach();
    _landing.reset();
    TellSteering(false, 0);
}

void BehaveHopperMove::OnShutdown() {
    // Wait still uses the traverser, so that is dropped only afterwards.
    if (_pBrain()) Wait();
    _traverser.reset();
}

void BehaveHopperMove::TellSteering(bool jumps, float stuck) {
    _brainHopperOwner->_pOnJumpLink(jumps);
    _brainHopperOwner->_pStuckTimerNorm(stuck);
}

void BehaveHopperMove::Wait() {
    // Only the change into waiting stops the traverser and clears the signals; a repeated call
    // does nothing.
    if (std::exchange(_stateCurrent, eState::WAITING) == eState::WAITING) return;
    TellSteering(false, 0);
    _traverser->StopMovement();
}

void BehaveHopperMove::OnUpdate() {
    BehaveHopper::OnUpdate();
    // The base may just have recalled him, so whether to go on has to be asked after it.
    if (!_pShouldUpdate()) return;
    const MovementSystemBase* const moves = _actorHopperOwner->_pMovementSystem();
    if (moves && moves->_pMoveControllingMovement()) return Wait();
    // ChooseGoal reads the island, and all steps below read the goal that it leaves; hence this
    // order.
    if (!_islandController || !ChooseGoal()) return Finish();
    // When he is given up on, he counts as alive only if he carries the chest.
    if (!DoesComeNearer()) return Recall(_pHasChest());
    if (IsThere()) return TakeLastSteps();
    _traverser->UpdateTraversal();
    if (_stateCurrent == eState::TRAVERSINGPATH) UpdateMoving();
    else if (_pMap() && _actorHopperOwner->_pIsGrounded()) {
        _pBrain()->_pFollowPos(_pPosition());  // he stands until he knows the way
        Plan();
    }
}

void BehaveHopperMove::BeginApproach() {
    // Infinity makes the first distance measured count as progress.
    _nearest = INFINITY;
    _timeWithoutProgress = 0;
}
bool BehaveHopperMove::DoesComeNearer() {
    const float distance = Distance(_pPosition(), _pGoal());
    _timeWithoutProgress += Time::Delta();
    // From a nearest distance of 10 m, 9.8 m changes nothing, while 9.7 m restarts the clock.
    // Swaying to and fro on one spot therefore doesn't pass for progress.
    if (distance < _nearest - 0.25f) {
        _nearest = distance;
        _timeWithoutProgress = 0;
    }
    return _timeWithoutProgress < TIME_WITHOUT_PROGRESS_MAX;
}

// He may stand lower than all places, at the water's edge.
Vec3 BehaveHopperMove::_pStart() const {
    const Vec3 place = _pPosition() + Vec3::Up() * 0.3f;
    WpMap* const map = _pMap();
    if (!map || map->FindClosestWpToPosition(place, true)) return place;
    const Wp* const above = map->FindClosestWpToPosition(place, false);
    return above ? above->_pPosition() : place;
}

// No place of the map is nearer to the goal than the one that he stands at.
bool BehaveHopperMove::IsThere() const {
    WpMap* const map = _pMap();
    const Wp* const last = map ? map->FindClosestWpToPosition(_pGoal(), false) : nullptr;
    // He has to stand on the ground as well: flying past the last place in a jump is not arriving.
    return last && _actorHopperOwner->_pIsGrounded() && last == map->FindClosestWpToPosition(_pStart(), true);
}

void BehaveHopperMove::Plan(int turns) {
    auto finder = PathFinderPool::GetPathFinder();
    // The derived behaviour fills the finder with start, goal and map, and answers with the
    // direction that the turns are counted from.
    const Vec3 first = SetUp(*finder);
    // Turns 1, 2 and 3 look 135, 270 and 405 degrees aside, the last being 45. Turns 0 to 7 thus
    // try eight different directions, 45 degrees apart.
    finder->_pDirection(Quat::About(Vec3::Up(), float(turns) * 135) * first);
    _turns = turns;
    _isNewPath = true;
    _heightAtPathPlan = _pPosition().y;
    _stateCurrent = eState::TRAVERSINGPATH;
    TellSteering(false, 0);
    _traverser->TraverseToDestUsingPathFinder(std::move(finder));
}

// A search that looks ahead first may miss the only way. Then others look elsewhere first, before he sets out.
bool BehaveHopperMove::DoesPathMiss() {
    // Each path is judged once, when its search is done. After turn 7 all directions have been
    // tried, and he takes the path even if it ends elsewhere; otherwise he would search for ever.
    if (!std::exchange(_isNewPath, false) || _turns == 7) return false;
    const PathPlot* const last = _traverser->_pPath()->_pLastPlot();
    WpMap* const map = _pMap();
    return last && map && last->_wp != map->FindClosestWpToPosition(_pGoal(), false);
}

void BehaveHopperMove::UpdateMoving() {
    if (_traverser->_pIsPathFinding()) return;
    if (_traverser->_pHasPath() && DoesPathMiss()) return Plan(_turns + 1);
    // Waiting is what leads to a new search: the next update in which he stands on the ground,
    // with a map, plans again.
    if (!_traverser->_pHasPath() || !UpdateFollowing()) return Wait();
    // UpdateFollowing may have recalled him or begun another search, so both are asked again
    // before the path is read.
    if (!_pShouldUpdate() || !_traverser->_pHasPath()) return;
    const PathPlot* const plot = _traverser->_pPath()->GetPlot(_traverser->_pUIdCurrentWp());
    if (!plot) return;
    if (HasFallen(*plot)) Wait();
    else Steer(*plot);
}

// He is on the ground, but far below the way.
bool BehaveHopperMove::HasFallen(const PathPlot& at) const {
    const float lowest = at._next ? std::min(at._posWorld.y, at._next->_posWorld.y) : at._posWorld.y;
    // With plots at 3 m and 2 m and a search begun at 2.5 m, he has fallen below 1.2 m. The height
    // at the search counts too, since a way begun at the water's edge starts lower than its first
    // plot.
    return _actorHopperOwner->_pIsStanding() && _pPosition().y < std::min(lowest, _heightAtPathPlan) - 0.8f;
}

namespace {

bool HasGround(Vec3 place) {
    // The ray starts 0.45 m above the place and ends 0.4 m below it, so small steps and dips still
    // count as ground.
    return bool(Physics::Ray(place + Vec3::Up() * 0.45f, -Vec3::Up(), 0.85f,
                             uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore));
}
bool HasGround(Vec3 from, Vec3 to) {
    constexpr float Stride = 0.4f;  // metres
    // Over 1 m it probes at 0, 0.4 and 0.8 m. The end itself is not probed.
    for (Vec3 place = from; !SamePoint(place, to); place = MoveTowards(place, to, Stride))
        if (!HasGround(place)) return false;
    return true;
}

}  // namespace

void BehaveHopperMove::Steer(const PathPlot& at) {
    const PathPlot* const next = at._next;
    const bool isInAir = !_actorHopperOwner->_pIsGrounded();
    // In mid-jump the landing stays his aim, even if the traverser has gone on to another plot
    // meanwhile.
    if (!next || (isInAir && _landing)) {
        if (_landing) _pBrain()->_pFollowPos(*_landing);
        return TellSteering(isInAir, 0);
    }
    _landing.reset();
    if (!HasGround(next->_posWorld)) {
        // Lifts and rafts come and go: he waits for one, or on it.
        _traverser->Rest();
        // If the plot he is at has lost its ground too, he stays where he is.
        _pBrain()->_pFollowPos(HasGround(at._posWorld) ? at._posWorld : _pPosition());
        return TellSteering(false, 0);
    }
    const bool jumps = next->_linkType == eLinkType::JUMP;
    TellSteering(jumps, _traverser->_pStuckTimeNormalised());
    // Remembered while he is still on the ground, because the branch above needs it once he has
    // taken off.
    if (jumps) _landing = next->_posWorld;
    // Corners are cut only over firm ground.
    if (!jumps && HasGround(_pPosition(), _pBrain()->_pFollowPos())) return;
    // Who has just landed can't jump yet, and would run on over the edge.
    const bool waits = jumps && !_actorHopperOwner->_pCanJump();
    _pBrain()->_pFollowPos(waits ? at._posWorld : next->_posWorld);
}

// ---- to the chest ----

void BehaveHopperMoveGatherChest::InitialiseData() {
    BehaveHopperMove::InitialiseData();
    _transChest = nullptr;
}

bool BehaveHopperMoveGatherChest::ChooseGoal() {
    if (_pHasChest()) return false;
    const auto& pickups = _islandController->_pPickupController();
    const ActorLogicIslandHopper* const rival = _pHopperTarget();
    // Kept to notice a change of goal, for instance from the chest on the ground to the rival who
    // has picked it up.
    const Ref<Transform> before = _transChest;
    if (_islandController->_pHasTreasureChest() && !pickups->_pIsChestCollected())
        _transChest = pickups->_pTransChest();
    else if (rival && rival->_pHasChest()) _transChest = rival->_pTargetTrans();
    else if (!rival) _transChest = nullptr;
    // A new goal gets its full time; the nearest distance to the old one says nothing about it.
    if (!(_transChest == before)) BeginApproach();
    return bool(_transChest);
}

Vec3 BehaveHopperMoveGatherChest::SetUp(PathFinder& finder) {
    _posChestAtPathPlan = _pGoal();
    finder.SetUp(_pStart(), _pGoal(), _pMap(), true);
    return (_pGoal() - _pPosition()).Normalised();
}

bool BehaveHopperMoveGatherChest::UpdateFollowing() {
    if (_pTraverser()._pIsFinishedPathTraversal()) return false;
    // The goal may be a running rival. Small moves are ignored, or he would search in every update
    // and never set out.
    if (Distance(_pGoal(), _posChestAtPathPlan) >= DIST_REPLAN) Plan();
    return true;
}

void BehaveHopperMoveGatherChest::TakeLastSteps() {
    // Beside whoever carries it he stands and strikes: who jumps can't.
    if (_islandController->_pPickupController()->_pIsChestCollected() &&
        Distance(_pGoal(), _pPosition()) < ARM_LENGTH) {
        _pBrain()->_pFollowPos(_pPosition());
        return TellSteering(false, 0);
    }
    // The point lies one metre beyond the goal: with the chest 3 m away he heads for 4 m, and so
    // runs through it instead of slowing down in front of it.
    const Vec3 way = (_pGoal() - _pPosition()).Normalised();
    _pBrain()->IssueMoveOrder(_pGoal() + way, 1);
    _pBrain()->_pFollowPos(_pGoal() + way);
    // After one second without progress this is 0.5, after two it is 1. His controller jumps above
    // 0.5, so just over a second of being stuck makes him hop.
    TellSteering(false, std::min(_timeWithoutProgress / 2, 1.f));
}

// ---- home ----

Vec3 BehaveHopperMoveReturnToShip::_pGoal() const { return _actorHopperOwner->_pActorBoatOwner()->_pTargetPos(); }

Vec3 BehaveHopperMoveReturnToShip::SetUp(PathFinder& finder) {
    finder.SetUp(_pStart(), _pGoal(), _pMap(), false);
    // With a rival known, the search looks first in the direction away from him, even if the ship
    // lies elsewhere.
    return _pHasTarget() ? -_pTargetInfo()->_dirToTargetFlat : (_pGoal() - _pPosition()).Normalised();
}

bool BehaveHopperMoveReturnToShip::UpdateFollowing() {
    // Of a way of 40 m he walks 30. The caller checks afterwards whether he may still be updated,
    // so true is a fitting answer even after the recall.
    if (_pTraverser()._pIsFinishedPathTraversal() || _pTraverser()._pDistAlongPathNorm() >= SHARE_OF_WAY) Recall(true);
    return true;
}

void BehaveHopperMoveReturnToShip::TakeLastSteps() { Recall(true); }
