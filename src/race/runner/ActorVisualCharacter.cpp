#include "race/runner/ActorVisualCharacter.h"

#include "engine/core/PlaneExtensions.h"
#include "engine/core/ViewExtensions.h"
#include "islands/hopper/HopperModelController.h"
#include "islands/hopper/HopperOverHeadMarker.h"
#include "net/UserData.h"
#include "presentation/audio/SoundFacade.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/cameras/IslandRaceFollowCam.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ActorVisualCharacter, ActorVisualProject, _transModel, _animator, _modelController, _marker)

// ---- life ----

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
    _seen.Jump(_pPosition());
    if (_modelController) _modelController->RandomiseHopper(-1);
}
void ActorVisualCharacter::ReturnActor() {
    ActorVisualProject::ReturnActor();
    if (_remoteMotion) _remoteMotion->ForgetHistory();
}
void ActorVisualCharacter::OnTeleport() {
    ActorVisualProject::OnTeleport();
    _seen.Jump(_pPosition());
}

void ActorVisualCharacter::UpdateName() {
    const UserData* const user = _actorDataCharacter ? _actorDataCharacter->_pUserData() : nullptr;
    if (_marker) _marker->_pName(user ? user->_pNickName() : "");
}

// ---- the track ----

void ActorVisualCharacter::SetUpTrackData() {
    if (!_trackData) _trackData.emplace(*this);
    _trackData->Initialise();
}
Vec3 ActorVisualCharacter::_pPosLookAhead() const {
    return _trackData ? _trackData->_pPosLookAhead() : _pPosition() + _pForward() * 5;
}

// ---- each frame ----

void ActorVisualCharacter::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_pIsInUse()) return;
    if (_trackData) _trackData->Update();
    if (_actorMsgsCharacter && !_pIsLocalActor()) {
        if (_remoteMotion) _remoteMotion->Glide();
        transform().SetYaw(MoveTowardsAngle(transform().Yaw(), _actorMsgsCharacter->_pRotationSync(),
                                            _actorDataCharacter->_pAngVelDeg() * Time::Delta()));
    }
    TellAnimator();
}

void ActorVisualCharacter::EachPhysicsStep() {
    ActorVisualProject::EachPhysicsStep();
    _seen.Step(_pPosition());
}

void ActorVisualCharacter::AfterEachFrame() {
    ActorVisualProject::AfterEachFrame();
    if (_transModel && _pIsInUse())
        _transModel->SetPosition(_pIsLocalActor() && _actorLogicCharacter->_pFootInUse() ? _seen.At(_pPosition())
                                                                                         : _pPosition());
}

// The own machine moves him in physics steps: from frame to frame he leaps or stands.
Vec3 ActorVisualCharacter::_pVelocity() const {
    const bool isMovedByPhysics = _pIsLocalActor() && _actorLogicCharacter && _actorLogicCharacter->_pFootInUse();
    return isMovedByPhysics ? _actorLogicCharacter->_pRigidbody()->Velocity() : ActorVisualProject::_pVelocity();
}

// He runs against the ground, whatever carries that.
void ActorVisualCharacter::TellAnimator() {
    if (!_animator || !_actorLogicCharacter) return;
    static const int horizontal = StateMachine::Id("MOVE_SPEED_HORIZONTAL_f"),
                     vertical = StateMachine::Id("MOVE_SPEED_VERTICAL_f"), grounded = StateMachine::Id("IS_GROUNDED_b"),
                     pace = StateMachine::Id("PACE_f"), tumbles = StateMachine::Id("TUMBLES_b");
    constexpr float SpeedOfClip = 5.2f;  // metres a second, at which its feet don't slide
    const Vec3 ground = _actorLogicCharacter->_pFooting().Drift() / Time::PhysicsStep();
    const float speed = Extensions::MagnitudeXZ(_pVelocity() - ground);
    const bool fallsBack = _actorLogicCharacter->_pIsTumbling() && Dot(_pVelocity(), _pForward()) < 0;
    _animator->SetFloat(horizontal, speed);
    _animator->SetFloat(vertical, _pVelocity().y);
    _animator->SetBool(grounded, _actorLogicCharacter->_pIsGrounded());
    _animator->SetFloat(pace, (fallsBack ? -speed : speed) / SpeedOfClip);
    _animator->SetBool(tumbles, _actorLogicCharacter->_pIsTumbling());
}

// ---- others ----

void ActorVisualCharacter::AddPositionHistoryDelta(Vec3 place, Vec3 delta) {
    if (_remoteMotion) _remoteMotion->AddStep(place, delta);
}

void ActorVisualCharacter::OnJumped() {
    if (_pIsInCameraViewPart()) SoundFacade::PlayOneShotSFX("GAME_JUMP", _pPosition());
}

void ActorVisualCharacter::UpdateInCameraView() {
    _isInCameraViewPart = _isInCameraViewFull = false;
    const auto& race = ControllerNetworkGameIsland::_pInstance();
    if (!race) return;
    const IslandRaceCam* const seenBy =
        race->_pIsLocalPlayerASpecter() ? static_cast<const IslandRaceCam*>(IslandRaceSpecterCam::_pInstance().Get())
                                        : IslandRaceFollowCam::_pInstance().Get();
    _isInCameraViewPart = _isInCameraViewFull =
        seenBy && seenBy->_pCamera() && Extensions::IsInView(*seenBy->_pCamera(), _pPosition());
}
