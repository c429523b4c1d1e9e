/*
 * Shows a hopper: turns and places his model, lets it sink in quicksand, scales his chest and
 * plays his moves, sounds and effects. On the machine that moves him, direction and speed come
 * from the logic part, and he is drawn at a place that _seen works out between physics steps.
 * Elsewhere AddPositionHistoryDelta feeds _remoteMotion, Glide moves the copy along, and the copy
 * feels the ground for itself. The frame's updates only change _dirOrient, _sunk and the like; the
 * model gets its place last, in AfterEachFrame. The footing is shared with the logic part, which
 * feels and changes it while he walks.
 */
#include "islands/hopper/ActorVisualIslandHopper.h"

#include "engine/core/PlaneExtensions.h"
#include "engine/core/ViewExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/HopperModelController.h"
#include "islands/hopper/HopperOverHeadMarker.h"
#include "islands/hopper/MoveHopper.h"
#include "islands/hopper/MovementSystemHopper.h"
#include "net/UserData.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Moments.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"

using Extensions::Level;

DESCRIBE(ActorVisualIslandHopper, ActorVisualProject, _transModel, _chestScaler, _pfxTreasureCollect, _marker,
         _modelController)

// ---- what it tells ----

ActorVisualBoat* ActorVisualIslandHopper::_pActorBoatOwner() const {
    return _actorLogicIslandHopper ? _actorLogicIslandHopper->_pActorBoatOwner() : nullptr;
}
// Null if there is no movement system or it is of another kind, so callers check it.
MovementSystemHopper* ActorVisualIslandHopper::_pMoveSysHopper() const {
    return dynamic_cast<MovementSystemHopper*>(_pMovementSystem());
}
// True only if the owner was found, and he is found through the logic part. So code that has asked
// this may use _actorLogicIslandHopper without a check of its own.
bool ActorVisualIslandHopper::_pIsLocalActor() const {
    return _pActorBoatOwner() && _pActorBoatOwner()->_pIsLocalActor();
}
bool ActorVisualIslandHopper::_pHasChest() const {
    return _actorLogicIslandHopper && _actorLogicIslandHopper->_pHasChest();
}
bool ActorVisualIslandHopper::_pIsCelebrating() const {
    return _pMoveSysHopper() && _pMoveSysHopper()->_pIsCelebrating();
}
bool ActorVisualIslandHopper::_isFlying() const { return _pMoveSysHopper() && _pMoveSysHopper()->_pIsFlying(); }
Vec3 ActorVisualIslandHopper::_pDirMove() const {
    return _pIsLocalActor() ? _actorLogicIslandHopper->_pDirMove() : ActorVisualProject::_pDirMove();
}
float ActorVisualIslandHopper::_pSpeed() const {
    return _pIsLocalActor() ? _actorLogicIslandHopper->_pSpeedActual() : ActorVisualProject::_pSpeed();
}

Vec3 ActorVisualIslandHopper::_pPositionSeen() const {
    // Copies and kinematic hoppers are not walked by physics steps here, so their place is taken
    // as it is.
    if (!_pIsLocalActor() || _actorLogicIslandHopper->_pIsKinematic()) return _pPosition();
    // The ground's drift counts only while he stands on it; in the air he is not carried.
    return _seen.At(_pPosition(), _actorLogicIslandHopper->_pIsStanding() ? _footing.Drift() : Vec3());
}

// ---- life ----

void ActorVisualIslandHopper::FindHopperParts() {
    _actorDataIslandHopper = Object().Get<ActorDataIslandHopper>();
    _actorLogicIslandHopper = Object().Get<ActorLogicIslandHopper>();
}
void ActorVisualIslandHopper::OnCreation() {
    // Goes before the base, so that overrides such as _pIsLocalActor can answer if they are asked
    // from there.
    FindHopperParts();
    ActorVisualProject::OnCreation();
}

void ActorVisualIslandHopper::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    FindHopperParts();
    _hasSunken = false;
    _sunk = {};
    if (_transModel) _transModel->SetLocalPosition({});
    // The chest starts at nothing; if he has one, UpdateChest lets it grow.
    if (_chestScaler) _chestScaler->transform().SetLocalScale({});
    // Made anew each time he is initialised, so no steps from an earlier use are left in it.
    // Without a data part the top speed given is 0.
    _remoteMotion = std::make_unique<RemoteMotion>(
        *this, DIST_TO_TELEPORT_SQRD,
        MovementHistory(5, 0.1f, _actorDataIslandHopper ? _actorDataIslandHopper->_pSpeedMax() : 0, true));
    _dirMove = _dirOrient = _pForward();
    // Without this he would be drawn on his way from his last place to the new one.
    _seen.Jump(_pPosition());
    _footing.Forget();
}
void ActorVisualIslandHopper::ReturnActor() {
    ActorVisualProject::ReturnActor();
    _hasSunken = false;
}

