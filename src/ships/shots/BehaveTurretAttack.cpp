/*
 * Aims and fires a turret's gun while game play is active. Each update either sweeps the gun round
 * or turns it towards the target, and fires once it points there and the interval has passed. The
 * seeker ball is taken from the local pool and credited to the ship that owns the turret, so a
 * turret without a ship in use aims but does not shoot.
 */
#include "ships/shots/BehaveTurretAttack.h"

#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "ships/shots/ActorDataTurret.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/ActorVisualTurret.h"
#include "ships/shots/BrainTurret.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

void BehaveTurretAttack::InitialiseData() {
    BehaveProject::InitialiseData();
    const auto brain = dynamic_cast<BrainTurret*>(_pBrain());
    // With a brain of another kind there is no turret, and OnUpdate then does nothing.
    _actorTurretOwner = brain ? brain->_pActorTurretOwner() : nullptr;
    _timerFire = 0;
}

void BehaveTurretAttack::OnUpdate() {
    if (!_actorTurretOwner || !SeaMatch::_pGamePlayActive()) return;
    // AimAt stands before the timer in the condition below, so the gun keeps following its target
    // while it waits for the next shot.
    if (!_pHasTarget()) {
        _actorTurretOwner->_pTransTurret()->Turn(Vec3::Up(), _pBrain()->_pAngVelDeg() * Time::Delta());
    } else if (AimAt(_pTargetInfo()->_dirToTargetFlat) && _timerFire <= 0) {
        FireCannon();
        _timerFire = _actorTurretOwner->_pActorDataTurret()->_pFireInterval();
        // The new interval starts with the next update; this frame's time is not taken off it.
        return;
    }
    // It runs down without a target too, so a gun that has been idle long enough can fire as soon
    // as it is aimed.
    if (_timerFire > 0) _timerFire -= Time::Delta();
}

bool BehaveTurretAttack::AimAt(Vec3 direction) {
    Transform& gun = *_actorTurretOwner->_pTransTurret();
    const Vec3 forward = gun.Forward();
    // The barrel's tilt is left out, so the angle is purely a turn about the upright axis, with a
    // sign for the shorter side.
    const float angle = SignedAngle(Vec3{forward.x, 0, forward.z}, direction, Vec3::Up());
    const float step = _pBrain()->_pAngVelDeg() * Time::Delta();
    // At 90 degrees a second and a frame of 0.02 s the step is 1.8: an angle of 30 is cut to 1.8,
    // while one of -1 is turned in full and does not overshoot.
    gun.Turn(Vec3::Up(), Clamp(angle, -step, step));
    return GlobalDefines::IsApproximately(gun.Forward(), direction);
}

void BehaveTurretAttack::FireCannon() {
    const auto ability = GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::TURRET);
    const ActorLogicBoat* const ship = _actorTurretOwner->_pActorBoatOwner();  // it may have left, or been sunk
    if (!ability || !ship || !ship->_pIsInUse()) return;
    const auto ball = PoolHubLocal::Take<NetworkCannonBallSeeker>(ePooledTypeLocal::NETWORK_CANNONBALL_SEEKER);
    if (!ball) return;
    // A target that is no boat becomes null here, and the ball is set up without one.
    const auto target = dynamic_cast<ActorLogicBoat*>(_pActorTarget());
    ball->SetUpAndTrack(_actorTurretOwner->_pMarkerMuzzle().Position(), eCannonBallType::TURRET,
                        int(eDamageTypeProject::CANNON_BALL), ability->_pUniqueData(), ship->_pActorVisBoat(),
                        target ? target->_pActorVisBoat() : nullptr);
    _actorTurretOwner->_pActorVisTurret()->OnFired();
}
