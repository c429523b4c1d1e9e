/*
 * Takes a pirate from his ship to an island and back, and keeps what he needs to begin again
 * there. DeployHopper frees him from the ship, resets him and decides who steers him.
 * OnLandOnIsland stores the place to which ReturnToSpawn brings him while he has no checkpoint.
 * RecallToShip settles his chest, puts him below the ship again and switches him off. Whose he is
 * he asks his ship, so the owner must be set before he is deployed.
 */
#include "islands/hopper/ActorLogicIslandHopper.h"

#include "ai/BrainActorBase.h"
#include "islands/Checkpoint.h"
#include "islands/ControllerIslandHop.h"
#include "islands/cameras/CamModIslandHop.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/BrainHopper.h"
#include "islands/hopper/CharacterController_AI.h"
#include "islands/hopper/CharacterController_Human.h"
#include "islands/hopper/MovementSystemHopper.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "ui/hud/ScreenIslandHop.h"

DESCRIBE(ActorLogicIslandHopper, ActorLogicProject)

// ---- his parts and his ship ----

void ActorLogicIslandHopper::FindHopperParts() {
    _actorDataIslandHopper = Object().Get<ActorDataIslandHopper>();
    _actorVisIslandHopper = Object().Get<ActorVisualIslandHopper>();
}
void ActorLogicIslandHopper::OnCreation() {
    // The parts come first, so that whatever the base calls in this class already finds them.
    FindHopperParts();
    ActorLogicProject::OnCreation();
}

void ActorLogicIslandHopper::_pActorBoatOwner(const Ref<ActorVisualBoat>& ship) { _actorBoatOwner = ship; }
void ActorLogicIslandHopper::_pPickupChest(const Ref<PickupBase>& chest) { _pickupChest = chest; }
void ActorLogicIslandHopper::_pControllerIsland(const Ref<ControllerIslandHop>& island) { _currentIsland = island; }
void ActorLogicIslandHopper::_pLastCheckpoint(const Ref<Checkpoint>& checkpoint) { _lastCheckpoint = checkpoint; }

bool ActorLogicIslandHopper::_pIsLocalActor() const { return _actorBoatOwner && _actorBoatOwner->_pIsLocalActor(); }
bool ActorLogicIslandHopper::_pIsPlayer() const {
    return _actorBoatOwner ? _actorBoatOwner->_pIsPlayer() : ActorLogicProject::_pIsPlayer();
}
int ActorLogicIslandHopper::_pNetworkIdOfUserInControl() const {
    return _actorBoatOwner ? _actorBoatOwner->_pNetworkIdOfUserInControl()
                           : ActorLogicProject::_pNetworkIdOfUserInControl();
}

void ActorLogicIslandHopper::CreateBrainForActorTypeClass() {
    ActorLogicProject::CreateBrainForActorTypeClass();
    _brainHopper = BrainAs<BrainHopper>("hopper");
}
std::string ActorLogicIslandHopper::_pWpMapNameId() const { return _pBrain() ? _pBrain()->_pWpMapNameId() : ""; }

// ---- how he is ----

bool ActorLogicIslandHopper::_pIsKinematic() const { return !_rigidbody || _rigidbody->IsKinematic(); }
void ActorLogicIslandHopper::_pIsKinematic(bool kinematic) {
    if (!_rigidbody) return;
    _rigidbody->SetKinematic(kinematic);
    _rigidbody->SetFrozen(kinematic ? Axes::None : Axes(int(Axes::X) | int(Axes::Y) | int(Axes::Z)));
}
bool ActorLogicIslandHopper::_pHasChest() const {
    return _actorDataIslandHopper && _actorDataIslandHopper->CheckFlagIslandHopper(eIslandHopperFlags::HAS_CHEST);
}
bool ActorLogicIslandHopper::_pShouldMoveSlow() const {
    return _actorDataIslandHopper && _actorDataIslandHopper->CheckFlagIslandHopper(eIslandHopperFlags::QUICK_SAND);
}
bool ActorLogicIslandHopper::_pIsCelebrating() const {
    return _actorVisIslandHopper && _actorVisIslandHopper->_pIsCelebrating();
}

void ActorLogicIslandHopper::SetOnIceParameters(bool onIce) {
    if (!_actorDataIslandHopper) return;
    if (_collider) {
        // This is a copy: the changed friction takes effect only when it is set on the collider
        // again.
        PhysicsMaterial material = _collider->Material();
        material._frictionDynamic = material._frictionStatic =
            onIce ? _actorDataIslandHopper->_pFrictionIce() : _actorDataIslandHopper->_pFrictionNormal();
        _collider->SetMaterial(material);
    }
    // Set even without a collider, and registered for the other machines; friction and flag are
    // changed here together so that they agree.
    _actorDataIslandHopper->SetFlagIslandHopper(eIslandHopperFlags::ON_ICE, onIce);
}

// ---- going ashore ----

void ActorLogicIslandHopper::InitialiseActor() {
    FindHopperParts();
    ActorLogicProject::InitialiseActor();
    Object().Name = "HOPPER_" + std::to_string(_pIdActor());
    _hasSunken = false;
    _speedActual = _speedDesired = 0;
    SetOnIceParameters(false);
}

