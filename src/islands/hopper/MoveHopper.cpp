/*
 * The moves of a pirate ashore, each with the same course: Start checks that he is ready, clears
 * what the last time left behind and sets a trigger in the animator; UpdatePlaying then follows
 * the time or the animator's states until the move counts as completed. Hop and flight go by the
 * clock, while jump, blow and dance wait for the animator to reach certain states. Flight and
 * dance also have work to do at their end, which they leave out while the movement system is
 * dropping all moves.
 */
#include "islands/hopper/MoveHopper.h"

#include "engine/core/PlaneExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/BrainHopper.h"
#include "islands/hopper/MovementSystemHopper.h"
#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorVisualBoat.h"

using namespace GlobalDefines;
using Extensions::Level;

namespace {

void StandUpright(ActorLogicIslandHopper& hopper) { hopper._pForward(Level(hopper._pForward()).Normalised()); }

}  // namespace

// ---- what all have in common ----

MovementSystemHopper* MoveHopper::_pMoveSysHop() const { return dynamic_cast<MovementSystemHopper*>(_pMoveSys()); }
ActorLogicIslandHopper* MoveHopper::_pActorHopper() const {
    return dynamic_cast<ActorLogicIslandHopper*>(_actorOwnerLogic.Get());
}
ActorVisualIslandHopper* MoveHopper::_pActorVisHopper() const {
    return dynamic_cast<ActorVisualIslandHopper*>(_actorOwnerVis.Get());
}
BrainHopper* MoveHopper::_pBrainHopper() const { return _pActorHopper() ? _pActorHopper()->_pBrainHopper() : nullptr; }

// For a pirate of another machine the ground is not asked about, so a move that began there is not
// refused here because he seems to be in the air.
bool MoveHopper::IsReady(bool needsGround) const {
    if (!_pSystemsCheckFull() || !_pActorHopper() || !_pActorVisHopper()) return false;
    return !needsGround || !_pActorHopper()->_pIsLocalActor() || _pActorHopper()->_pIsGrounded();
}
void MoveHopper::SetTrigger(const char* name) const {
    if (_pAnimator()) _pAnimator()->SetTrigger(name);
}
bool MoveHopper::IsIn(int state, int layer) const { return _pMoveSys()->IsInAnimatorState(state, layer); }

// ---- hop ----

bool MoveHopperHop::Start(const std::vector<Value>& parameters) {
    if (!IsReady(true) || _pMoveSys()->_pIsPlayingAnyMove()) return false;
    SetTrigger("Hop");
    _dirOrientAtStart = _pActorVisHopper()->_pDirOrient();
    return MoveHopper::Start(parameters);
}
void MoveHopperHop::UpdatePlaying() {
    MoveHopper::UpdatePlaying();
    if (!_pSystemsCheckFull() || !_pActorVisHopper()->_pTransModel()) return;
    // After 0.11 of the 0.55 seconds he has turned a fifth of the way. The goal is read anew each
    // frame, so he still ends up facing where he goes if that changes during the hop.
    const float share = Clamp01(_timeSinceStart / TIME_ACTIVE);
    _pActorVisHopper()->_pTransModel()->SetForward(
        Level(Slerp(_dirOrientAtStart, _pActorVisHopper()->_pDirMove(), share)).Normalised());
}

// ---- jump ----

bool MoveHopperJump::Start(const std::vector<Value>& parameters) {
    if (!IsReady(true)) return false;
    // Left standing from the last jump, these would complete the new one at once.
    _hasCompleted = _hasBlendedIntoJump = false;
    SetTrigger("Jump");
    return MoveHopper::Start(parameters);
}
void MoveHopperJump::UpdatePlaying() {
    MoveHopper::UpdatePlaying();
    if (!_pSystemsCheckFull()) return;
    static const int jumpInto = StateMachine::Id("Movement.JumpInto");
    // Once true it stays true. Until the animator has come to the jump he may still be on the
    // ground, and asking for the ground alone would end the jump before it began.
    _hasBlendedIntoJump |= IsIn(jumpInto, ANIMLAYER_MOVEMENT) ||
                           _pMoveSys()->IsBlendingIntoOrInAnimatorState(jumpInto, ANIMLAYER_MOVEMENT);
    if (_hasBlendedIntoJump) _hasCompleted = _pActorVisHopper()->_pIsGrounded();
}

// ---- melee ----

