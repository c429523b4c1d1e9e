/*
 * Decides which single move an actor plays. PlayMove starts a requested move at once or leaves its
 * hash in the queue. Tick then steps the playing move, or with none playing starts a queued one,
 * or with an empty queue lets the chains offer themselves. While a move plays, its successors are
 * asked too, and the most willing one replaces it. All of this turns on _moveActive, which is
 * empty when nothing plays.
 */
#include "actors/MovementSystemBase.h"

#include "actors/ActorLogicBase.h"
#include "actors/ActorVisualBase.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Log.h"

MovementSystemBase::MovementSystemBase(ActorVisualBase& actor)
    : _actorOwnerLogic(actor._pActorLogic()), _actorOwnerVisual(actor) {}
MovementSystemBase::~MovementSystemBase() = default;

// The constructor leaves the animator unset; until it is given here, the state questions below
// answer false or 0.
void MovementSystemBase::_pAnimatorOwner(StateMachine* value) { _animatorOwner = value; }

// ---- playing ----

bool MovementSystemBase::PlayMove(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise,
                                  const std::vector<Value>& parameters) {
    // A request of priority 10 interrupts a playing 5, but not another 10 unless the caller asks
    // for the abort.
    const bool interrupts = !_moveActive || abortCurrentIfPoss || _moveActive->_pPriority() < GetMovePriority(hashId);
    // A move that can't be aborted sends the request on to the queue. Once the way is free the
    // answer is that of the start, and a refused move isn't queued.
    if (interrupts && AbortCurrentMove()) return StartMoveChain(hashId, parameters);
    if (queueOtherwise) QueueMove(hashId);
    return queueOtherwise;
}

bool MovementSystemBase::AbortCurrentMove() {
    if (!_moveActive) return true;
    if (!_moveActive->_pCanAbort()) return false;
    _moveActive->Abort();
    _moveActive = nullptr;
    return true;
}

void MovementSystemBase::ForceStopAllMoves() {
    _moveQueue.clear();
    FinishCurrentMove();
}

void MovementSystemBase::FinishCurrentMove() {
    if (_moveActive) _moveActive->Finish();
    _moveActive = nullptr;
}

bool MovementSystemBase::StartMoveChain(uint32_t hashId, const std::vector<Value>& parameters) {
    const auto chain = std::find_if(_moveChains.begin(), _moveChains.end(),
                                    [&](const Ref<MoveBase>& first) { return first->_pHashId() == hashId; });
    if (chain == _moveChains.end()) {
        Log::Warning("MovementSystemBase - StartMove - Move requested not present in dictionary. Move: " +
                     GetMoveNameFromHash(hashId));
        return false;
    }
    const Ref<MoveBase> first = *chain;
    // The move becomes the active one only after it has accepted; a refusal leaves the slot as it
    // was.
    if (!first->Start(parameters)) return false;
    _moveActive = first;
    return true;
}

void MovementSystemBase::QueueMove(uint32_t hashId) {
    if (std::find(_moveQueue.begin(), _moveQueue.end(), hashId) == _moveQueue.end()) _moveQueue.push_back(hashId);
}

// ---- steps ----

void MovementSystemBase::Tick() {
    if (!_actorOwnerLogic) return;
    // One branch per tick: chains are neither stepped nor asked while a move plays or requests
    // wait, and a move started here gets its first playing tick in a later call.
    if (_moveActive) UpdateCurrentChain();
    else if (!_moveQueue.empty()) StartQueuedMove();
    else StartWillingChain();
}
void MovementSystemBase::PhysicsTick() {
    if (_moveActive && _actorOwnerLogic) _moveActive->PhysicsTick();
}
void MovementSystemBase::LateTick() {
    if (_moveActive && _actorOwnerLogic) _moveActive->LateTick();
}

Ref<MoveBase> MovementSystemBase::MostWilling(const std::vector<Ref<MoveBase>>& moves) {
    // All are stepped before any is asked, so each ShouldStart judges by waiting state that is up
    // to date.
    for (const auto& move : moves) move->Tick();
    // Only a strictly higher priority replaces the best so far; among equals the earlier in the
    // list wins.
    Ref<MoveBase> best;
    for (const auto& move : moves)
        if (move->ShouldStart() && (!best || move->_pPriority() > best->_pPriority())) best = move;
    return best;
}

void MovementSystemBase::UpdateCurrentChain() {
    _moveActive->Tick();
    if (!_moveActive) return;  // it has stopped all moves
    const bool goesOn = _moveActive->_pHasMovesNext() && !_moveActive->_pHasBeenAborted();
    // Successors are asked while the current move still plays, because the base ShouldStart
    // requires that of the previous move. An aborted move hands over to none.
    if (const Ref<MoveBase> next = goesOn ? MostWilling(_moveActive->_pMovesNext()) : nullptr) {
        // Finishing empties _moveActive, so the successor can be put there only afterwards.
        FinishCurrentMove();
        _moveActive = next;
        next->Start({});
    } else if (_moveActive && (_moveActive->_pHasCompleted() || _moveActive->_pHasBeenAborted())) FinishCurrentMove();
}

// The queue must not be empty, which Tick checks. Of waiting priorities 5, 10 and 10 the second
// entry is taken.
void MovementSystemBase::StartQueuedMove() {
    // The first of several equal ones.
    const auto next = std::max_element(_moveQueue.begin(), _moveQueue.end(),
                                       [&](uint32_t a, uint32_t b) { return GetMovePriority(a) < GetMovePriority(b); });
    // Copied first, since erasing invalidates the iterator. The request is gone even if the move
    // then refuses to start.
    const uint32_t move = *next;
    _moveQueue.erase(next);
    StartMoveChain(move, {});
}

void MovementSystemBase::StartWillingChain() {
    if (const Ref<MoveBase> first = MostWilling(_moveChains)) StartMoveChain(first->_pHashId(), {});
}

// ---- the animator ----

bool MovementSystemBase::HasLayer(int layerIndex) const {
    // Checked ahead of each animator call below, so a missing animator or a layer out of range
    // never reaches it.
    return _animatorOwner && layerIndex >= 0 && layerIndex < _animatorOwner->LayerCount();
}
bool MovementSystemBase::IsInAnimatorState(int stateHash, int layerIndex) const {
    return HasLayer(layerIndex) && _animatorOwner->CurrentState(layerIndex) == stateHash;
}
bool MovementSystemBase::IsBlendingIntoState(int stateHash, int layerIndex) const {
    return HasLayer(layerIndex) && _animatorOwner->InTransition(layerIndex) &&
           _animatorOwner->NextState(layerIndex) == stateHash;
}
bool MovementSystemBase::IsBlendingOutOfState(int stateHash, int layerIndex) const {
    return IsInAnimatorState(stateHash, layerIndex) && _animatorOwner->InTransition(layerIndex);
}
// Leaves out a state that is being left: during a blend from idle to hop this is true for hop and
// false for idle, while IsInAnimatorState still says true for idle.
bool MovementSystemBase::IsBlendingIntoOrInAnimatorState(int stateHash, int layerIndex) const {
    return IsBlendingIntoState(stateHash, layerIndex) ||
           (IsInAnimatorState(stateHash, layerIndex) && !_animatorOwner->InTransition(layerIndex));
}
float MovementSystemBase::GetCurrentStateNormalisedTime(int layerIndex) const {
    return HasLayer(layerIndex) ? _animatorOwner->StateTime(layerIndex) : 0;
}
