/*
 * Runs an actor's life from activation to return and ties together its data, visual and network
 * parts, its brain and its squad. InitialiseActor starts a life; the frame and physics hooks then
 * drive the brain and measure motion. TakeDamage lowers health and, on the owner, leads to death,
 * of which OnDeath tells listeners, squad and brain. ReturnActor ends the use and disposes of the
 * object. Many getters pass the question to the part that knows and give a neutral answer when it
 * is absent.
 */
#include "actors/ActorLogicBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorMessagesBase.h"
#include "actors/ActorVisualBase.h"
#include "actors/MovementSystemBase.h"
#include "ai/BrainActorBase.h"
#include "ai/SquadBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ActorLogicBase, Component, _projectSideOnlyUpdate, _targetMarker, _lookOrigin, _initialSquad, _isChildActor)

using DataBlueprints::DataBlueprint;

// Defined here, where BrainActorBase is a complete type: the header only declares it, and the
// unique_ptr needs the whole class to delete a brain.
ActorLogicBase::ActorLogicBase() = default;
ActorLogicBase::~ActorLogicBase() = default;

// ---- the parts ----

void ActorLogicBase::FindParts() {
    _actorVis = Object().Get<ActorVisualBase>();
    _actorData = Object().Get<ActorDataBase>();
    _actorMsgs = Object().Get<ActorMessagesBase>();
    // Catches a data part whose blueprint has not been applied yet, before maximum health or the
    // brain's blueprint is read.
    if (_actorData && !_actorData->_pHasBlueprintBehaviourInitialised()) _actorData->InitialiseBlueprintBehaviour();
}

int ActorLogicBase::_pIdActor() const { return _actorData ? _actorData->_pIdActor() : -1; }
MovementSystemBase* ActorLogicBase::_pMovementSystem() const {
    return _actorVis ? _actorVis->_pMovementSystem() : nullptr;
}
void ActorLogicBase::_pDataBlueprint(const DataBlueprint* value) {
    if (_actorData) _actorData->_pBlueprint(value);
}

void ActorLogicBase::CreateBrain() {
    if (!_brain) CreateBrainForActorTypeClass();
}

void ActorLogicBase::CreateBrainForActorTypeClass() {
    _brain.reset();
    const DataBlueprint* const blueprint = _actorData ? _actorData->_pBlueprint() : nullptr;
    const DataBlueprint* brain = nullptr;
    // Having no brain blueprint is normal and passes silently. One without a class name is logged
    // as information, and a name that the factory can't make is a warning; in all these cases
    // _brain stays null.
    if (!blueprint || !blueprint->TryGetBlueprint("BrainBlueprint", brain) || !brain) return;
    std::string name;
    if (!brain->TryGetString("BrainClassName", name))
        return Log::Info(
            "ActorLogicBase - CreateBrainForActorTypeClass - Brain BP found but no class name defined in it, this "
            "actor "
            "will have no brain. Brain BP name:" +
                brain->_pName(),
            this);
    _brain = Factories<BrainActorBase(ActorLogicBase&, const DataBlueprint*)>::Make(name, *this, brain);
    if (!_brain)
        Log::Warning("ActorLogicBase - CreateBrainForActorTypeClass - brain class type can not be found: " + name,
                     this);
}

// ---- life ----

void ActorLogicBase::_pIsInUse(bool value) {
    _inUse = value;
    if (_actorData && _pIsLocalActor()) _actorData->SetFlag(eFlagsActorBase::IN_USE, value);
}

bool ActorLogicBase::_pIsAlive() const {
    // The owner goes by its own two fields; elsewhere the visual part answers, whatever _alive
    // says.
    if (_pIsLocalActor()) return _alive && _inUse;
    return _actorVis && _actorVis->_pIsAlive() && _actorVis->_pIsInUse();
}
void ActorLogicBase::_pIsAlive(bool value) {
    _alive = value;
    // Only the owner raises the flag. Elsewhere just the field changes, which keeps it ready for a
    // change of owner.
    if (_actorData && _pIsLocalActor()) _actorData->SetFlag(eFlagsActorBase::IS_ALIVE, value);
    if (!value) _life.timeAlive = 0;
}

