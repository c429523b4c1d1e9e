/*
 * Takes a runner through the race: who steers him, when his foot begins to move him, and where he
 * comes back after a fall. InitialiseActor resets his state and parks the spawn countdown,
 * SetUpForCannonSpawn gives it a real delay, and EachFrame runs it down during play and then puts
 * the foot to use on the machine that owns him. ConfigureFoot switches the foot and the kinematic
 * state together. Going to the pool or to a new owner puts the foot away again.
 */
#include "race/runner/ActorLogicCharacter.h"

#include <limits>

#include "engine/physics/PhysicsHelper.h"
#include "islands/Checkpoint.h"
#include "islands/hopper/CharacterController_Human.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/RunningMatch.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "race/runner/BrainCharacter.h"
#include "race/runner/CharacterController_Race.h"
#include "race/runner/CharacterFoot.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ActorLogicCharacter, ActorLogicProject, _torsoRigidbody, _foot, _input)

// ---- life ----

void ActorLogicCharacter::FindCharacterParts() {
    _actorDataCharacter = Object().Get<ActorDataCharacter>();
    _actorVisCharacter = Object().Get<ActorVisualCharacter>();
    _actorMsgsCharacter = Object().Get<ActorMessagesCharacter>();
}

void ActorLogicCharacter::OnCreation() {
    // Done ahead of the base call, so an override that is reached from there finds the parts set.
    FindCharacterParts();
    ActorLogicProject::OnCreation();
}

void ActorLogicCharacter::InitialiseActor() {
    FindCharacterParts();
    ActorLogicProject::InitialiseActor();
    Object().Name = "CHAR_" + std::to_string(_pIdActor());
    // The speed at take-off that carries him to the smaller height against _gravityUp. By v² =
    // 2gh, 0.9 metres at a gravity of 20 need 6 metres a second.
    _jumpVelocityMin = TovakEngine::Physics::PhysicsHelper::GetInitialVelocityToAchieveTrajectoryHeight(
        _actorDataCharacter->_pJumpHeightMin(), _actorDataCharacter->_pGravityUp());
    const float heldHeight = _actorDataCharacter->_pJumpHeightMax() - _actorDataCharacter->_pJumpHeightMin();
    const float speed = _actorDataCharacter->_pJumpUpSpeed();
    // How long the button can keep lifting him: from 1 to 3 metres at 8 metres a second is 0.25
    // seconds. A speed of 0 gives no such time instead of a division by zero.
    _maxJumpUpDuration = speed > 0 ? heldHeight / speed : 0;
    _hasFinished = _isJumping = _isGrounded = _isOnFoot = false;
    _actorDataCharacter->_pFlagsCharacter(0);
    _lastCheckpoint = nullptr;
    // RespawnAtLastCheckpoint falls back on this place while _lastCheckpoint is empty.
    BankInitialPosition();
    _currentRacePos = -1;
    // Too large ever to run out, so the foot stays put away until SetUpForCannonSpawn sets a
    // delay.
    _spawnDelayCountDown = std::numeric_limits<float>::max();
    _pPoolTypeNetwork(ePooledTypeNetwork::ACTOR_CHARACTER);
}

void ActorLogicCharacter::OnActorHungUpInPool() {
    ActorLogicProject::OnActorHungUpInPool();
    // Must come before TakeInput, which would otherwise keep a controller for him as the player.
    _pIsPlayer(false);
    TakeInput();
    ConfigureFoot(false);
}

void ActorLogicCharacter::OnNewNetworkOwnerSet(int idNetworkUser) {
    if (!ControllerNetworkUsers::_pExists()) return;
    ActorLogicProject::OnNewNetworkOwnerSet(idNetworkUser);
    // Without user data the foot and the input stay as they are.
    if (!_actorDataCharacter->_pUserData()) return;
    ConfigureFoot(false);  // its new owner takes it in his next frame
    TakeInput();
    if (_actorVisCharacter) _actorVisCharacter->KnowUser();
}

