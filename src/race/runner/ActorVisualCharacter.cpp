/*
 * Shows a runner and, on machines that don't own him, works out where he should be by now. Each
 * synced place comes in through AddPositionHistoryDelta; Foresee and HeightAt turn it into a goal
 * ahead of the news, and Glide moves the copy there frame by frame. Each frame also feeds the
 * animator, the dust and the splash from his speed and footing. For the owner's runner, moved in
 * physics steps, the model alone is set to a separately kept seen place after the frame.
 */
#include "race/runner/ActorVisualCharacter.h"

#include "engine/core/PlaneExtensions.h"
#include "engine/core/ViewExtensions.h"
#include "islands/hopper/HopperModelController.h"
#include "presentation/audio/SoundFacade.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/TrackManager.h"
#include "race/cameras/IslandRaceFollowCam.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/rooms/Rooms.h"

// Only the authored parts are named here; his other parts are looked up on the object, and the
// rest is made while the game runs.
DESCRIBE(ActorVisualCharacter, ActorVisualProject, _transModel, _animator, _modelController, _keptInView, _pfxDust,
         _pfxPuff)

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
    // Built anew each time, so no history from an earlier life is left in it. The limit is a
    // squared distance: 100 means 10 metres.
    _remoteMotion.emplace(*this, DIST_TO_TELEPORT_SQRD, MovementHistory(2, 0, 10, true));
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

void ActorVisualCharacter::KnowUser() {
    if (_keptInView) _keptInView->SetEnabled(_pIsPlayer());
}

// ---- the track ----

void ActorVisualCharacter::SetUpTrackData() {
    // The collector is made once and kept; Initialise runs again each time he is given to
    // somebody.
    if (!_trackData) _trackData.emplace(*this);
    _trackData->Initialise();
}
// On a side way he is as far as the main one is beside him: runners on different ways are compared.
float ActorVisualCharacter::_pDistTrackSplineNorm() const {
    const TrackPath* const path = _trackData ? _trackData->_pTrackPathCurrent() : nullptr;
    if (!path || !TrackManager::_pExists()) return 0;
    const TrackManager& track = *TrackManager::_pInstance();
    return track.IsMainPath(*path) ? _trackData->_pPathParametric() : track.ShareOfMainPath(_pPosition());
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
        Glide();
        // A copy turns no faster than a runner can: at 360 degrees a second and a frame of 1/60
        // second, by 6 degrees at most.
        transform().SetYaw(MoveTowardsAngle(transform().Yaw(), _actorMsgsCharacter->_pRotationSync(),
                                            _actorDataCharacter->_pAngVelDeg() * Time::Delta()));
    }
    TellAnimator();
    RaiseDust();
    _splash.Update(_pPosition(), _pIsInCameraViewFull());
}

void ActorVisualCharacter::EachPhysicsStep() {
    ActorVisualProject::EachPhysicsStep();
    _seen.Step(_pPosition());
}

void ActorVisualCharacter::AfterEachFrame() {
    ActorVisualProject::AfterEachFrame();
    if (!_pIsInUse()) return;
    // Only the model is moved, not the actor, so physics and track data keep the true place.
    // Copies and runners whose foot is not in use are shown just where they are.
    if (_transModel)
        _transModel->SetPosition(_pIsLocalActor() && _actorLogicCharacter->_pFootInUse() ? _seen.At(_pPosition())
                                                                                         : _pPosition());
}

void ActorVisualCharacter::RaiseDust() {
    if (!_pfxDust || !_pfxPuff || !_actorLogicCharacter) return;
    constexpr float Fast = 4;  // metres a second
    const bool isGrounded = _actorLogicCharacter->_pIsGrounded();
    const bool isFast = isGrounded && Extensions::MagnitudeXZ(_pVelocity()) > Fast;
    // Started or stopped only on a change, not told again in each frame.
    if (isFast != _pfxDust->IsPlaying()) isFast ? _pfxDust->Play() : _pfxDust->Stop();
    // The exchange stands first so that the old state is replaced in every frame, grounded or not.
    // The puff plays only in the frame that goes from air to ground; as the flag begins as true, a
    // runner who starts on the ground makes none.
    if (!std::exchange(_wasGrounded, isGrounded) && isGrounded) _pfxPuff->Play();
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
                     pace = StateMachine::Id("PACE_f");
    constexpr float SpeedOfClip = 5.2f;  // metres a second, at which its feet don't slide
    // The drift is a way per physics step; divided by the step's length it becomes a speed. 0.04
    // metres in a step of 0.02 seconds are 2 metres a second.
    const Vec3 ground = _actorLogicCharacter->_pFooting().Drift() / Time::PhysicsStep();
    const float speed = Extensions::MagnitudeXZ(_pVelocity() - ground);
    _animator->SetFloat(horizontal, speed);
    _animator->SetFloat(vertical, _pVelocity().y);
    _animator->SetBool(grounded, _actorLogicCharacter->_pIsGrounded());
    // 1 is the clip's own pace: at 2.6 metres a second it gets 0.5.
    _animator->SetFloat(pace, speed / SpeedOfClip);
}

// ---- others ----

