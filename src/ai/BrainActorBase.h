// What an actor does by itself: whom it is after, where it goes, and the behaviours that see to it.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "actors/TargetInfo.h"
#include "ai/BehaveBase.h"

class ActorDataBase;
class KnowledgeSystemBase;
class PathNodeGroup;
struct Knowledge;

namespace DataBlueprints {
class DataBlueprint;
}

// Where an actor is on a route.
struct VcsInfo {
    Ref<PathNodeGroup> _group;  // none: it walks none
    int _pathNodeCurrent = -1;  // where it stands, or walks to
    int _pathNodePrevious = -1;
};

// Made once for each actor, by the class name in its brain's blueprint, and started anew with each of the actor's lives:
//
//     RUN_ON_LOAD([] { Factories<BrainActorBase(ActorLogicBase&, const DataBlueprint*)>::Add<BrainBoat>("BrainBoat"); })
//
// It thinks only on the machine that owns the actor. Each stack steps its topmost behaviour.
class BrainActorBase : public Referable {
public:
    using DataBlueprint = DataBlueprints::DataBlueprint;

    BrainActorBase(ActorLogicBase& owner, const DataBlueprint* blueprint);
    ~BrainActorBase() override;

    ActorLogicBase* _pActorLogicOwner() const { return _actorLogicOwner.Get(); }
    KnowledgeSystemBase* _pKnowledgeSys() const { return _knowledgeSystem.get(); }

    // ---- life ----

    virtual void Initialise();
    virtual void OnOwnerDeath();
    void ShutDown();
    void Kill();  // the actor is gone for good
    virtual bool _pShouldUpdate() const;
    virtual void _pShouldUpdate(bool value) { _shouldUpdate = value; }

    virtual void Tick();
    virtual void PhysicsTick();
    virtual void LateTick();

    // ---- behaviours ----

    // On top of a stack; with `replace` in place of its top. None when a behaviour of that number is on top of any
    // stack, or can't be made.
    BehaveBase* PushBehaviour(int id, eBType type, bool replace = false);
    // Only from the top. The behaviour below goes on.
    void PopBehaviour(int id, eBType type = eBType::NUM_BTYPE);
    void RemoveBehaviour(eBType type);  // all of the stack
    void RevertToDefaultBehaviours(eBType type);
    void PauseAllBehaviours(bool pause);

    BehaveBase* GetCurrentBehaviourOfType(eBType type) const;  // or none
    int GetCurrentBehaviourIdFromType(eBType type) const;      // 0: none
    int GetDefaultBehaviourOfType(eBType type) const;          // 0: none
    int GetBehaviourStackSizeOfType(eBType type) const;
    bool HasBehaviourOfType(eBType type) const { return GetCurrentBehaviourOfType(type) != nullptr; }
    BehaveBase* _pMoveBehaviour() const { return GetCurrentBehaviourOfType(eBType::MOVE); }
    bool _pBehaveControllingOrientation() const;
    bool _pBehaveControllingPostion() const;

    // ---- the target ----

    virtual int _pIdActorBestTarget() const { return _idActorBestTarget; }  // -1: none
    virtual void _pIdActorBestTarget(int value);
    virtual bool _pHasTarget() const;
    virtual bool _pHasTargetValid() const;
    const TargetInfo& _pTargetInfo() const { return _targetInfo; }
    float _pTimeSinceTargetAssigned() const;  // seconds
    // What this kind of actor adds to a threat.
    virtual float ScoreKnowledgeBrainSpecific(Knowledge& /*knowledge*/) { return 0; }

    virtual bool _pHasAttacksRanged() const { return false; }
    virtual bool _pHasAttacksMelee() const { return false; }
    virtual void RequestAttack(int attackId) { _attackRequested = attackId; }
    bool _pAttackRequested() const { return _attackRequested != 0; }

    // ---- the way ----

    // False: the actor doesn't go there.
    virtual bool IssueMoveOrder(Vec3 destination, float speedNorm);
    void StopAllMovement(bool force);
    virtual bool _pIsAtCurrentDestination() const { return _isAtDestination; }
    Vec3 _pDestinationPos() const { return _destinationPos; }
    Vec3 _pHomePosition() const { return _homePosition; }
    void _pHomePosition(Vec3 value) { _homePosition = value; }
    virtual Vec3 _pFollowPos() const { return _followPos; }  // the next point of a path
    virtual void _pFollowPos(Vec3 value) { _followPos = value; }

    // ---- what it knows of its actor ----