// The player's own has one before he starts: the finger may be down already.
void ActorLogicCharacter::TakeInput() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    // A bot is steered only on the machine that owns its actor, so others give it no controller.
    const bool isBots = _pIsLocalActor() && roster && roster->IsActorAssignedToBotUser(_pIdActor());
    if (_pIsPlayer() || isBots) {
        _input = CharacterController::Give<CharacterController_Human, CharacterController_Race>(_input, Object(),
                                                                                                _pIsPlayer());
        // Keeps a runner who has finished from being steered again when the input is taken anew.
        _input->_pIsEnabled(!_hasFinished);
    } else if (_input) Destroy(std::exchange(_input, nullptr));
}

// Who leaves the room takes his foot along.
void ActorLogicCharacter::OnDestruction() {
    // A foot in use has no parent, so it wouldn't go with him by itself; one that is put away is
    // his child.
    if (_pFootInUse()) Destroy(_foot->Object());
    ActorLogicProject::OnDestruction();
}

void ActorLogicCharacter::CreateBrainForActorTypeClass() {
    ActorLogicProject::CreateBrainForActorTypeClass();
    _brainCharacter = BrainAs<BrainCharacter>("character");
}

void ActorLogicCharacter::TakeDamage(float amount, Vec3 position, Vec3 normal, int damagerActorId, bool quiet,
                                     int damageType) {
    // Outside active play the hit still reaches the base class, but with an amount of 0.
    ActorLogicProject::TakeDamage(RunningMatch::_pGamePlayActive() ? amount : 0, position, normal, damagerActorId,
                                  quiet, damageType);
}

void ActorLogicCharacter::OnDeath(bool quiet, int damageType, int killerId) {
    ActorLogicProject::OnDeath(quiet, damageType, killerId);
    if (_pIsPlayer()) HapticManager::DoVibrate();
}

// ---- the race ----

void ActorLogicCharacter::BankInitialPosition() { _initialPosition = _pPosition(); }
void ActorLogicCharacter::SetUpForCannonSpawn(float delaySeconds) { _spawnDelayCountDown = delaySeconds; }

void ActorLogicCharacter::_pCurrentRacePos(int place) {
    // The new place is stored before the event goes out, so listeners read the new one; setting
    // the same place again raises nothing.
    if (std::exchange(_currentRacePos, place) != place) _OnCurrentRacePosChanged(*this);
}

void ActorLogicCharacter::SetFinished() {
    // A second call ends here, so the sound is played once for each race.
    if (std::exchange(_hasFinished, true)) return;
    if (_input) _input->_pIsEnabled(false);
    SoundFacade::PlayOneShotSFX("GAME_WOOHOO", transform());
}

void ActorLogicCharacter::EachFrame() {
    ActorLogicProject::EachFrame();
    if (!_pIsAlive()) return;
    // The countdown stops once it is below 0. A delay of exactly 0 still needs a frame of active
    // play, because the next line asks for less than 0.
    if (_spawnDelayCountDown >= 0 && RunningMatch::_pGamePlayActive()) _spawnDelayCountDown -= Time::Delta();
    const bool runs = _spawnDelayCountDown < 0 && _pIsLocalActor();
    // Compared with the foot's real state, so it is switched only on a change, and it is put away
    // as well when the actor stops being local.
    if (runs != _pFootInUse()) ConfigureFoot(runs);
    // Only the machine that owns him writes the values to be synced.
    if (!_pIsLocalActor() || !_actorMsgsCharacter) return;
    _actorMsgsCharacter->_pRotationSync(transform().Yaw());
    _actorMsgsCharacter->_pPositionSync(_pPosition());
}

// ---- his body ----

bool ActorLogicCharacter::_pFootInUse() const { return _foot && _foot->Object().IsActiveSelf(); }
float ActorLogicCharacter::_pFootSpeed() const { return _pFootInUse() ? _foot->_pSpeed() : 0; }

