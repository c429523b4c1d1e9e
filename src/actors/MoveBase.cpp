/*
 * Keeps the life of one move: Start resets its clock and flags, Tick sends it to the playing or
 * the waiting hook, and Finish or Abort ends it through OnFinishAndAbort. Links between moves let
 * a successor see when its turn has come.
 */
#include "actors/MoveBase.h"

#include "actors/ActorLogicBase.h"
#include "actors/ActorVisualBase.h"
#include "actors/MovementSystemBase.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Time.h"

MoveBase::MoveBase(MovementSystemBase& movementSystem)
    : _actorOwnerLogic(movementSystem._pActorLogic()),
      _actorOwnerVis(movementSystem._pActorVisual()),
      _movementSystem(movementSystem) {}
MoveBase::~MoveBase() = default;

StateMachine* MoveBase::_pAnimator() const { return _movementSystem ? _movementSystem->_pAnimatorOwner() : nullptr; }
bool MoveBase::_pHasOwnerValid() const {
    return _actorOwnerLogic && _actorOwnerVis && (_actorOwnerLogic->_pIsAlive() || _actorOwnerLogic->_pIsInUse());
}

void MoveBase::_pMoveNext(MoveBase* move) {
    if (!move) return;
    const auto add = [](std::vector<Ref<MoveBase>>& moves, MoveBase& one) {
        // Linking the same pair twice leaves one entry on each side.
        if (std::find(moves.begin(), moves.end(), &one) == moves.end()) moves.emplace_back(one);
    };
    add(_movesNext, *move);
    add(move->_movesPrevious, *this);
}

bool MoveBase::Start(const std::vector<Value>& /*parameters*/) {
    _timeSinceStart = 0;
    _isPlaying = true;
    _hasBeenAborted = false;
    _firstUpdatePlaying = true;
    return true;
}

void MoveBase::Abort() {
    if (!_pCanAbort()) return;
    // Set before the hook runs, so that an override of OnFinishAndAbort can tell an abort from a
    // normal finish.
    _hasBeenAborted = true;
    OnFinishAndAbort();
}

bool MoveBase::ShouldStart() const {
    return std::any_of(_movesPrevious.begin(), _movesPrevious.end(), [](const Ref<MoveBase>& move) {
        // The previous move must have completed and still be playing. Its successors therefore
        // have to be asked before it is finished, since finishing clears _isPlaying.
        return move && move->_isPlaying && !move->_hasBeenAborted && move->_pHasCompleted();
    });
}

void MoveBase::Tick() {
    if (!_isPlaying) return UpdateWaitingToStart();
    UpdatePlaying();
    // Cleared only after the update, so UpdatePlaying sees true in the first tick after a start.
    _firstUpdatePlaying = false;
}
void MoveBase::PhysicsTick() {
    if (_isPlaying) FixedUpdatePlaying();
}
void MoveBase::LateTick() {
    if (_isPlaying) LateUpdatePlaying();
}
void MoveBase::UpdatePlaying() { _timeSinceStart += Time::Delta(); }
