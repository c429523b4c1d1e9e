// What an actor is to the game: whether it lives, where it is, how it moves, what it thinks.
#pragma once

#include <memory>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"
#include "runtime/core/Maths.h"

class ActorDataBase;
class ActorMessagesBase;
class ActorVisualBase;
class BrainActorBase;
class MovementSystemBase;
class SquadBase;

namespace DataBlueprints {
class DataBlueprint;
}

// Ships, shots, turrets, storms: each is one scene object with a data, a logic and a visual part, in this order, and a
// network part where others see it. Only the machine that owns an actor steps its logic; on the others the logic part
// answers from what has been synced. Actors come from pools: each activation is a new life.
//
// Pointers that the getters return hold for the present call. A class that overrides only the reading or only the writing
// half of a property names the other half with `using`.
class ActorLogicBase : public Component {
    DESCRIBED(ActorLogicBase)
public:
    ActorLogicBase();
    ~ActorLogicBase() override;

    // Actor and killer, by id; -1: nobody.
    Event<int, int> _OnActorDeathThis;
    static inline Event<int, int> _OnActorDeathAny;
    // Amount as it was dealt, actor, damager.
    Event<float, int, int> _OnActorDamageThis;
    static inline Event<float, int, int> _OnActorDamageAny;
    Event<> _OnTeleport;

    // ---- the parts ----

    int _pIdActor() const;  // -1 without a data part
    ActorDataBase* _pActorData() const { return _actorData.Get(); }
    ActorVisualBase* _pActorVis() const { return _actorVis.Get(); }
    ActorMessagesBase* _pActorMessages() const { return _actorMsgs.Get(); }  // none: only this machine knows the actor
    BrainActorBase* _pBrain() const { return _brain.get(); }
    MovementSystemBase* _pMovementSystem() const;
    void _pDataBlueprint(const DataBlueprints::DataBlueprint* value);  // in force at once

    // ---- life ----

    bool _pIsInUse() const { return _inUse; }  // out of its pool
    void _pIsInUse(bool value);
    virtual bool _pIsAlive() const;
    virtual void _pIsAlive(bool value);
    virtual bool _pIsDead() const { return !_pIsAlive(); }
    virtual void _pIsDead(bool value) { _pIsAlive(!value); }
    virtual float _pHealth() const { return _healthCurrent; }
    virtual void _pHealth(float value);  // stays within 0 and the maximum
    virtual float _pHealthMax() const;   // negative: damage takes nothing away
    float _pHealthNormalised() const;
    float _pTimeAlive() const { return _life.timeAlive; }  // seconds, in this life
    virtual bool _pIsTargetable() const { return false; }

    // ---- whose it is ----

    virtual bool _pShouldUpdateLogic() const { return _pIsLocalActor(); }
    virtual bool _pIsLocalActor() const;     // this machine owns it
    virtual bool _pIsOnHostMachine() const;  // true for what only this machine knows
    bool _pIsNetworkedActor() const;
    virtual bool _pIsPlayer() const { return _isPlayer; }  // the one of this machine
    virtual void _pIsPlayer(bool value) { _isPlayer = value; }
    virtual int _pAllegiance() const;  // team; 0 without a brain
    virtual void _pAllegiance(int value);
    SquadBase* _pSquad() const { return _squad.Get(); }
    void _pSquad(SquadBase* value);  // leaves the old one
    bool _pIsMemberOfSquad() const { return bool(_squad); }
    bool _pIsChild() const { return _isChildActor; }
    bool _pHasChildrenActors() const { return !_childrenActors.empty(); }
    bool _pProjectSideOnlyUpdates() const { return _projectSideOnlyUpdate; }

    // ---- place and motion ----