float ActorLogicBase::_pHealthMax() const { return _actorData ? _actorData->_pHealthMax() : -1; }
// The lower limit is applied last, so it wins over a negative maximum. With a maximum of 100, 130
// becomes 100 and -20 becomes 0; with -1, 50 becomes 0.
void ActorLogicBase::_pHealth(float value) { _healthCurrent = std::max(std::min(value, _pHealthMax()), 0.f); }
float ActorLogicBase::_pHealthNormalised() const {
    const float most = _pHealthMax();
    return most == 0 ? 0 : _pHealth() / most;
}

void ActorLogicBase::InitialiseActor() {
    // First, because flags, visual and health below all go through the parts.
    FindParts();
    _life = {};
    _pIsInUse(true);
    _pIsAlive(true);
    _firstUpdate = true;
    // A pooled actor may wake far from where it last stood; otherwise the first measured velocity
    // would span that distance.
    RecordPlace();
    if (_actorVis) _actorVis->InitialiseActorVisual();
    // The owner's next physics step raises the flags again.
    if (_actorData) _actorData->ClearFlags();
    _pHealth(_pHealthMax());
    // By index, because a waking child may register another one, and a growing vector would
    // invalidate iterators.
    for (size_t i = 0; i < _childrenActors.size(); ++i)
        if (_childrenActors[i]) _childrenActors[i]->Object().SetActive(true);
    if (_projectSideOnlyUpdate) return;
    // Keeps a brain from an earlier life, which is then initialised anew.
    CreateBrain();
    if (_brain) _brain->Initialise();
}

void ActorLogicBase::ReturnActor() {
    // Cleared before the parts are told, so that whoever asks during the return finds the actor
    // out of use.
    _pIsInUse(false);
    if (_brain) _brain->RevertToDefaultBehaviours(eBType::NUM_BTYPE);
    if (_actorVis) _actorVis->ReturnActor();
    for (size_t i = 0; i < _childrenActors.size(); ++i)
        if (_childrenActors[i]) _childrenActors[i]->ReturnActor();
    // Must stay last: the object may be destroyed or back in its pool afterwards.
    DisposeOfActorObject();
}
void ActorLogicBase::DisposeOfActorObject() { ActorDataBase::DestroyActor(_pIdActor()); }

void ActorLogicBase::TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool /*quiet*/,
                                int damageType) {
    // Amounts come from other machines, too.
    if (!std::isfinite(amount) || _pIsDead()) return;
    // Comes before the test of the maximum, so an actor that can't lose health still shows the
    // hit, though neither squad nor listeners hear of it.
    if (_actorVis) _actorVis->TakeDamage(amount, position, normal, damageType, damagerActorId);
    if (_pHealthMax() < 0) return;

    // Health falls by this copy, while the events report the amount as dealt. With health 30 and
    // 50 dealt, health stops at 0 and the events say 50.
    float taken = amount;
    if (_squad) _squad->OnSquadMemberTakeDamage(_pIdActor(), taken);
    _pHealth(_pHealth() - taken);
    _OnActorDamageAny(amount, _pIdActor(), damagerActorId);
    _OnActorDamageThis(amount, _pIdActor(), damagerActorId);
    // Other machines stop here at health 0 and leave the death to the owner, which sends it to all
    // instances or, without a network part, calls OnDeath itself.
    if (_pHealth() > 0 || !_pIsLocalActor()) return;
    if (_actorMsgs) _actorMsgs->MessageSend_AllInstances_OnDeath(damagerActorId);
    else OnDeath(false, 0, damagerActorId);
}

void ActorLogicBase::OnDeath(bool quiet, int damageType, int killerId) {
    if (!_pIsAlive()) return;
    // Cleared before the events: on the owner, a listener finds the actor dead already, and a
    // nested OnDeath ends at the test above.
    _pIsAlive(false);
    _OnActorDeathAny(_pIdActor(), killerId);
    _OnActorDeathThis(_pIdActor(), killerId);
    // Of a networked actor every machine hears by a call.
    if (_actorVis && !_pIsNetworkedActor()) _actorVis->OnDeath(quiet, damageType, killerId);
    if (_squad) _squad->OnSquadMemberDeath(_pIdActor());
    if (_brain && !_life.isRespawning) _brain->OnOwnerDeath();
    NotifySpawnControllerOfDeathOrDespawn();
}