bool MoveHopperMelee::Start(const std::vector<Value>& parameters) {
    if (!IsReady(true)) return false;
    _hasCompleted = _hasBlendedIntoAttackAnim = false;
    _pAnimator()->SetInt("AttackId", 0);
    SetTrigger("AttackMelee");
    HitOthers();
    return MoveHopper::Start(parameters);
}

// Strikes once, as the blow starts and not when the swing is seen. The attacker is left out by his
// id.
void MoveHopperMelee::HitOthers() const {
    const ActorLogicIslandHopper& attacker = *_pActorHopper();
    for (const ActorIslandHopperInRange& found : ActorDataIslandHopper::GetAllIslandHoppersWithinRange(
             attacker._pPosition(), RANGE_MELEE, false, {attacker._pIdActor()}))
        if (const auto& hopper = found._actorLogicIslandHopper;
            hopper && hopper->_pIsLocalActor() && !hopper->_pIsImmuneToDamage())
            hopper->OnMeleeHit(attacker._pPosition());
}

// The sound is kept for pirates in the picture; the effect is shown for everyone.
void MoveHopperMelee::ShowSwing() const {
    if (_pActorVisHopper()->_pIsInCameraViewFull())
        SoundFacade::PlayOneShotSFX("GAME_COMBAT_SWING", _pActorVisHopper()->_pPosition());
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_COMBAT_MELEE360, _pActorVisHopper()->_pTargetPos());
}

void MoveHopperMelee::UpdatePlaying() {
    MoveHopper::UpdatePlaying();
    if (!_pSystemsCheckFull()) return;
    static const int idle = StateMachine::Id("Attack.Idle");
    // The layer is idle both before the blow and after it. So the first frame that is not plainly
    // idle marks the beginning and shows the swing, once; only an idle after that completes the
    // move. A transition does not count as idle, or the blow could end while still blending.
    const bool isIdle = IsIn(idle, ANIMLAYER_ATTACK) && !_pAnimator()->InTransition(ANIMLAYER_ATTACK);
    if (_hasBlendedIntoAttackAnim) _hasCompleted |= isIdle;
    else if (!isIdle) {
        _hasBlendedIntoAttackAnim = true;
        ShowSwing();
    }
}

// ---- out of the cannon ----

void MoveHopperCannonFly::TellShip(bool flies) const {
    ActorVisualBoat* const ship = _pActorHopper() ? _pActorHopper()->_pActorBoatOwner() : nullptr;
    if (ship && ship->_pActorDataBoat()) ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_FLYING, flies);
}

bool MoveHopperCannonFly::Start(const std::vector<Value>& parameters) {
    if (!IsReady(false) || !_pActorHopper()->_pIsLocalActor() || parameters.size() != 2) return false;
    MoveHopper::Start(parameters);
    _posStart = _posLast = parameters[0].As<Vec3>();
    _posEnd = parameters[1].As<Vec3>();
    _lerpVal = 0;
    // 20 metres take 4 seconds; 6 metres would take 1.2 and are stretched to 2.
    _timeToTravel = std::max(Distance(_posStart, _posEnd) / SPEED_MOVE, TIME_FLY_MIN);
    SetTrigger("CannonFire");

    ActorLogicIslandHopper& hopper = *_pActorHopper();
    // The flight sets his place itself each frame, so physics must not pull at him meanwhile.
    hopper._pIsKinematic(true);
    if (const Ref<Transform>& model = _pActorVisHopper()->_pTransModel()) {
        model->SetLocalPosition({});
        model->SetLocalRotation({});
    }
    hopper._pPosition(_posStart);
    hopper._pForward(_posEnd - _posStart);
    TellShip(true);
    if (hopper._pIsPlayer() && ActorLogicIslandHopper::_pIsCameraFree())
        ControllerCamera::Show(hopper.transform(), eCameraMods::FLYING_FOLLOW, true);
    _pActorVisHopper()->RandomiseHopper();
    return true;
}

void MoveHopperCannonFly::UpdatePlaying() {
    MoveHopper::UpdatePlaying();
    if (!_pSystemsCheckFull()) return;
    _lerpVal = Clamp01(_timeSinceStart / _timeToTravel);
    // The sine is 0 at both ends and 1 in the middle, so halfway he is 5 metres above the straight
    // line, and he starts and lands exactly on the two points.
    const Vec3 place = Lerp(_posStart, _posEnd, _lerpVal) + Vec3::Up() * (HEIGHT_ARCH * std::sin(Pi * _lerpVal));
    _pActorHopper()->_pPosition(place);
    // At 0 he has not yet left _posLast, and there would be no direction to look in.
    if (_lerpVal > 0) _pActorHopper()->_pForward(place - _posLast);
    _posLast = place;
}