void ActorVisualIslandHopper::OnTeleport() {
    ActorVisualProject::OnTeleport();
    _dirMove = _dirOrient = _pForward();
    // Set at once, as UpdateOrientation would turn him there only bit by bit.
    if (_transModel) _transModel->SetForward(_dirOrient);
    _hasSunken = false;
    _sunk = {};
    _seen.Jump(_pPosition());
}

// ---- each frame ----

void ActorVisualIslandHopper::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_pIsInUse()) return;
    UpdateOrientation();
    Glide();
    _timerMelee = std::max(_timerMelee - Time::Delta(), 0.f);
    _timerTakeOff = std::max(_timerTakeOff - Time::Delta(), 0.f);
    UpdateQuicksand();
    UpdateChest();
    _splash.Update(_pPosition(), _pIsInCameraViewFull());
}

void ActorVisualIslandHopper::EachPhysicsStep() {
    if (_pIsLocalActor()) {
        // His logic part has felt the ground already, on the way.
        _seen.Step(_pPosition(), _actorLogicIslandHopper->_pCarried());
    } else _footing.Feel(_pPosition());
    // Comes after the ground is felt, so _pIsGrounded is up to date for the base's step.
    ActorVisualProject::EachPhysicsStep();
}

void ActorVisualIslandHopper::AfterEachFrame() {
    ActorVisualProject::AfterEachFrame();
    if (!_pIsInUse()) return;
    // Other machines hear that he has left his ship before they hear where he is: until he flies he is in the barrel.
    const bool isPlaceKnown = _pIsLocalActor() || (_remoteMotion && _remoteMotion->_pIsOnItsWay());
    Extensions::Show(_transModel, isPlaceKnown);
    Extensions::Show(_marker, isPlaceKnown);
    // After the base's work, so that this place is the one that stays for the frame.
    PlaceModel();
}

void ActorVisualIslandHopper::PlaceModel() {
    // _sunk is in the actor's own axes and has to be turned into the world's: (0, -3, 0) puts the
    // model of an upright hopper 3 metres lower.
    if (_transModel) _transModel->SetPosition(_pPositionSeen() + transform().VectorToWorld(_sunk));
}

void ActorVisualIslandHopper::UpdateOrientation() {
    if (!_actorDataIslandHopper || !_transModel) return;
    _dirMove = _pDirMove().Normalised();
    // A move that turns him has the say. Its facing is taken over, so that afterwards he turns on
    // from there without a jerk.
    if (_pMovementSystem() && _pMovementSystem()->_pMoveControllingOrientation()) {
        _dirOrient = Level(_transModel->Forward()).Normalised();
        return;
    }
    // Without a direction he keeps his facing. Otherwise he turns by at most the angular speed
    // times the frame: at 6 radians a second and 0.02 seconds, 0.12 radians. Levelling again keeps
    // him upright should the turn leave the plane.
    if (const Vec3 way = Level(_dirMove).Normalised(); way != Vec3() && way != _dirOrient)
        _dirOrient = Level(TurnTowards(_dirOrient, way, _actorDataIslandHopper->_pAngVelOrientRad() * Time::Delta()))
                         .Normalised();
    _transModel->SetForward(_dirOrient);
}

void ActorVisualIslandHopper::UpdateQuicksand() {
    if (!_actorDataIslandHopper || !_transModel) return;
    // Once he has sunk, the model comes up again even if the flag is still set; it needs 3 / 5 =
    // 0.6 seconds.
    if (_hasSunken || !_actorDataIslandHopper->CheckFlagIslandHopper(eIslandHopperFlags::QUICK_SAND)) {
        _sunk = MoveTowards(_sunk, Vec3(), SPEED_MODEL_RAISE * Time::Delta());
        return;
    }
    // Down takes 3 / 0.5 = 6 seconds. Leaving the sand earlier lets him rise from the depth he has
    // reached.
    _sunk = MoveTowards(_sunk, POS_LOCAL_SUNK, SPEED_MODEL_SINK * Time::Delta());
    // A copy stays at the bottom and starts nothing; only the machine that moves him reports him
    // lost.
    if (_sunk != POS_LOCAL_SUNK || !_pIsLocalActor()) return;
    // Keeps the next frames from calling OnLost again. Deploying, landing, a teleport or the
    // return to the spawn point clears it.
    _hasSunken = true;
    _actorLogicIslandHopper->OnLost();
}

void ActorVisualIslandHopper::UpdateChest() {
    if (!_chestScaler || !_actorDataIslandHopper) return;
    Transform& chest = _chestScaler->transform();
    const bool carries = _pHasChest();
    // Grows by 2 a second and shrinks by 5, so a lost chest goes quicker than a new one comes.
    const Vec3 scale =
        MoveTowards(chest.LocalScale(), carries ? Vec3::One() : Vec3(), (carries ? 2 : 5) * Time::Delta());
    if (scale != chest.LocalScale()) chest.SetLocalScale(scale);
}

// ---- on other machines ----

