// One thing that a brain does: sail somewhere, fire, look around.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class ActorLogicBase;
class BrainActorBase;

// A brain's stacks of behaviours. Where a stack is named, their number means all of them, or none.
enum class eBType { MOVE = 0, ATTACK = 1, MISC1 = 2, MISC2 = 3, MISC3 = 4, ROOT = 5, NUM_BTYPE = 6 };
DESCRIBE_ENUM(eBType, MOVE, ATTACK, MISC1, MISC2, MISC3, ROOT, NUM_BTYPE)

// Behaviours are known by plain numbers: these, and the game's own from 12 on.
struct eBehaviourCore {
    enum : int {
        NONE = 0,         // when it is pushed, the stack is emptied
        USE_DEFAULT = 1,  // when it is pushed, the stack gets its default back
        NO_CHANGE = 2,
        ATTACK_RANGED_CORE = 3,
        MOVE_WITHIN_RANGE = 4,
        MOVE_TO_TARGET = 5,
        ATTACK_MELEE_CORE = 6,
        MOVE_TO_POSIITON = 7,
        VCS_AT_NODE_DEFAULT = 8,
        VCS_TRAVERS_LINK_DEFAULT = 9,
        VCS_TRAVERS_LINK_WAIT_ON_THREAT = 10,
        RETURN_HOME = 11,
        NUM_BEHAVIOURS = 12
    };
};

// Lives in the pool of all brains and serves one after the other: what it needs to know of a brain, and of whatever the
// last one pointed it at, InitialiseData sets anew. Only the top of a stack is stepped. After Finish, and after anything
// that may have taken it off its stack, it has no brain and leaves the step at once.
class BehaveBase : public Referable {
public:
    virtual int _pBehaviourType() const = 0;  // its number

    virtual bool _pBehaviourControllingOrientation() const { return false; }
    virtual bool _pBehaviourControllingPosition() const { return false; }
    virtual bool _pIsVcsBehaviour() const { return false; }  // it follows nodes
    virtual bool _pHasOwner() const { return _pActorLogicOfBrain() != nullptr; }
    virtual bool _pIsValid() const { return _pHasOwner(); }
    virtual bool _pShouldUpdate() const;

    // At every push, with the brain already set. Who pushes it tells it more afterwards.
    virtual void InitialiseData() {}
    virtual void OnUpdate() {}
    // Whoever doesn't override these is asked once only.
    virtual void OnFixedUpdate() { _hasFixedUpdate = false; }
    virtual void OnLateUpdate() { _hasLateUpdate = false; }
    virtual void OnShutdown() {}  // it leaves its stack; without a brain when the brain begins anew
    virtual void OnPause() {}
    virtual void OnUnPause() {}
    virtual void Finish();  // leaves the stack; the behaviour below goes on

    void Tick();
    void PhysicsTick();
    void LateTick();
    void Pause();
    void UnPause();
    void Shutdown();

    BrainActorBase* _pBrain() const { return _brain.Get(); }
    void _pBrain(BrainActorBase* value);
    eBType _pBType() const { return _type; }  // NUM_BTYPE: on no stack
    void _pBType(eBType value) { _type = value; }
    bool _pIsPaused() const { return _paused; }
    float _pTimeActive() const { return _timerActiveSession; }               // seconds since it last went on
    float _pTimeActiveCumulative() const { return _timerActiveCumulative; }  // since it was pushed
    int _pAllegiance() const;

    // Of the actor; without one: none, zero, and the world's axes.
    ActorLogicBase* _pActorLogic() const { return _pHasOwner() ? _pActorLogicOfBrain() : nullptr; }
    Vec3 _pPosition() const;
    Vec3 _pForward() const;
    Vec3 _pRight() const;

protected:
    Vec3 _ourPosCurrent, _ourPosLast, _ourForward;  // in this frame and the one before
    Ref<BrainActorBase> _brain;

private:
    ActorLogicBase* _pActorLogicOfBrain() const;

    bool _paused = false;
    bool _hasFixedUpdate = true, _hasLateUpdate = true;
    float _timerActiveSession = 0, _timerActiveCumulative = 0;
    eBType _type = eBType::NUM_BTYPE;
};
