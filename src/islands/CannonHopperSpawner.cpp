/*
 * Runs one shot of a pooled cannon, from arming to the return to the pool. SetUpAndGo stores ship,
 * target and hopper; EachFrame then keeps the cannon over the ship and either waits for the camera
 * or counts down the aim. The change from WHOOSH to AIMING comes from the animation, through
 * OnAnimTrigSpawn. Firing ends the use but not the object, which stays until the animation's end
 * cue returns it. Losing the ship or the island on the way leads through GiveUp instead.
 */
#include "islands/CannonHopperSpawner.h"

#include "islands/ControllerIslandHop.h"
#include "islands/LandingArea.h"
#include "islands/SpawnCanonController.h"
#include "islands/cameras/CamModCannon.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenSpawnCannon.h"

DESCRIBE(CannonHopperSpawner, Component, _transSpawn, _pfxRaise, _pfxFireDefault, _fireFx, _yOffset, _cameraPosition,
         _transCannonView, _cannonRecoil, _cannonController, OnAnimTrigStart, OnAnimTrigSpawn, OnAnimTrigEnd)

namespace {

void Play(const Ref<ParticleSystem>& effect) {
    if (effect) effect->Play();
}
void Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

}  // namespace

void CannonHopperSpawner::OnCreation() { _anims = Object().Get<StateMachine>(); }
void CannonHopperSpawner::OnDestruction() {
    // The flag is shared by all cannons: one that is not in use must leave it alone, since another
    // may have set it.
    if (_inUse) _isPlayerUsingSpawner = false;
    ShowShip(true);
}

void CannonHopperSpawner::ShowShip(bool shown) {
    if (_boatOwner) _boatOwner->SetLocalModelState(shown, !shown);
}

Ref<Transform> CannonHopperSpawner::_pTransSpawn() const {
    return _transSpawn ? _transSpawn : Ref<Transform>(transform());
}

// ---- a launch ----

void CannonHopperSpawner::SetUpAndGo(ActorVisualBoat& ship, const Ref<Transform>& target, const Ref<LandingArea>& area,
                                     ActorLogicIslandHopper& hopper) {
    // A call during a launch is dropped. FinishLaunch sets NONE again, which lets a pooled cannon
    // be armed anew.
    if (_currentState != eSpawnCannonState::NONE) return;
    _currentState = eSpawnCannonState::WHOOSH;
    _boatOwner = ship;
    _transIslandTarget = target;
    _landingArea = area;
    _islandHopper = hopper;
    _inUse = _isPlayerUsingSpawner = true;
    _isRaised = false;
    _timer = 0;
    // All that IsLost needs from this call is stored by now. On a loss _inUse stays true, and
    // through that the next EachFrame reaches GiveUp.
    Object().SetActive(true);
    // The ship is only about to dock: the next frame brings all back.
    if (IsLost()) return Log::Warning("CannonSpawner - invalid data, pooled insance will be left hanging.");

    _anims->SetTrigger("Reset");
    // A Spawn left over from an abandoned use could raise the cannon before the camera has
    // arrived.
    _anims->ClearTrigger("Spawn");
    Show(_transCannonView, false);
    // Placed at once, so that it does not stand where its last use left it until the next frame.
    Follow();
    if (const auto& screen = ScreenSpawnCannon::_pInstance())
        Facades<ScreenFacade>::Instance()->ShowScreen(screen, true, false);
}

// Follow, Swoop and Aim use the animation, the ship and the target without asking, so this check
// has to come before them.
bool CannonHopperSpawner::IsLost() const {
    const Ref<ControllerIslandHop> island = _islandHopper ? _islandHopper->_pControllerIsland() : nullptr;
    if (island && island->_pIsLocked()) return true;  // it sinks beneath him
    return !_anims || !_boatOwner || !_boatOwner->_pIsInUse() || !_boatOwner->_pIsAlive() || !_transIslandTarget;
}

void CannonHopperSpawner::FinishLaunch() {
    // OnAnimTrigSpawn has stopped the animation. Without its speed back the end cue would not
    // come, and the cannon would not return to the pool.
    if (_anims) _anims->SetSpeed(1);
    if (_cannonController) _cannonController->DisableCanon();
    Show(_transCannonView, false);
    _inUse = _isPlayerUsingSpawner = false;
    _currentState = eSpawnCannonState::NONE;
}

// Nobody flies: his ship or the island is gone.
void CannonHopperSpawner::GiveUp() {
    FinishLaunch();
    const Ref<ActorLogicIslandHopper> hopper = std::exchange(_islandHopper, nullptr);
    // A ship no longer in use gets nobody back; false means that he comes without the chest.
    if (_boatOwner && _boatOwner->_pIsInUse()) ControllerIslandHop::ReturnLocalHopperToBoat(false, hopper);
    ReturnToPool();
}

// Only now the ship stands there again: by then the camera has left the place, and does not see it from within.
void CannonHopperSpawner::ReturnToPool() {
    // ShowShip works through _boatOwner, so the ship is shown before the reference is dropped.
    // Once it is empty, a later destruction of the cannon leaves that ship's model alone.
    ShowShip(true);
    _boatOwner = nullptr;
    const Ref<PoolHubLocal>& pools = PoolHubLocal::_pInstance();
    if (!pools || !pools->ReturnInstance(Object().Id(), ePooledTypeLocal::HOPPER_CANNON_FIRE)) Destroy(Object());
}

