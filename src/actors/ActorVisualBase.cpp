/*
 * Shows an actor and answers questions about it from its data, logic and messages parts, with
 * fallbacks where one is absent. OnCreation finds these parts and makes the movement system, which
 * the frame and physics hooks then drive. Speed and direction are not taken from the logic part
 * but measured: after each frame the place is compared with the one recorded a frame before.
 */
#include "actors/ActorVisualBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicBase.h"
#include "actors/ActorMessagesBase.h"
#include "actors/MovementSystemBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ActorVisualBase, Component)

ActorVisualBase::ActorVisualBase() = default;
// Defined here because the unique_ptr needs the full MovementSystemBase to delete it, and the
// header only declares that class.
ActorVisualBase::~ActorVisualBase() = default;

// ---- what it tells ----

int ActorVisualBase::_pIdActor() const { return _actorLogic ? _actorLogic->_pIdActor() : -1; }
// Without a data part the actor is neither alive nor in use.
bool ActorVisualBase::_pIsAlive() const { return _actorData && _actorData->CheckFlag(eFlagsActorBase::IS_ALIVE); }
bool ActorVisualBase::_pIsInUse() const { return _actorData && _actorData->CheckFlag(eFlagsActorBase::IN_USE); }
float ActorVisualBase::_pHealthNormalised() const { return _actorLogic ? _actorLogic->_pHealthNormalised() : 0; }
bool ActorVisualBase::_pIsPlayer() const { return _actorLogic && _actorLogic->_pIsPlayer(); }
// An actor without a messages part counts as local and on the host machine.
bool ActorVisualBase::_pIsLocalActor() const { return !_actorMsgs || _actorMsgs->_pIsLocalActor(); }
bool ActorVisualBase::_pIsOnHostMachine() const { return !_actorMsgs || _actorMsgs->_pIsOnHostMachine(); }
bool ActorVisualBase::_pIsNetworkedActor() const { return _actorMsgs && _actorMsgs->_pIsNetworkedActor(); }
int ActorVisualBase::_pAllegiance() const { return _actorLogic ? _actorLogic->_pAllegiance() : 0; }

Vec3 ActorVisualBase::_pPosition() const { return transform().Position(); }
void ActorVisualBase::_pPosition(Vec3 value) { transform().SetPosition(value); }
Vec3 ActorVisualBase::_pPositionLocal() const { return transform().LocalPosition(); }
void ActorVisualBase::_pPositionLocal(Vec3 value) { transform().SetLocalPosition(value); }
Quat ActorVisualBase::_pRotation() const { return transform().Rotation(); }
void ActorVisualBase::_pRotation(Quat value) { transform().SetRotation(value); }
Quat ActorVisualBase::_pRotationLocal() const { return transform().LocalRotation(); }
void ActorVisualBase::_pRotationLocal(Quat value) { transform().SetLocalRotation(value); }
Vec3 ActorVisualBase::_pForward() const { return transform().Forward(); }
void ActorVisualBase::_pForward(Vec3 value) { transform().SetForward(value); }
Vec3 ActorVisualBase::_pRight() const { return transform().Right(); }
void ActorVisualBase::_pRight(Vec3 value) { transform().SetRight(value); }
Vec3 ActorVisualBase::_pUp() const { return transform().Up(); }
void ActorVisualBase::_pUp(Vec3 value) { transform().SetUp(value); }

// A top speed of 0 gives 0 instead of a division by zero. Faster than the top is cut off: 6 of 4
// gives 1.
float ActorVisualBase::_pSpeedNormalised() const {
    const float most = _actorData ? _actorData->_pSpeedMax() : 0;
    return most == 0 ? 0 : Clamp01(_pSpeed() / most);
}
bool ActorVisualBase::_pIsMoving() const { return !GlobalDefines::IsApproximately(_pSpeed(), 0, 1e-4f); }

Transform& ActorVisualBase::_pTargetTrans() const { return _actorLogic ? _actorLogic->_pTargetTrans() : transform(); }
Vec3 ActorVisualBase::_pTargetPos() const { return _actorLogic ? _actorLogic->_pTargetPos() : _pPosition(); }
Quat ActorVisualBase::_pTargetRot() const { return _actorLogic ? _actorLogic->_pTargetRot() : _pRotation(); }
Transform& ActorVisualBase::_pLookOriginTrans() const {
    return _actorLogic ? _actorLogic->_pLookOriginTrans() : transform();
}
Vec3 ActorVisualBase::_pLookOriginPos() const { return _actorLogic ? _actorLogic->_pLookOriginPos() : _pPosition(); }
Quat ActorVisualBase::_pLookOriginRot() const { return _actorLogic ? _actorLogic->_pLookOriginRot() : _pRotation(); }