void ActorLogicBase::RegisterChildActor(ActorLogicBase* child) {
    // A child listed twice would also be returned twice by ReturnActor.
    if (child && std::find(_childrenActors.begin(), _childrenActors.end(), child) == _childrenActors.end())
        _childrenActors.emplace_back(child);
}

// ---- whose it is ----

bool ActorLogicBase::_pIsLocalActor() const { return !_actorMsgs || _actorMsgs->_pIsLocalActor(); }
// Without a network part an actor counts as local and as hosted here, yet not as networked.
bool ActorLogicBase::_pIsOnHostMachine() const { return !_actorMsgs || _actorMsgs->_pIsOnHostMachine(); }
bool ActorLogicBase::_pIsNetworkedActor() const { return _actorMsgs && _actorMsgs->_pIsNetworkedActor(); }

int ActorLogicBase::_pAllegiance() const { return _brain ? _brain->_pAllegiance() : 0; }
// The team is kept in the brain, so without one the value is dropped and the getter goes on
// answering 0.
void ActorLogicBase::_pAllegiance(int value) {
    if (_brain) _brain->_pAllegiance(value);
}

void ActorLogicBase::_pSquad(SquadBase* value) {
    // Leaving clears the squad through here again.
    const Ref<SquadBase> old = std::exchange(_squad, nullptr);
    if (old && old != value) old->RemoveMember(_pIdActor(), false);
    // Set last, so that the nested call with null can't wipe the new squad. That call finds _squad
    // already empty and leaves nothing, which ends the recursion.
    _squad = value;
}

// ---- place and motion ----

Vec3 ActorLogicBase::_pPosition() const { return transform().Position(); }
void ActorLogicBase::_pPosition(Vec3 value) { transform().SetPosition(value); }
Vec3 ActorLogicBase::_pPositionLocal() const { return transform().LocalPosition(); }
void ActorLogicBase::_pPositionLocal(Vec3 value) { transform().SetLocalPosition(value); }
Quat ActorLogicBase::_pRotation() const { return transform().Rotation(); }
void ActorLogicBase::_pRotation(Quat value) { transform().SetRotation(value); }
Quat ActorLogicBase::_pRotationLocal() const { return transform().LocalRotation(); }
void ActorLogicBase::_pRotationLocal(Quat value) { transform().SetLocalRotation(value); }
Vec3 ActorLogicBase::_pForward() const { return transform().Forward(); }
void ActorLogicBase::_pForward(Vec3 value) { transform().SetForward(value); }
Vec3 ActorLogicBase::_pRight() const { return transform().Right(); }
void ActorLogicBase::_pRight(Vec3 value) { transform().SetRight(value); }
Vec3 ActorLogicBase::_pUp() const { return transform().Up(); }
void ActorLogicBase::_pUp(Vec3 value) { transform().SetUp(value); }

float ActorLogicBase::_pSpeedNormalised() const {
    const float most = _actorData ? _actorData->_pSpeedMax() : 0;
    // A maximum of 0 must not divide. With a maximum of 20, a speed of 15 gives 0.75 and one of 30
    // is held at 1.
    return most == 0 ? 0 : Clamp01(_pSpeed() / most);
}
bool ActorLogicBase::_pIsMoving() const { return !GlobalDefines::IsApproximately(_pVelocity(), Vec3(), 1e-5f); }
// Compares squares: 1e-10 stands for a distance of 1e-5, so a shift of 0.00002 (4e-10) counts.
bool ActorLogicBase::_pHasMovedThisFrame() const { return (_pPosition() - _actorLastPos).LengthSqr() >= 1e-10f; }

Transform& ActorLogicBase::_pTargetTrans() const { return _targetMarker ? *_targetMarker : transform(); }
Vec3 ActorLogicBase::_pTargetPos() const { return _pTargetTrans().Position(); }
Quat ActorLogicBase::_pTargetRot() const { return _pTargetTrans().Rotation(); }
// Falls back to the target marker, and through that to the actor's own transform.
Transform& ActorLogicBase::_pLookOriginTrans() const { return _lookOrigin ? *_lookOrigin : _pTargetTrans(); }
Vec3 ActorLogicBase::_pLookOriginPos() const { return _lookOrigin ? _lookOrigin->Position() : _pTargetPos(); }
Quat ActorLogicBase::_pLookOriginRot() const { return _lookOrigin ? _lookOrigin->Rotation() : _pTargetRot(); }