// ---- each frame ----

void CannonHopperSpawner::EachFrame() {
    if (!_inUse) return;  // it has fired, and the smoke clears
    if (IsLost()) return GiveUp();
    Follow();
    if (_currentState == eSpawnCannonState::WHOOSH) Swoop();
    else Aim();
}

void CannonHopperSpawner::Follow() {
    Vec3 way = _transIslandTarget->Position() - _boatOwner->_pPosition();
    // Just the heading counts: a way of (10, 4, 0) becomes (10, 0, 0), so a high target does not
    // tip the cannon.
    way.y = 0;
    transform().SetPosition(_boatOwner->_pPosition() + Vec3::Up() * _yOffset);
    transform().SetForward(way);
}

void CannonHopperSpawner::Swoop() {
    // WHOOSH lasts on until the animation's cue; without this return each frame until then would
    // set Spawn again.
    if (_isRaised) return;
    // Where the camera is not free, or has no place to go to, the cannon rises at once and the
    // ship's model stays visible.
    const bool leadsCamera = ActorLogicIslandHopper::_pIsCameraFree() && _cameraPosition;
    if (leadsCamera) {
        // Asked first, so that the swoop is not begun anew in each frame.
        if (ControllerCamera::_pCurrentModType() != eCameraMods::SWOOP_TO_TARGET)
            ControllerCamera::Show(_cameraPosition, eCameraMods::SWOOP_TO_TARGET);
        // Compared with a squared length: the camera counts as arrived within about 1.73 metres.
        constexpr float NearSqrd = 3;
        if ((ControllerCamera::_pPosCamera() - _cameraPosition->Position()).LengthSqr() >= NearSqrd) return;
        ControllerCamera::SwitchToMod(eCameraMods::CANNON_AIMING);
        LookAlong();
    }
    _isRaised = true;
    Show(_transCannonView, true);
    _anims->SetTrigger("Spawn");
    if (leadsCamera) ShowShip(false);
    if (_cannonController) _cannonController->EnableCanon();
}

// Does nothing while another camera mode is current. Swoop calls it right after the switch, Aim in
// each frame, so that the view follows the barrel.
void CannonHopperSpawner::LookAlong() {
    const Ref<CamModCannonAim> view = ControllerCamera::_pCurrentMod().As<CamModCannonAim>();
    if (view && _transCannonView) view->SetLookAlong(_transCannonView->transform().Forward());
}

void CannonHopperSpawner::Aim() {
    // While the treasure island rises the ship is shown again and the view's cannon hidden; the
    // countdown runs on all the same.
    if (ControllerNetworkGame::_pTreasureIslandRising()) {
        ShowShip(true);
        Show(_transCannonView, false);
    } else LookAlong();
    _timer += Time::Delta();
    // The limit must be passed, not just reached: with frames of 0.25 seconds the timer stands at
    // 1 after the fourth, and the fifth fires.
    if (_timer > AUTO_FIRE_TIME) FireHopper();
}

// The barrel's aim, from side to side and, the higher it points, the farther.
Vec3 CannonHopperSpawner::LandingPlace() const {
    if (!_landingArea) return _transIslandTarget->Position();
    const Vec3 aim = _cannonController ? _cannonController->GetNormalisedRotation() : Vec3{0.5f, 0.5f, 0};
    // Aim y goes across and x is turned round: (0.2, 0.9) asks for (0.9, 0.8). Without a
    // controller both are 0.5, the middle of each range.
    return _landingArea->GetSpawnLocation({aim.y, 1 - aim.x});
}

void CannonHopperSpawner::FireHopper() {
    if (!_inUse || IsLost()) return;
    // Read before FinishLaunch disables the controller that the aim comes from.
    const Vec3 landingPlace = LandingPlace();
    FinishLaunch();
    _islandHopper->DeployHopper(_pTransSpawn(), landingPlace);
    if (_cannonRecoil) _cannonRecoil->Play();
    Play(_fireFx);
    Play(_pfxFireDefault);
    SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", _pTransSpawn()->Position());
    ControllerCamera::Shake(0.25f);
}

// ---- by its animation ----

void CannonHopperSpawner::OnAnimTrigStart() {
    if (!_inUse || IsLost()) return;
    if (ControllerCamera::IsInView(_boatOwner->_pPosition()))
        SoundFacade::PlayOneShotSFX("GAME_ABILITY_CANNON_SPAWNER", _pTransSpawn());
    Play(_pfxRaise);
}

void CannonHopperSpawner::OnAnimTrigSpawn() {
    if (!_inUse || IsLost()) return;
    // Holds the raised pose until FinishLaunch lets the animation run on to its end.
    _anims->SetSpeed(0);
    _currentState = eSpawnCannonState::AIMING;
}

void CannonHopperSpawner::OnAnimTrigEnd() {
    // An end cue during a use is ignored, as the ship and the hopper are still needed then.
    if (!_inUse) ReturnToPool();
}
