// What one sees of an actor, on every machine.
#pragma once

#include <memory>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorDataBase;
class ActorLogicBase;
class ActorMessagesBase;
class MovementSystemBase;

// It lives as the synced flags say, not as the logic part does.
class ActorVisualBase : public Component {
    DESCRIBED(ActorVisualBase)
public:
    ActorVisualBase();
    ~ActorVisualBase() override;

    int _pIdActor() const;
    ActorDataBase* _pActorData() const { return _actorData.Get(); }
    ActorLogicBase* _pActorLogic() const { return _actorLogic.Get(); }
    ActorMessagesBase* _pActorMessages() const { return _actorMsgs.Get(); }
    MovementSystemBase* _pMovementSystem() const { return _movementSystem.get(); }

    virtual bool _pIsAlive() const;
    bool _pIsDead() const { return !_pIsAlive(); }
    bool _pIsInUse() const;
    virtual float _pHealthNormalised() const;
    virtual bool _pIsPlayer() const;
    virtual bool _pIsLocalActor() const;
    bool _pIsOnHostMachine() const;
    bool _pIsNetworkedActor() const;
    int _pAllegiance() const;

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
    virtual Vec3 _pUp() const;
    virtual void _pUp(Vec3 value);
    // Metres a second, as seen here.
    virtual Vec3 _pVelocity() const { return _actorVelocity; }
    virtual float _pSpeed() const { return _actorSpeed; }
    virtual float _pSpeedNormalised() const;
    virtual Vec3 _pDirMove() const { return _actorMoveDir; }
    virtual bool _pIsMoving() const;
    Transform& _pTargetTrans() const;
    Vec3 _pTargetPos() const;
    Quat _pTargetRot() const;
    Transform& _pLookOriginTrans() const;
    Vec3 _pLookOriginPos() const;
    Quat _pLookOriginRot() const;

    bool _pIsInCameraViewPart() const { return _isInCameraViewPart; }
    bool _pIsInCameraViewFull() const { return _isInCameraViewFull; }

    // Told by the logic part; on other machines by messages.
    virtual void InitialiseActorVisual();
    virtual void TakeDamage(float /*amount*/, Vec3 /*position*/, Vec3 /*normal*/, int /*damageType*/,
                            int /*damagerId*/) {}
    virtual void OnDeath(bool quiet, int damageType, int killerId);
    virtual void OnStopAllMovement();
    virtual void ReturnActor();
    void CreateMovementSystem();

    // ---- hooks: derived classes call these first ----

    void OnCreation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;
    void AfterEachFrame() override;
    void OnDestruction() override;

protected:
    friend class RemoteMotion;
    virtual void OnTeleport() {}          // once for each
    virtual void UpdateInCameraView() {}  // each physics step: sets the two flags
    virtual void FindReferenceVelocityAndSpeed();
    virtual void CreateMovementSystemForActorTypeClass();

    bool _firstUpdate = false;
    bool _projectSideOnlyUpdate = false;  // as the logic part says
    bool _isInCameraViewPart = true, _isInCameraViewFull = true;
    float _actorSpeed = 0;
    Vec3 _actorLastForward, _actorLastPos;  // after the last frame
    Vec3 _actorVelocity, _actorMoveDir;

    Ref<ActorDataBase> _actorData;
    Ref<ActorLogicBase> _actorLogic;
    Ref<ActorMessagesBase> _actorMsgs;
    std::unique_ptr<MovementSystemBase> _movementSystem;

private:
    void RecordPlace();
};