void ActorVisualIslandHopper::Glide() {
    if (_pIsLocalActor() || !_remoteMotion || !_remoteMotion->_pIsOnItsWay()) return;
    if (!_pActorBoatOwner() || !_pActorBoatOwner()->_pActorMsgsBoat()) return;
    // He can't be on a roof when he is told of below it.
    const float height = std::min(_pPosition().y, _pActorBoatOwner()->_pActorMsgsBoat()->_pHopperPosSync().y);
    _remoteMotion->Glide();
    // The height was read before Glide moved him, and is the lower of his own and the synced one:
    // at 4 with 1 synced, ground is looked for from 1.
    _pPosition(Footing::OutOfGround(_pPosition(), height));
}

void ActorVisualIslandHopper::AddPositionHistoryDelta(Vec3 delta) {
    if (!_remoteMotion || !_pActorBoatOwner() || !_pActorBoatOwner()->_pActorMsgsBoat()) return;
    // The step is still added after this, with its zero delta, so the copy knows the place where
    // he stands.
    if (SamePoint(delta, {})) _remoteMotion->ForgetHistory();  // he stands: no farther than there
    // The synced position is still the one before this step.
    _remoteMotion->AddStep(_pActorBoatOwner()->_pActorMsgsBoat()->_pHopperPosSync(), delta);
}

// ---- what he does ----

void ActorVisualIslandHopper::PlaySound(const char* group, float delay) {
    SoundFacade::PlayOneShotSFX(group, _pPosition(), {.delay = delay});
}

void ActorVisualIslandHopper::OnJumped() {
    if (_pIsInCameraViewFull()) PlaySound("GAME_JUMP");
    // A copy's footing may still find the ground he leaves. For 0.3 seconds _pIsGrounded is false
    // all the same.
    if (!_pIsLocalActor()) _timerTakeOff = TIME_TAKE_OFF;
    if (_pMovementSystem()) _pMovementSystem()->PlayMove(MoveHopperJump::MOVE_STATIC_HASH, true, true);
}

bool ActorVisualIslandHopper::OnMelee() {
    MovementSystemBase* const moves = _pMovementSystem();
    if (_timerMelee > 0 || !moves || moves->_pIsAttacking() || moves->_pIsJumping()) return false;
    // The wait starts only if the move was really taken; a refused one can be tried again at once.
    if (!moves->PlayMove(MoveHopperMelee::MOVE_STATIC_HASH, true, false)) return false;
    _timerMelee = ActorLogicIslandHopper::MIN_TIME_BETWEEN_MELEE;
    return true;
}

void ActorVisualIslandHopper::OnDeploy(const Ref<Transform>& transFire, Vec3 posStart) {
    RandomiseHopper();
    _sunk = {};
    if (_transModel) _transModel->SetLocalPosition({});
    if (_remoteMotion) _remoteMotion->ForgetHistory();
    UpdateName();
    // The flight from the barrel to posStart is played only where he is moved. Copies get there by
    // their synced steps.
    if (transFire && _pMovementSystem() && _pIsLocalActor())
        _pMovementSystem()->PlayMove(MoveHopperCannonFly::MOVE_STATIC_HASH, true, true,
                                     {transFire->Position(), posStart});
    PlaySound("GAME_HOPPER_FIRE", 0.5f);
    _hasSunken = false;
}

void ActorVisualIslandHopper::RandomiseHopper() {
    if (!_modelController) return;
    const ActorVisualBoat* const ship = _pActorBoatOwner();
    const Ref<Ship::Skin> skin = ship ? ship->_pCurrentSkin() : nullptr;
    // Without a ship or a skin the hue handed over is -1.
    _modelController->RandomiseHopper(skin ? skin->_pHopperHue() : -1);
}

void ActorVisualIslandHopper::UpdateName() {
    const UserData* const user = _actorDataIslandHopper ? _actorDataIslandHopper->_pUserData() : nullptr;
    // Without user data the marker gets an empty name, so none from an earlier use remains.
    if (_marker) _marker->_pName(user ? user->_pNickName() : "");
}

void ActorVisualIslandHopper::OnLandOnIsland() {
    _hasSunken = false;
    const Ref<ControllerIslandHop> island =
        _actorLogicIslandHopper ? _actorLogicIslandHopper->_pControllerIsland() : nullptr;
    // Stands before the camera check, since reaching the island counts even when he is out of
    // view. Sand and sound don't.
    if (island && island->_pIsTreasureIsland() && _pIsPlayer()) Moments::_OnTreasureIslandReached();
    if (!_pIsInCameraViewFull()) return;
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SAND_EXPLOSION, _pPosition());
    PlaySound("GAME_IMPACT_SAND");
}

void ActorVisualIslandHopper::OnWinTreasurePile(const Ref<ControllerIslandHopPrize>& prize) {
    if (_pIsLocalActor()) _actorLogicIslandHopper->StopAllMovement();
    if (_pfxTreasureCollect) _pfxTreasureCollect->Play();
    if (!_pMovementSystem()) return;
    std::vector<Value> parameters;
    // Only the machine that moves him hands the prize to the move; on copies the dance gets no
    // parameter.
    if (_pIsLocalActor()) parameters.push_back(Value(prize));
    _pMovementSystem()->PlayMove(MoveHopperCelebrate::MOVE_STATIC_HASH, true, true, parameters);
}