void MoveHopperCannonFly::OnFinishAndAbort() {
    if (!_isPlaying) return;
    MoveHopper::OnFinishAndAbort();
    TellShip(false);
    // When all moves are dropped he must not land: the ship's flag is cleared above, but he is not
    // put on the island.
    if (!_pActorHopper() || !_pMoveSysHop() || _pMoveSysHop()->_pIsDropping()) return;
    // At the end of the arch he looks steeply down; this sets him level again, facing the way he
    // flew.
    _pActorHopper()->_pForward(Level(_posEnd - _posStart));
    _pActorHopper()->OnLandOnIsland(_posEnd);
}

// ---- dance ----

bool MoveHopperCelebrate::Start(const std::vector<Value>& parameters) {
    if (!IsReady(false)) return false;
    _finishedDance = _hasLeftIdle = false;
    _finishDelay = 0;
    // NUM_MODS stands for a camera left alone, so that the end knows whether there is a view to go
    // back to.
    _modWas = eCameraMods::NUM_MODS;
    _pAnimator()->SetInt("DanceId", LooksRandom::Int(0, 4));
    SetTrigger("Celebrate");
    if (parameters.size() == 1) _prize = parameters[0].As<Ref<ControllerIslandHopPrize>>();
    StandUpright(*_pActorHopper());
    if (_pActorHopper()->_pIsPlayer() && !ControllerNetworkGame::_pTreasureIslandRising()) {
        _modWas = ControllerCamera::_pCurrentModType();
        ControllerCamera::Show(_pActorHopper()->transform(), eCameraMods::PIRATE_CELEBRATE);
    }
    return MoveHopper::Start(parameters);
}

void MoveHopperCelebrate::UpdatePlaying() {
    MoveHopper::UpdatePlaying();
    if (!_pSystemsCheckFull()) return;
    const Ref<Transform>& model = _pActorVisHopper()->_pTransModel();
    // Zero if the camera is straight above him; then there is no way to turn, and he keeps the one
    // he has.
    const Vec3 toCamera = Level(ControllerCamera::_pPosCamera() - _pActorVisHopper()->_pPosition()).Normalised();
    if (model && ControllerCamera::_pExists() && toCamera != Vec3())
        model->SetForward(TurnTowards(Level(model->Forward()).Normalised(), toCamera, 2 * Pi * Time::Delta()));

    static const int idle = StateMachine::Id("Celebrations.Idle"),
                     celebrate = StateMachine::Id("Celebrations.Celebrate");
    // Two gates, each passed once: the layer must have left idle, then have reached Celebrate.
    // Only from then on does the delay run, so the move ends 2 seconds after that state was first
    // seen, whatever the animator does next.
    if (!_hasLeftIdle && !(_hasLeftIdle = !IsIn(idle, ANIMLAYER_CELEBRATIONS))) return;
    if (!_finishedDance && !(_finishedDance = IsIn(celebrate, ANIMLAYER_CELEBRATIONS))) return;
    _finishDelay = std::min(_finishDelay + Time::Delta(), FINISH_DELAY);
}

void MoveHopperCelebrate::OnFinishAndAbort() {
    if (!_isPlaying) return;
    MoveHopper::OnFinishAndAbort();
    const Ref<ActorLogicIslandHopper> hopper = _pActorHopper();
    // Going home is for his own machine, while connected, and not when moves are merely being
    // dropped.
    if (!hopper || !hopper->_pIsLocalActor() || !_pMoveSysHop() || _pMoveSysHop()->_pIsDropping() ||
        !NetworkConnectionManager::_pIsConnected())
        return;
    if (_modWas != eCameraMods::NUM_MODS) ControllerCamera::SwitchToMod(_modWas);
    // Taken before he is sent back to the boat, as it is still needed after that.
    const int user = hopper->_pNetworkIdOfUserInControl();
    ControllerIslandHop::ReturnLocalHopperToBoat(true, hopper);
    ControllerIslandHop::OnPrizeReached(user);
}