void ActorLogicIslandHopper::DropInput() {
    if (_input) Destroy(_input);
    _input = nullptr;
}

void ActorLogicIslandHopper::TakeInput() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    // Relies on DeployHopper having checked that there is a ship. The roster is not asked while
    // nobody is in control (-1).
    const bool isBots =
        _pNetworkIdOfUserInControl() != -1 && roster && roster->IsActorAssignedToBotUser(_actorBoatOwner->_pIdActor());
    const bool isPlayers = _pIsPlayer();
    // The player's pirate gets human input, a bot's gets AI input on the machine that owns it. For
    // the others there is no input, and the body is kinematic so that physics does not pull
    // against what the ship tells.
    if (!isPlayers && !(isBots && _pIsLocalActor())) {
        DropInput();
        return _pIsKinematic(true);
    }
    _input = CharacterController::Give<CharacterController_Human, CharacterController_AI>(_input, Object(), isPlayers);
    _input->_pActorLogicHopper(this);
    _input->_pIsEnabled(true);
    if (isPlayers) SoundFacade::MakeAudioListenerTrackTransform(transform());
    _pIsKinematic(false);
}

void ActorLogicIslandHopper::DeployHopper(const Ref<Transform>& transFire, Vec3 posStart) {
    if (!_actorBoatOwner) return;
    _lastCheckpoint = nullptr;
    transform().SetParent(nullptr);
    InitialiseActor();
    if (_actorVisIslandHopper) _actorVisIslandHopper->RandomiseHopper();
    StopAllMovement();
    // Before he is marked as in use and alive below, so that clearing cannot take those marks away
    // again.
    if (_actorDataIslandHopper) _actorDataIslandHopper->ClearFlags();
    TakeInput();
    Object().SetActive(true);
    _pIsInUse(true);
    _pIsAlive(true);
    // What the owner's machine tells comes a moment later.
    if (_actorDataIslandHopper && !_pIsLocalActor())
        _actorDataIslandHopper->_pFlagsBase(int(eFlagsActorBase::IN_USE) | int(eFlagsActorBase::IS_ALIVE));
    if (_actorVisIslandHopper) {
        // He flies only on his own machine and with a place to be fired from; otherwise just his
        // name is brought up to date.
        if (_pIsLocalActor() && transFire) _actorVisIslandHopper->OnDeploy(transFire, posStart);
        else _actorVisIslandHopper->UpdateName();
    }
    // Clearing the island flags told nobody. This registers them with the ship once he is ready.
    SetOnIceParameters(false);
}

bool ActorLogicIslandHopper::_pIsCameraFree() {
    if (!ControllerCamera::_pExists() || ControllerNetworkGame::_pTreasureIslandRising()) return false;
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<FreeSailTreasureIsland> island = match ? match->_pTreasureIsland() : nullptr;
    // Without a match or a treasure island there is no reveal to wait for, so the camera is free.
    return !island || !island->_pRevealCameraIsPlaying();
}

void ActorLogicIslandHopper::OnLandOnIsland(Vec3 landingPos) {
    _pIsKinematic(false);
    // Who was fired past the beach would fall into the sea again and again.
    constexpr float Deepest = -0.5f;
    // No ground counts as -1 and so as sea. Ground at -0.3 is still beach, at -0.8 it is not.
    // Without an island there is no dock to choose, so the island must be set before he lands.
    const bool isAtSea = _currentIsland && Footing::GroundBelow(landingPos).value_or(-1) < Deepest;
    _islandSpawnPosition = isAtSea ? _currentIsland->GetClosetsDockToPos(landingPos) : landingPos;
    _islandSpawnRotation = _pRotation();
    if (_actorVisIslandHopper) _actorVisIslandHopper->OnLandOnIsland();
    if (_pIsPlayer() && ControllerNetworkGame::_pGamePlayActive()) {
        // Only the camera waits for a reveal; the screen with the ship button comes in any case.
        if (_pIsCameraFree()) ControllerCamera::Show(transform(), IslandCameras::Following(), true);
        if (const auto& screen = ScreenIslandHop::_pInstance()) {
            screen->_pShowShipButton(true);
            Facades<ScreenFacade>::Instance()->ShowScreen(screen, true, false);
        }
    }
    BeginAnew();
}

// ---- and back ----

