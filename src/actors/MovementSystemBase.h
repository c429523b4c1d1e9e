// An actor's moves: which one plays, which one comes next.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "actors/MoveBase.h"

// Owned by the visual part, which makes it by the class name in the actor's blueprint:
//
//     RUN_ON_LOAD([] { Factories<MovementSystemBase(ActorVisualBase&)>::Add<MovementSystemHopper>("MovementSystemHopper"); })
//
// Moves stand in chains, known by their first one. One move plays at a time; others interrupt it or wait.
class MovementSystemBase : public Referable {
public:
    static constexpr uint32_t NO_MOVE = 9898989;

    explicit MovementSystemBase(ActorVisualBase& actor);
    ~MovementSystemBase() override;

    virtual int GetMovePriority(uint32_t hashId) const = 0;
    virtual std::string GetMoveNameFromHash(uint32_t hashId) const = 0;
    // Once, by the visual part: makes the moves and adds the chains.
    virtual void SetUpMoveChains() = 0;

    // False: neither played nor queued. The parameters reach only a move that starts at once.
    virtual bool PlayMove(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise,
                          const std::vector<Value>& parameters = {});
    bool AbortCurrentMove();  // false: it can't be aborted
    void ForceStopAllMoves();

    bool IsPlayingMove(uint32_t hashId) const { return _moveActive && _moveActive->_pHashId() == hashId; }
    bool _pIsPlayingAnyMove() const { return bool(_moveActive); }
    MoveBase* _pCurrentMove() const { return _moveActive.Get(); }
    uint32_t _pCurrentMoveHash() const { return _moveActive ? _moveActive->_pHashId() : NO_MOVE; }
    bool _pHasQueuedMoves() const { return !_moveQueue.empty(); }
    // What the playing move steers; player and brain leave it alone.
    virtual bool _pMoveControllingMovement() const { return _moveActive && !_moveActive->_pAllowsMovement(); }
    virtual bool _pMoveControllingOrientation() const { return _moveActive && !_moveActive->_pAllowsOrientation(); }
    virtual bool _pMoveControllingInput() const { return _moveActive && !_moveActive->_pAllowsInput(); }
    virtual bool _pIsAttacking() const { return _moveActive && _moveActive->_pIsAnAttack(); }
    virtual bool _pIsJumping() const { return _moveActive && _moveActive->_pIsAJump(); }

    ActorLogicBase* _pActorLogic() const { return _actorOwnerLogic.Get(); }
    ActorVisualBase* _pActorVisual() const { return _actorOwnerVisual.Get(); }
    StateMachine* _pAnimatorOwner() const { return _animatorOwner.Get(); }
    void _pAnimatorOwner(StateMachine* value);
    bool _pHasAnimatorValid() const { return bool(_animatorOwner); }

    // States are named by StateMachine::Id("Layer.State"). Without an animator or such a layer: false, 0.
    bool IsInAnimatorState(int stateHash, int layerIndex) const;
    bool IsBlendingIntoState(int stateHash, int layerIndex) const;
    bool IsBlendingOutOfState(int stateHash, int layerIndex) const;
    bool IsBlendingIntoOrInAnimatorState(int stateHash, int layerIndex) const;
    float GetCurrentStateNormalisedTime(int layerIndex) const;

    virtual void Initialise() { ForceStopAllMoves(); }
    virtual void Tick();
    virtual void PhysicsTick();
    virtual void LateTick();
    virtual void OnOwnerDeath() { ForceStopAllMoves(); }
    virtual void ShutDown() { ForceStopAllMoves(); }

protected:
    // The system keeps the moves; those that start a chain are added once more.
    template <class Move, class... Args>
    Move& Make(Args&&... args) {
        auto move = std::make_unique<Move>(*this, std::forward<Args>(args)...);
        Move& made = *move;
        _moves.push_back(std::move(move));
        made.InitialiseData();
        return made;
    }
    void AddChain(MoveBase& first) { _moveChains.emplace_back(first); }

private:
    bool StartMoveChain(uint32_t hashId, const std::vector<Value>& parameters);
    void QueueMove(uint32_t hashId);
    void UpdateCurrentChain();
    void StartQueuedMove();
    void StartWillingChain();
    void FinishCurrentMove();
    // Steps them all; of those that would start, the one with the highest priority, or none.
    static Ref<MoveBase> MostWilling(const std::vector<Ref<MoveBase>>& moves);
    bool HasLayer(int layerIndex) const;

    Ref<MoveBase> _moveActive;
    Ref<StateMachine> _animatorOwner;
    Ref<ActorLogicBase> _actorOwnerLogic;
    Ref<ActorVisualBase> _actorOwnerVisual;
    std::vector<uint32_t> _moveQueue;        // each once, in the order of the requests
    std::vector<Ref<MoveBase>> _moveChains;  // the first move of each
    std::vector<std::unique_ptr<MoveBase>> _moves;
};