void ActorVisualCharacter::Glide() {
    if (!_remoteMotion || !_remoteMotion->_pIsOnItsWay()) return;
    // The height from before the move goes along with the new place, so that the ground is judged
    // from where he was.
    const float height = _pPosition().y;
    _remoteMotion->Glide();
    _pPosition(Footing::OutOfGround(_pPosition(), height));
}

void ActorVisualCharacter::AddPositionHistoryDelta(Vec3 place, Vec3 delta) {
    if (!_remoteMotion) return;
    const bool runs = _remoteMotion->AddStep(place - delta, delta);
    // The time is taken even when no goal follows, so the next speed is measured from this news
    // and not from an older one.
    const float seconds = float(Time::Now() - std::exchange(_timeTold, Time::Now()));
    // He must be foreseen for as long as the glide takes plus the age of the news: 0.1 seconds to
    // the goal and a ping of 50 ms make 0.15.
    const float ahead = _remoteMotion->_pSecondsToGoal() + float(Rooms::PingMs()) / 1000;
    // Two places within the same moment give zero seconds, and no speed can be had from them.
    if (runs && seconds > 0) _remoteMotion->GoTo(Foresee(place, delta / seconds, seconds, ahead));
}

// The news is old, and the next comes later: meanwhile he runs on, in the same bend. `seconds` have passed since the last
// place.
Vec3 ActorVisualCharacter::Foresee(Vec3 place, Vec3 velocity, float seconds, float ahead) {
    constexpr float SharpestBend = 35;  // degrees
    const float yaw = _actorMsgsCharacter->_pRotationSync();
    // Half the turn expected in the time ahead, since the straight line to the end of a bend
    // points midway between the first and last heading. 10 degrees in 0.1 seconds, looked 0.15
    // seconds ahead, give 100 * 0.15 / 2 = 7.5 degrees.
    const float bend = DeltaAngle(std::exchange(_yawBefore, yaw), yaw) / seconds * ahead / 2;
    const Vec3 facing = Quat::About(Vec3::Up(), yaw) * Vec3::Forward(), level = Extensions::Level(velocity);
    const float speed = level.Length(), speedBefore = std::exchange(_speedBefore, speed);
    // Having lost more than two fifths of his speed, as from 5 to 2.9 metres a second, he is taken
    // to be stopping, and the goal stays at the told place instead of running past it.
    const bool stops = speed < speedBefore * 0.6f;
    // True when he moves more than 60 degrees away from where he faces. Then his yaw says nothing
    // about his way, and the measured direction is used unbent.
    const bool isPushed = Dot(level, facing) < speed / 2;
    const Vec3 way =
        isPushed ? level : Quat::About(Vec3::Up(), Clamp(bend, -SharpestBend, SharpestBend)) * facing * speed;
    const Vec3 goal = place + way * (stops ? 0 : ahead);
    return Extensions::SetY(goal, HeightAt(goal, place, velocity.y, seconds, ahead));
}

// Who stood on the ground still does; who is in the air flies on, and lands.
float ActorVisualCharacter::HeightAt(Vec3 goal, Vec3 place, float rise, float seconds, float ahead) {
    constexpr float Foot = 0.1f;
    // Taken and cleared at once: a jump counts for one forecast only.
    const bool takesOff = std::exchange(_takesOff, false);
    // Sought under the goal but from his present height, as the goal has no height of its own yet.
    const auto ground = Footing::GroundBelow({goal.x, place.y, goal.z});
    Footing from;
    from.Feel(place);
    if (!takesOff && from._pIsGround() && place.y - from._pHeight() < Foot) return ground.value_or(place.y);
    const ActorDataCharacter& data = *_actorDataCharacter;
    const float weight = (data._pGravityUp() + data._pGravityDown()) / 2;
    // The measured rise is the mean of the last interval, so it was his speed halfway through;
    // half an interval of weight brings it up to now. A rise of 3 with a weight of 20 over 0.1
    // seconds leaves 2. A jump is too new to show in the rise, so its starting speed is used.
    const float now = takesOff ? data._pJumpUpSpeed() : rise - weight * seconds / 2;
    const float height = place.y + now * ahead - weight * ahead * ahead / 2;
    // He lands on the ground instead of sinking through it; where there is none, he keeps falling.
    return std::max(height, ground.value_or(height));
}

void ActorVisualCharacter::OnJumped() {
    // Kept for the next synced place, whether or not he is in view; only the sound depends on
    // that.
    _takesOff = true;
    if (_pIsInCameraViewPart()) SoundFacade::PlayOneShotSFX("GAME_JUMP", _pPosition());
}

void ActorVisualCharacter::UpdateInCameraView() {
    // Cleared first, so without a race he counts as unseen. Part and full always get the same
    // answer, as only his position is tested, not his size.
    _isInCameraViewPart = _isInCameraViewFull = false;
    const auto& race = ControllerNetworkGameIsland::_pInstance();
    if (!race) return;
    const IslandRaceCam* const seenBy =
        race->_pIsLocalPlayerASpecter() ? static_cast<const IslandRaceCam*>(IslandRaceSpecterCam::_pInstance().Get())
                                        : IslandRaceFollowCam::_pInstance().Get();
    _isInCameraViewPart = _isInCameraViewFull =
        seenBy && seenBy->_pCamera() && Extensions::IsInView(*seenBy->_pCamera(), _pPosition());
}