    virtual int _pAllegiance() const { return _allegiance; }  // team
    virtual void _pAllegiance(int value) { _allegiance = value; }
    virtual float _pSpeedNormalised() const;
    bool _pIsMoving() const;
    float _pSpeedMax() const;
    float _pAcceleration() const;
    float _pDeceleration() const;
    float _pAngVelDeg() const;
    float _pAngVelRad() const { return _pAngVelDeg() * DegreesToRadians; }
    // In the last physics step.
    Vec3 _pOurPos() const { return _ourPos; }
    Vec3 _pOurTargetPos() const { return _ourTargetPos; }
    Vec3 _pOurForward() const { return _ourForward; }

    // ---- authored, in its blueprint ----

    float _pArrivalRange() const { return _arrivalRange; }
    float _pLookAheadMin() const { return _lookAheadMin; }
    float _pLookAheadMax() const { return _lookAheadMax; }
    float _pTimeKnowledgeFind() const { return _timeKnowledgeFind; }      // seconds between searches
    float _pTimeKnowledgeUpdate() const { return _timeKnowledgeUpdate; }  // seconds between looks at what is known
    float _pTimeMemory() const { return _timeMemory; }                    // seconds; -1: it never forgets
    float _pSightRange() const { return _sightRange; }                    // 0: no limit
    const std::string& _pWpMapNameId() const { return _wpMapNameId; }

    // The behaviour that a blueprint names; kinds try their own names first. 0, with a warning, for an unknown one.
    virtual int GetBehaviourEnumFromNameString(const std::string& name) const;
    // Asked by the pool; kinds try their own numbers first. Every brain makes the same class for a number. None, with an
    // error, for an unknown one.
    virtual std::unique_ptr<BehaveBase> CreateBehaviour(int id) const;

    // A class of behaviours by its number, and its name in blueprints.
    struct Behaviour {
        int id;
        const char* name;
        std::unique_ptr<BehaveBase> (*make)();
    };
    template <class T>
    static constexpr Behaviour Kind(const char* name) {
        return {T::ID, name, [] { return std::unique_ptr<BehaveBase>(std::make_unique<T>()); }};
    }

    // ---- routes of nodes ----

    // Puts the actor on the first node and lets it walk. False: the route has no beginning.
    bool DuvezConstructorScriptEnter(PathNodeGroup& group);
    bool DuvezConstructorScriptPushBehaviour(int id, bool replace);  // the walk's next one
    void DuvezConstructorScriptExit();                               // where it ends is the actor's home
    VcsInfo& _pVcsInfo() { return _vcsInfo; }

protected:
    virtual void PopulateDataFromBlurprint();
    virtual void CreateAndInitialiseKnowledge();
    virtual void InitialiseBehaviours();
    virtual void UpdateDefaultLookDirection();
    virtual void UpdateAttacks() {}  // at the end of Tick
    virtual void UpdateTarget();
    virtual void UpdateTargetInfo();

    const DataBlueprint* _pBlueprint() const;

    int _idActorBestTarget = -1;
    int _attackRequested = 0;
    bool _shouldUpdate = false;
    bool _hadTarget = false, _isAtDestination = false;
    int _allegiance = 0;
    float _arrivalRange = 0, _lookAheadMin = 0, _lookAheadMax = 0;
    float _timeKnowledgeFind = 0, _timeKnowledgeUpdate = 0, _timeMemory = 0, _sightRange = 0;
    std::string _knowledgeSysClassName, _wpMapNameId;
    Vec3 _ourPos, _ourTargetPos, _ourForward;
    Vec3 _homePosition, _destinationPos, _followPos;
    TargetInfo _targetInfo;
    VcsInfo _vcsInfo;
    Ref<ActorLogicBase> _actorLogicOwner;  // none: nothing is stepped
    Ref<ActorDataBase> _actorDataOwner;
    std::unique_ptr<KnowledgeSystemBase> _knowledgeSystem;  // kept from life to life

private:
    static constexpr size_t Stacks = size_t(eBType::NUM_BTYPE);
    using Stack = std::vector<Ref<BehaveBase>>;  // the last one is the top

    template <class F>
    void ForEachStack(eBType type, F&& work);
    template <void (BehaveBase::*step)()>
    void StepTops();
    void PutOnTop(BehaveBase& behaviour, eBType type);
    void PopTop(eBType type);

    std::string _blueprintName;
    std::array<int, Stacks> _defaultBehaviours{};
    std::array<Stack, Stacks> _behaviour;
};
