#include "islands/hopper/BehaveHopperMove.h"

#include "actors/MovementSystemBase.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "runtime/core/Time.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

void BehaveHopperMove::InitialiseData() {
    BehaveHopper::InitialiseData();
    _traverser = std::make_unique<PathTraverser>(*_pBrain());
    _stateCurrent = eState::WAITING;
    _nearest = INFINITY;
    _timeWithoutProgress = 0;
    TellSteering(false, 0);
}

void BehaveHopperMove::OnShutdown() {
    if (_pBrain()) Wait();
    _traverser.reset();
}

void BehaveHopperMove::TellSteering(bool jumps, float stuck) {
    _brainHopperOwner->_pOnJumpLink(jumps);
    _brainHopperOwner->_pStuckTimerNorm(stuck);
}

void BehaveHopperMove::Wait() {
    if (std::exchange(_stateCurrent, eState::WAITING) == eState::WAITING) return;
    TellSteering(false, 0);
    _traverser->StopMovement();
}

void BehaveHopperMove::OnUpdate() {
    BehaveHopper::OnUpdate();
    if (!_pShouldUpdate()) return;
    const MovementSystemBase* const moves = _actorHopperOwner->_pMovementSystem();
    if (moves && moves->_pMoveControllingMovement()) return Wait();
    if (!_islandController || !ChooseGoal()) return Finish();
    if (!DoesComeNearer()) return Recall(_pHasChest());
    if (IsThere()) return TakeLastSteps();
    _traverser->UpdateTraversal();
    if (_stateCurrent == eState::TRAVERSINGPATH) UpdateMoving();
    else if (_pMap() && _actorHopperOwner->_pIsGrounded()) Plan();
}

bool BehaveHopperMove::DoesComeNearer() {
    const float distance = Distance(_pPosition(), _pGoal());
    _timeWithoutProgress += Time::Delta();
    if (distance < _nearest - 0.25f) {
        _nearest = distance;
        _timeWithoutProgress = 0;
    }
    return _timeWithoutProgress < TIME_WITHOUT_PROGRESS_MAX;
}

// A little above him: he may stand lower than all places, at the water's edge.
Vec3 BehaveHopperMove::_pStart() const { return _pPosition() + Vec3::Up() * 0.6f; }

// No place of the map is nearer to the goal than the one that he stands at.
bool BehaveHopperMove::IsThere() const {
    WpMap* const map = _pMap();
    const Wp* const last = map ? map->FindClosestWpToPosition(_pGoal(), false) : nullptr;
    return last && _actorHopperOwner->_pIsGrounded() && last == map->FindClosestWpToPosition(_pStart(), true);
}

void BehaveHopperMove::Plan() {
    auto finder = PathFinderPool::GetPathFinder();
    SetUp(*finder);
    _stateCurrent = eState::TRAVERSINGPATH;
    TellSteering(false, 0);
    _traverser->TraverseToDestUsingPathFinder(std::move(finder));
}

void BehaveHopperMove::UpdateMoving() {
    if (_traverser->_pIsPathFinding()) return;
    if (!_traverser->_pHasPath() || !UpdateFollowing()) return Wait();
    if (!_pShouldUpdate() || !_traverser->_pHasPath()) return;
    const bool jumps = _traverser->_pLinkTypeCurrent() == eLinkType::JUMP;
    TellSteering(jumps, _traverser->_pStuckTimeNormalised());
    // Who jumps wants to land there, not a little farther on.
    const PathPlot* const plot = _traverser->_pPath()->GetPlot(_traverser->_pUIdCurrentWp());
    if (jumps && plot && plot->_next) _pBrain()->_pFollowPos(plot->_next->_posWorld);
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
    if (_islandController->_pHasTreasureChest() && !pickups->_pIsChestCollected())
        _transChest = pickups->_pTransChest();
    else if (rival && rival->_pHasChest()) _transChest = rival->_pTargetTrans();
    else if (!rival) _transChest = nullptr;
    return bool(_transChest);
}

void BehaveHopperMoveGatherChest::SetUp(PathFinder& finder) {
    _posChestAtPathPlan = _pGoal();
    finder.SetUp(_pStart(), _pGoal(), _pMap(), true);
    finder._pDirection((_pGoal() - _pPosition()).Normalised());
}

bool BehaveHopperMoveGatherChest::UpdateFollowing() {
    if (_pTraverser()._pIsFinishedPathTraversal()) return false;
    if (Distance(_pGoal(), _posChestAtPathPlan) >= DIST_REPLAN) Plan();
    return true;
}

void BehaveHopperMoveGatherChest::TakeLastSteps() {
    const Vec3 way = (_pGoal() - _pPosition()).Normalised();
    _pBrain()->IssueMoveOrder(_pGoal() + way, 1);
    _pBrain()->_pFollowPos(_pGoal() + way);
    TellSteering(false, std::min(_timeWithoutProgress / 2, 1.f));
}

// ---- home ----

Vec3 BehaveHopperMoveReturnToShip::_pGoal() const { return _actorHopperOwner->_pActorBoatOwner()->_pTargetPos(); }

void BehaveHopperMoveReturnToShip::SetUp(PathFinder& finder) {
    finder.SetUp(_pStart(), _pGoal(), _pMap(), false);
    finder._pDirection(_pHasTarget() ? -_pTargetInfo()->_dirToTargetFlat : (_pGoal() - _pPosition()).Normalised());
}

bool BehaveHopperMoveReturnToShip::UpdateFollowing() {
    if (_pTraverser()._pIsFinishedPathTraversal() || _pTraverser()._pDistAlongPathNorm() >= SHARE_OF_WAY) Recall(true);
    return true;
}

void BehaveHopperMoveReturnToShip::TakeLastSteps() { Recall(true); }
