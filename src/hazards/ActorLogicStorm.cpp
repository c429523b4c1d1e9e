/*
 * Moves the storm on its owner's machine and hands each new place to the messages component, which
 * passes it on. The brain's move behaviour gives a direction, FindReferenceVelocityAndSpeed makes
 * a velocity of it, and EachFrame adds that to the position. The owner sets the active flag when a
 * life begins; without it, or while the treasure island rises, the storm stands still. When the
 * game's flow continues, the owner returns the storm.
 */
#include "hazards/ActorLogicStorm.h"

#include "engine/core/PlaneExtensions.h"
#include "hazards/ActorDataStorm.h"
#include "hazards/ActorMessagesStorm.h"
#include "hazards/ActorVisualStorm.h"
#include "hazards/BrainStorm.h"
#include "match/ControllerNetworkGame.h"
#include "runtime/core/Time.h"
#include "ships/captains/BehaveBoatMove.h"

DESCRIBE(ActorLogicStorm, ActorLogicProject)

bool ActorLogicStorm::_pIsLockedInPlace() const {
    // Without a data component the flag can't hold it, and only the treasure island counts.
    if (_actorDataStorm && !_actorDataStorm->CheckFlagStorm(eStormFlags::ACTIVE)) return true;
    return ControllerNetworkGame::_pTreasureIslandRising();
}

// ---- life ----

void ActorLogicStorm::OnCreation() {
    // Fetched before the base's own creation, so that whatever runs in there already finds them.
    _actorDataStorm = Object().Get<ActorDataStorm>();
    _actorVisStorm = Object().Get<ActorVisualStorm>();
    _actorMsgsStorm = Object().Get<ActorMessagesStorm>();
    ActorLogicProject::OnCreation();
}

void ActorLogicStorm::InitialiseActor() {
    ActorLogicProject::InitialiseActor();
    _poolTypeNetwork = ePooledTypeNetwork::ACTOR_STORM;
    Object().Name = "STORM_" + std::to_string(_pIdActor());
    if (_actorDataStorm && _pIsLocalActor()) _actorDataStorm->SetFlagStorm(eStormFlags::ACTIVE, true);
    ControllerNetworkGame::_OnContinueFlow.AddOnce({this, &ActorLogicStorm::OnFlowContinue});
}

void ActorLogicStorm::CreateBrainForActorTypeClass() {
    ActorLogicProject::CreateBrainForActorTypeClass();
    _brainStorm = BrainAs<BrainStorm>("actor");
}

// Only its owner may put it away.
void ActorLogicStorm::OnFlowContinue() {
    if (_pIsInUse() && _pIsLocalActor()) ReturnActor();
}

void ActorLogicStorm::DisposeOfActorObject() {
    // Undoes the subscription from InitialiseActor before the base disposes of the object, or the
    // event could still call a storm that is put away.
    ControllerNetworkGame::_OnContinueFlow.Remove({this, &ActorLogicStorm::OnFlowContinue});
    ActorLogicProject::DisposeOfActorObject();
}

// ---- its way ----

void ActorLogicStorm::EachFrame() {
    ActorLogicProject::EachFrame();
    if (!_pIsAlive() || !_pIsLocalActor()) return;
    // At a speed of 5, a frame of 0.02 seconds and a time scale of 1 this is a step of 0.1. A
    // locked storm skips the step, but its position is still synced below.
    if (!_pIsLockedInPlace()) _pPosition(_pPosition() + _actorVelocity * (Time::Delta() * _timeScale));
    if (!_actorMsgsStorm) return;
    _actorMsgsStorm->_pPositionSync(_pPosition());
    // Whoever joins late, or misses one message, sees it too.
    _actorMsgsStorm->RegisterSyncableDataChange(int(eSyncDataStorm::DATA_FLAGS), false);
}

// It moves as its brain steers, not as it has moved.
void ActorLogicStorm::FindReferenceVelocityAndSpeed() {
    // No brain, no move behaviour and one of another type all end as null here, and so as no
    // direction.
    const auto* const move = dynamic_cast<BehaveBoatMove*>(_brainStorm ? _brainStorm->_pMoveBehaviour() : nullptr);
    _actorMoveDirection = move ? Extensions::XYtoXZ(move->_pNormMoveInput()) : Vec3();
    // A locked storm keeps its direction but gets speed 0, which makes the velocity zero as well.
    _actorSpeed = _pIsLockedInPlace() || _actorMoveDirection == Vec3() ? 0 : _actorData->_pSpeedMax();
    _actorVelocity = _actorMoveDirection * _actorSpeed;
}
