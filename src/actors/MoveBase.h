// A short action of an actor's body: a jump, a blow, a hop.
#pragma once

#include <cstdint>
#include <vector>

#include "runtime/core/Referable.h"
#include "runtime/core/Value.h"

class ActorLogicBase;
class ActorVisualBase;
class MovementSystemBase;
class StateMachine;

// While it plays it may steer the actor in place of player and brain.
class MoveBase : public Referable {
public:
    explicit MoveBase(MovementSystemBase& movementSystem);
    ~MoveBase() override;

    virtual uint32_t _pHashId() const = 0;  // a number of its own for each kind of move; it travels
    virtual int _pPriority() const = 0;     // higher ones interrupt

    virtual bool _pAllowsMovement() const { return false; }
    virtual bool _pAllowsOrientation() const { return false; }
    virtual bool _pAllowsInput() const { return false; }
    virtual bool _pHasCompleted() const { return false; }
    virtual bool _pCanAbort() const { return true; }
    virtual bool _pIsAnAttack() const { return false; }
    virtual bool _pIsAJump() const { return false; }
    virtual bool _pHasMoveSysValid() const { return bool(_movementSystem); }
    virtual bool _pHasAnimatorValid() const { return _pAnimator() != nullptr; }
    virtual bool _pHasOwnerValid() const;  // it is alive or in use
    virtual bool _pSystemsCheckFull() const { return _pHasOwnerValid() && _pHasMoveSysValid() && _pHasAnimatorValid(); }

    // False: it refuses.
    virtual bool Start(const std::vector<Value>& parameters);
    virtual void Finish() { OnFinishAndAbort(); }
    virtual void Abort();
    virtual void InitialiseData() {}  // once, when the system gets it
    // When it starts by itself; in the base after one of its previous moves.
    virtual bool ShouldStart() const;
    bool _pShouldStart() const { return ShouldStart(); }

    // Each may follow the other way round, too: a move knows both its next and its previous ones.
    void _pMoveNext(MoveBase* move);
    const std::vector<Ref<MoveBase>>& _pMovesNext() const { return _movesNext; }
    bool _pHasMovesNext() const { return !_movesNext.empty(); }
    bool _pIsPlaying() const { return _isPlaying; }
    bool _pHasBeenAborted() const { return _hasBeenAborted; }
    float _pTimeSinceStart() const { return _timeSinceStart; }  // seconds
    MovementSystemBase* _pMoveSys() const { return _movementSystem.Get(); }
    StateMachine* _pAnimator() const;

    void Tick();
    void PhysicsTick();
    void LateTick();

protected:
    virtual void UpdatePlaying();
    virtual void FixedUpdatePlaying() {}
    virtual void LateUpdatePlaying() {}
    virtual void UpdateWaitingToStart() {}
    virtual void OnFinishAndAbort() { _isPlaying = false; }

    bool _firstUpdatePlaying = true;
    float _timeSinceStart = 0;
    Ref<ActorLogicBase> _actorOwnerLogic;
    Ref<ActorVisualBase> _actorOwnerVis;
    std::vector<Ref<MoveBase>> _movesNext, _movesPrevious;
    bool _isPlaying = false;
    bool _hasBeenAborted = false;  // since it last started
    Ref<MovementSystemBase> _movementSystem;
};
