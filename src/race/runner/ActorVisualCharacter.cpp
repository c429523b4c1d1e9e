#include "race/runner/ActorVisualCharacter.h"

#include "presentation/audio/SoundFacade.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ActorVisualCharacter, ActorVisualProject)

void ActorVisualCharacter::FindCharacterParts() {
    _actorDataCharacter = Object().Get<ActorDataCharacter>();
    _actorLogicCharacter = Object().Get<ActorLogicCharacter>();
    _actorMsgsCharacter = Object().Get<ActorMessagesCharacter>();
}
void ActorVisualCharacter::OnCreation() {
    FindCharacterParts();
    ActorVisualProject::OnCreation();
}

void ActorVisualCharacter::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    FindCharacterParts();
    _remoteMotion.emplace(*this, DIST_TO_TELEPORT_SQRD, MovementHistory(3, 0.5f, 10, true));
}
void ActorVisualCharacter::ReturnActor() {
    ActorVisualProject::ReturnActor();
    if (_remoteMotion) _remoteMotion->ForgetHistory();
}

void ActorVisualCharacter::SetUpTrackData() {
    if (!_trackData) _trackData.emplace(*this);
    _trackData->Initialise();
}
Vec3 ActorVisualCharacter::_pPosLookAhead() const {
    return _trackData ? _trackData->_pPosLookAhead() : _pPosition() + _pForward() * 5;
}

void ActorVisualCharacter::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_pIsInUse()) return;
    if (_trackData) _trackData->Update();
    if (!_actorMsgsCharacter || _pIsLocalActor()) return;
    if (_remoteMotion) _remoteMotion->Glide();
    transform().SetYaw(MoveTowardsAngle(transform().Yaw(), _actorMsgsCharacter->_pRotationSync(),
                                        _actorDataCharacter->_pAngVelDeg() * Time::Delta()));
}

void ActorVisualCharacter::AddPositionHistoryDelta(Vec3 place, Vec3 delta) {
    if (_remoteMotion) _remoteMotion->AddStep(place, delta);
}

void ActorVisualCharacter::OnJumped() {
    if (_pIsInCameraViewPart()) SoundFacade::PlayOneShotSFX("GAME_JUMP", _pPosition());
}

void ActorVisualCharacter::UpdateInCameraView() { ActorVisualProject::UpdateInCameraView(); }