    virtual Vec3 _pPosition() const;
    virtual void _pPosition(Vec3 value);
    virtual Vec3 _pPositionLocal() const;
    virtual void _pPositionLocal(Vec3 value);
    virtual Quat _pRotation() const;
    virtual void _pRotation(Quat value);
    virtual Quat _pRotationLocal() const;
    virtual void _pRotationLocal(Quat value);
    virtual Vec3 _pForward() const;
    virtual void _pForward(Vec3 value);
    virtual Vec3 _pRight() const;
    virtual void _pRight(Vec3 value);
    virtual Vec3 _pLeft() const { return -_pRight(); }
    virtual void _pLeft(Vec3 value) { _pRight(-value); }
    virtual Vec3 _pUp() const;
    virtual void _pUp(Vec3 value);
    // Metres a second, as measured over the last frame.
    virtual Vec3 _pVelocity() const { return _actorVelocity; }
    virtual float _pSpeed() const { return _actorSpeed; }
    virtual float _pSpeedNormalised() const;  // 0 to 1 of the maximum
    virtual Vec3 _pDirMove() const { return _actorMoveDirection; }
    virtual bool _pIsMoving() const;
    virtual bool _pHasMovedThisFrame() const;
    // What others aim at, and where it looks from.
    virtual Transform& _pTargetTrans() const;
    virtual Vec3 _pTargetPos() const;
    virtual Quat _pTargetRot() const;
    virtual Transform& _pLookOriginTrans() const;
    virtual Vec3 _pLookOriginPos() const;
    virtual Quat _pLookOriginRot() const;
    bool _pIsInCameraViewPart() const;
    bool _pIsInCameraViewFull() const;

    virtual bool _pIsAttacking() const;
    bool _pHasTarget() const;
    bool _pHasTargetValid() const;

    // ---- what happens to it ----

    // Each activation, also the first.
    virtual void InitialiseActor();
    // Back to where it came from, its children first.
    void ReturnActor();
    virtual void RespawnActor() { _life = {}; }

    // Runs on every machine; only the owner's decides about death.
    virtual void TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool quiet, int damageType);
    virtual void OnDeath(bool quiet, int damageType, int killerId);

    virtual void Teleport(const Transform* destination);
    virtual void Teleport(Vec3 position, Vec3 forward);
    virtual void Teleport(Vec3 position, Quat rotation);
    virtual void StopAllMovement();
    // Whether it goes there.
    virtual bool OnBrainGivenDestination(Vec3 /*position*/, float /*speedNorm*/) { return true; }

    // Lives and goes with this one.
    virtual void RegisterChildActor(ActorLogicBase* child);
    void CreateBrain();

    // ---- hooks: derived classes call these first ----

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;
    void AfterEachFrame() override;
    void OnDestruction() override;

protected:
    virtual void DisposeOfActorObject();
    virtual void NotifySpawnControllerOfDeathOrDespawn() {}
    virtual void FindReferenceVelocityAndSpeed();
    virtual void CreateBrainForActorTypeClass();

    // Authored. The first: the kind does all its steps itself; squad, brain, visual and network part stay still.
    bool _projectSideOnlyUpdate = false;
    Ref<Transform> _targetMarker, _lookOrigin;  // the own transform when none
    Ref<SquadBase> _initialSquad;
    bool _isChildActor = false;  // squads don't count it

    // Begins anew whenever the actor comes out of its pool or back from death.
    struct Life {
        float timeAlive = 0, timeDead = 0;  // seconds
        bool isRespawning = false;          // dead, and waiting to come back
    } _life;

    bool _isPlayer = false;
    bool _firstUpdate = false;
    float _actorSpeed = 0;
    Vec3 _actorLastForward, _actorLastPos;  // after the last frame
    Vec3 _actorVelocity, _actorMoveDirection;
    float _healthCurrent = 0;
    bool _alive = true, _inUse = true;

    Ref<SquadBase> _squad;
    std::unique_ptr<BrainActorBase> _brain;  // kept from life to life
    std::vector<Ref<ActorLogicBase>> _childrenActors;
    Ref<ActorDataBase> _actorData;
    Ref<ActorVisualBase> _actorVis;
    Ref<ActorMessagesBase> _actorMsgs;

private:
    void FindParts();
    void RecordPlace();
    void AfterTeleport();
};