// ---- what happens to it ----

void ActorVisualBase::InitialiseActorVisual() {
    // Makes the next EachFrame record the place afresh. Otherwise the jump to the starting place
    // would count as movement: 100 m in a frame of 0.02 s would read as 5000 m/s.
    _firstUpdate = true;
    if (_movementSystem) _movementSystem->Initialise();
}
void ActorVisualBase::OnDeath(bool /*quiet*/, int /*damageType*/, int /*killerId*/) {
    if (_movementSystem) _movementSystem->OnOwnerDeath();
}
void ActorVisualBase::OnStopAllMovement() {
    RecordPlace();
    _actorSpeed = 0;
    _actorMoveDir = _pForward();
}
void ActorVisualBase::ReturnActor() {
    // The system is kept for the next InitialiseActorVisual. OnDestruction shuts it down too, so
    // ShutDown can come twice in a row.
    if (_movementSystem) _movementSystem->ShutDown();
}

void ActorVisualBase::CreateMovementSystem() {
    if (!_movementSystem) CreateMovementSystemForActorTypeClass();
}

void ActorVisualBase::CreateMovementSystemForActorTypeClass() {
    _movementSystem.reset();
    const std::string name = _actorData ? _actorData->_pMoveSystClassName() : "";
    if (name.empty()) return;
    // An unknown name leaves the actor without a movement system, which is why each use checks for
    // one. SetUpMoveChains runs before OnCreation hands over the StateMachine, so it can't count
    // on having it.
    _movementSystem = Factories<MovementSystemBase(ActorVisualBase&)>::Make(name, *this);
    if (_movementSystem) _movementSystem->SetUpMoveChains();
    else
        Log::Warning(
            "ActorVisualBase - CreateMovementSystemForActorTypeClass - move sys class type can not be found: " + name,
            this);
}

void ActorVisualBase::RecordPlace() {
    _actorLastPos = _pPosition();
    _actorLastForward = _pForward();
}

void ActorVisualBase::FindReferenceVelocityAndSpeed() {
    // While time stands still the last values stay, and nothing is divided by zero. Otherwise 0.1
    // m in 0.02 s gives 5 m/s.
    if (Time::Delta() <= 0) return;
    _actorVelocity = (_pPosition() - _actorLastPos) / Time::Delta();
    _actorSpeed = _actorVelocity.Length();
    _actorMoveDir = _actorVelocity.Normalised();
}

// ---- hooks ----

void ActorVisualBase::OnCreation() {
    _actorLogic = Object().Get<ActorLogicBase>();
    _actorData = Object().Get<ActorDataBase>();
    _actorMsgs = Object().Get<ActorMessagesBase>();
    // Read once: a later change in the logic part is not noticed here. Such an actor gets no
    // movement system and no measured speed, but still hears of teleports.
    _projectSideOnlyUpdate = _actorLogic && _actorLogic->_pProjectSideOnlyUpdates();
    if (_projectSideOnlyUpdate) return;
    CreateMovementSystem();
    if (_movementSystem) _movementSystem->_pAnimatorOwner(Object().GetBelow<StateMachine>());
}
void ActorVisualBase::OnDestruction() {
    if (_movementSystem) _movementSystem->ShutDown();
}

void ActorVisualBase::EachFrame() {
    if (!_pIsInUse()) return;
    if (_actorData->CheckFlag(eFlagsActorBase::HAS_TELEPORTED)) {
        // Cleared before the hook runs, so that a teleport set off inside it is not lost. The data
        // part is there, since _pIsInUse has just needed it.
        _actorData->SetFlag(eFlagsActorBase::HAS_TELEPORTED, false);
        OnTeleport();
    }
    if (_projectSideOnlyUpdate) return;
    if (std::exchange(_firstUpdate, false)) RecordPlace();
    if (_movementSystem) _movementSystem->Tick();
}

// The view flags are updated even for actors not in use or with project-side updates only.
void ActorVisualBase::EachPhysicsStep() {
    UpdateInCameraView();
    if (_movementSystem && !_projectSideOnlyUpdate) _movementSystem->PhysicsTick();
}

void ActorVisualBase::AfterEachFrame() {
    if (_projectSideOnlyUpdate) return;
    // Measuring must come before recording, or the distance would be 0. LateTick comes last and so
    // sees this frame's speed.
    FindReferenceVelocityAndSpeed();
    RecordPlace();
    if (_movementSystem) _movementSystem->LateTick();
}