void ActorLogicIslandHopper::RecallToShip(bool alive) {
    if (!_actorBoatOwner) return;
    DropInput();
    // He lets go of the chest before it is dealt with, so that nothing later on the way aboard can
    // bank it or give it back twice.
    if (const Ref<PickupBase> chest = std::exchange(_pickupChest, nullptr)) {
        if (alive) _actorBoatOwner->_pActorLogicBoat()->BankChest(*chest);
        else if (_pIsLocalActor()) ActorLogicBoat::GiveBack(*chest);  // the others hear it from the match
    }
    if (auto* const moves = _actorVisIslandHopper ? _actorVisIslandHopper->_pMoveSysHopper() : nullptr)
        moves->DropAllMoves();
    // Placed at the ship while he still has no parent, and made kinematic before he is hung below
    // it, so that physics cannot carry him off from there.
    Teleport(_actorBoatOwner->_pTargetPos(), _actorBoatOwner->_pTargetRot());
    _pIsKinematic(true);
    transform().SetParent(&_actorBoatOwner->transform());
    Object().SetActive(false);
    _pIsInUse(false);
    _pIsAlive(false);
    // Both belong to this visit. A checkpoint that stayed would win over the next landing place in
    // ReturnToSpawn.
    _lastCheckpoint = nullptr;
    _currentIsland = nullptr;
    if (_pIsPlayer()) {
        // The listener followed the pirate since TakeInput; he is switched off now, so it goes to
        // the camera.
        SoundFacade::MakeAudioListenerTrackTransform(ControllerCamera::_pTransformCamera());
        IslandCameras::ResetOffsets();
    }
    SetOnIceParameters(false);
}

void ActorLogicIslandHopper::ReturnToSpawn() {
    // A checkpoint wins over the landing place. Both are stored as they are, and Teleport adds the
    // metre: from a height of 2 he begins at 3.
    if (_lastCheckpoint) Teleport(_lastCheckpoint->transform().Position(), _lastCheckpoint->transform().Rotation());
    else Teleport(_islandSpawnPosition, _islandSpawnRotation);
    if (_pIsPlayer()) IslandCameras::ResetOffsets();
    if (_actorVisIslandHopper) _actorVisIslandHopper->OnReturnToSpawnPoint();
}

// Wherever he was before, and however he came there.
void ActorLogicIslandHopper::BeginAnew() {
    SetOnIceParameters(false);
    // Left set, it would make his next fall count as seen to already; seconds left over would
    // count against him at the new place.
    _hasSunken = false;
    _timeHeld = _timeOffGround = 0;
}

void ActorLogicIslandHopper::Teleport(Vec3 position, Quat rotation) {
    _actorMoveDirection = rotation.Forward();
    // The metre is added here, so callers give the place itself and must not raise it too.
    ActorLogicProject::Teleport(position + Vec3::Up(), rotation);
    BeginAnew();
}
void ActorLogicIslandHopper::Teleport(Vec3 position, Vec3 forward) {
    ActorLogicProject::Teleport(position + Vec3::Up(), forward);
    BeginAnew();
}

void ActorLogicIslandHopper::StopAllMovement() {
    ActorLogicProject::StopAllMovement();
    _speedDesired = _speedActual = 0;
    // He has to find ground again before he counts as standing.
    _isStanding = false;
}

void ActorLogicIslandHopper::OnDeath(bool quiet, int damageType, int killerId) {
    ActorLogicProject::OnDeath(quiet, damageType, killerId);
    // Else he would keep the ice's friction, and the others its flag, after he has died on it.
    SetOnIceParameters(false);
}

// ---- struck by another pirate ----

void ActorLogicIslandHopper::LoseChest() {
    // The reference goes on whichever machine this runs; the flag is changed by the owner's alone,
    // which tells the others.
    _pickupChest = nullptr;
    if (_pIsLocalActor() && _pHasChest())
        _actorDataIslandHopper->SetFlagIslandHopper(eIslandHopperFlags::HAS_CHEST, false);
}

// Onto the ground, also from a jump or a fall: in the air nobody could reach it. Where there is none, the sea would have it.
void ActorLogicIslandHopper::DropChest() {
    // Kept here first, because LoseChest empties the member.
    const Ref<PickupBase> chest = _pickupChest;
    LoseChest();
    if (!chest) return;
    const std::optional<float> ground = Footing::GroundBelow(_pPosition());
    // Hit at a height of 3 above ground at 1.2, he leaves the chest at 1.2. Without ground his own
    // height stands in, which matters only where the chest is set up directly.
    const Vec3 place{_pPosition().x, ground.value_or(_pPosition().y), _pPosition().z};
    const Ref<ControllerPickupsInArea>& area = chest->_pController();
    // Without a match or an area there is nobody to send word to, so the chest is set up on the
    // spot.
    if (!ControllerNetworkGame::_pExists() || !area) return chest->SetUp(place, _pRotation());
    ControllerNetworkGame& match = *ControllerNetworkGame::_pInstance();
    // With ground the message gives the place; without it the chest is reset instead of lying in
    // the sea.
    if (ground) match.MessageSend_GameManagersOther_PlaceLandChest(area->_pIdController(), place);
    else match.MessageSend_GameManagersOther_ResetChest(area->_pIdController());
}

void ActorLogicIslandHopper::OnMeleeHit(Vec3 posOrigin) {
    // Only the machine that moves him acts on the blow; on the others the chest would be dropped a
    // second time.
    if (!_pIsLocalActor() || !_actorDataIslandHopper) return;
    if (_pHasChest()) DropChest();
    constexpr float Blow = 8;
    // The direction is normalised, so the push is 8 from near or far, away from where the blow
    // came. A kinematic body would not answer to it.
    if (!_pIsKinematic()) _rigidbody->AddForce((_pTargetPos() - posOrigin).Normalised() * Blow, ForceMode::Impulse);
}