bool ActorLogicBase::_pIsInCameraViewPart() const { return _actorVis && _actorVis->_pIsInCameraViewPart(); }
bool ActorLogicBase::_pIsInCameraViewFull() const { return _actorVis && _actorVis->_pIsInCameraViewFull(); }

bool ActorLogicBase::_pIsAttacking() const {
    const MovementSystemBase* const moves = _pMovementSystem();
    return moves && moves->_pIsAttacking();
}
bool ActorLogicBase::_pHasTarget() const { return _brain && _brain->_pHasTarget(); }
bool ActorLogicBase::_pHasTargetValid() const { return _brain && _brain->_pHasTargetValid(); }

void ActorLogicBase::RecordPlace() {
    _actorLastPos = _pPosition();
    _actorLastForward = _pForward();
}

void ActorLogicBase::FindReferenceVelocityAndSpeed() {
    // While time stands still the last measurements remain, as there is nothing to divide by.
    if (Time::Delta() <= 0) return;
    _actorVelocity = (_pPosition() - _actorLastPos) / Time::Delta();
    _actorMoveDirection = _actorVelocity.Normalised();
    _actorSpeed = _actorVelocity.Length();
}

void ActorLogicBase::Teleport(const Transform* destination) {
    if (destination) Teleport(destination->Position(), destination->Rotation());
}
void ActorLogicBase::Teleport(Vec3 position, Vec3 forward) {
    _pPosition(position);
    _pForward(forward);
    AfterTeleport();
}
void ActorLogicBase::Teleport(Vec3 position, Quat rotation) {
    _pPosition(position);
    _pRotation(rotation);
    AfterTeleport();
}
void ActorLogicBase::AfterTeleport() {
    // A brain takes over the stopping; the actor's own StopAllMovement is called from here only
    // when it has none.
    if (_brain) _brain->StopAllMovement(false);
    else StopAllMovement();
    if (_actorData) _actorData->SetFlag(eFlagsActorBase::HAS_TELEPORTED, true);
    _OnTeleport();
}

void ActorLogicBase::StopAllMovement() {
    if (_actorVis) _actorVis->OnStopAllMovement();
}

// ---- hooks ----

void ActorLogicBase::OnCreation() { FindParts(); }
void ActorLogicBase::OnActivation() { InitialiseActor(); }
void ActorLogicBase::OnDestruction() {
    if (_brain) _brain->Kill();
}

void ActorLogicBase::EachFrame() {
    if (!_pShouldUpdateLogic() || !_pIsAlive()) return;
    if (_inUse) _life.timeAlive += Time::Delta();
    if (_projectSideOnlyUpdate) return;
    // The exchange stands first, so the mark is used up even without a squad. By this first update
    // InitialiseActor has already made the brain.
    if (std::exchange(_firstUpdate, false) && _initialSquad) _initialSquad->AddMember(this);
    if (_brain) _brain->Tick();
}

void ActorLogicBase::EachPhysicsStep() {
    if (!_pIsLocalActor()) return;
    if (_actorData) {
        // Set in each step, not just on a change, because InitialiseActor clears the flags after
        // raising them.
        _actorData->SetFlag(eFlagsActorBase::IN_USE, _inUse);
        _actorData->SetFlag(eFlagsActorBase::IS_ALIVE, _alive);
    }
    if (_brain && !_projectSideOnlyUpdate && _pIsAlive()) _brain->PhysicsTick();
}

void ActorLogicBase::AfterEachFrame() {
    if (_projectSideOnlyUpdate || !_pShouldUpdateLogic()) return;
    // Must precede RecordPlace, which would make the distance 0. Moving 0.5 metres in 0.02 seconds
    // gives 25 metres a second. The late tick then sees the new figures.
    FindReferenceVelocityAndSpeed();
    RecordPlace();
    if (_brain && _pIsAlive()) _brain->LateTick();
}