void ActorLogicCharacter::_pIsKinematic(bool kinematic) {
    if (_foot && _foot->_pRigidbody()) _foot->_pRigidbody()->SetKinematic(kinematic);
    if (_torsoRigidbody) _torsoRigidbody->SetKinematic(kinematic);
}

void ActorLogicCharacter::ConfigureFoot(bool forUse) {
    if (!_foot) return;
    if (forUse) {
        TakeInput();
        // As a child the foot would be dragged along by the runner's own transform while physics
        // moves it.
        _foot->transform().SetParent(nullptr);
        _foot->Object().SetActive(true);
        _foot->_pActorLogic(this);
    } else {
        _foot->Object().SetActive(false);
        _foot->transform().SetParent(&transform());
    }
    // Without the foot in use, physics must not move his bodies; then his transform is set from
    // elsewhere.
    _pIsKinematic(!forUse);
}

// ---- falls ----

void ActorLogicCharacter::UpdateKillFloor() {
    const TrackDataCollector* const track = _actorVisCharacter ? _actorVisCharacter->_pTrackData() : nullptr;
    // Measured from the track's own height, not from the piece he fell off. Without track data
    // nothing happens here.
    if (track && _pPosition().y <= track->_pPosTrack().y - KILL_FLOOR_DIST_FROM_TRACK) RespawnAtLastCheckpoint();
}

void ActorLogicCharacter::RespawnAtLastCheckpoint() {
    if (_input) _input->_pIsEnabled(false);
    // Held kinematic during the move, so that forces don't act on the bodies halfway through.
    _pIsKinematic(true);
    const Vec3 place = _lastCheckpoint ? _lastCheckpoint->_pRespawnTransform()->Position() : _initialPosition;
    // One unit above the place, so that he drops onto it instead of starting inside the ground.
    Teleport(place + Vec3::Up(), Vec3::Forward());
    _pIsKinematic(false);
    if (_input) _input->_pIsEnabled(!_hasFinished);
}

// Who isn't moved by physics yet would float where others fall.
static Vec3 PutDown(Vec3 place) {
    constexpr float Low = 1.5f;  // metres
    // If no ground is found, the place counts as its own ground and comes back unchanged.
    const float ground = Footing::GroundBelow(place).value_or(place.y);
    // At height 3 over ground at 2 he is put down to 2; at height 4 he is 2 metres up and stays
    // there.
    return {place.x, place.y - ground < Low ? ground : place.y, place.z};
}

void ActorLogicCharacter::Teleport(Vec3 position, Vec3 forward) {
    // While the foot is in use, forward is not looked at and a default rotation is passed on.
    if (_pFootInUse()) Teleport(position, Quat());
    else ActorLogicProject::Teleport(PutDown(position), forward);
}

// The foot comes to stand there, and the rest of him above it.
void ActorLogicCharacter::Teleport(Vec3 position, Quat rotation) {
    const bool onFoot = _pFootInUse();
    // How far his position lies above the foot's lowest point, taken before the foot moves. With
    // him at 1.5, the foot's centre at 0.5 and a radius of 0.5 it is 1.5; the foot then goes to
    // 0.5 above the new place and he to 1.5, so the gap of 1 is kept.
    const Vec3 above = onFoot ? _pPosition() - _foot->transform().Position() + Vec3::Up() * _foot->_pRadius() : Vec3();
    if (onFoot) _foot->transform().SetPose(position + Vec3::Up() * _foot->_pRadius(), rotation);
    ActorLogicProject::Teleport(onFoot ? position + above : PutDown(position), rotation);
    // Speed and spin from before the move would otherwise carry him on from the new place.
    SetVelocity({});
    if (_torsoRigidbody) _torsoRigidbody->SetAngularVelocity({});
    if (onFoot) _foot->_pRigidbody()->SetAngularVelocity({});
    TakeOff();
}
