/*
 * Flies pooled balls, from launch to their return to the pool. Launch gives a reused ball its
 * look, place and direction; after that one kind flies straight on, while the other steers for its
 * target anew each frame. A seeker that arrives first deals its damage and then goes back with the
 * effects of a hit. Both kinds return without a sound or splash once a ship they depend on is out
 * of use.
 */
#include "ships/shots/NetworkCannonBallSeeker.h"

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(NetworkCannonBallBase, Component, _trail, _goFireTrail, _goDiscoBall, _goGermBall, _goFireDotBall,
         _goMeteorBall, _goBirdBall)
DESCRIBE(NetworkCannonBall, NetworkCannonBallBase)
DESCRIBE(NetworkCannonBallSeeker, NetworkCannonBallBase)

// ---- both ----

void NetworkCannonBallBase::Launch(Vec3 start, Vec3 finish, eCannonBallType type, ActorVisualBoat* owner,
                                   bool hasTrail) {
    _type = type;
    _boatOwner = owner;
    const std::pair<const Ref<SceneObject>&, eCannonBallType> looks[] = {
        {_goFireTrail, eCannonBallType::FIREBALL}, {_goDiscoBall, eCannonBallType::DISCO},
        {_goGermBall, eCannonBallType::MEDICINE},  {_goFireDotBall, eCannonBallType::FIRE_DOT},
        {_goMeteorBall, eCannonBallType::METEOR},  {_goBirdBall, eCannonBallType::TURRET}};
    // Each look is switched on or off, because the ball may still wear the one of its last flight.
    // A NORMAL ball matches none of them and shows only what it has besides.
    for (const auto& [look, shownFor] : looks)
        if (look) look->SetActive(type == shownFor);
    if (_trail) {
        _trail->Clear();
        _trail->_emitting = hasTrail;
    }
    transform().SetPosition(start);
    // The height of the finish is ignored: the ball is aimed at 0.8 above the sea. From a muzzle
    // at 2 it therefore starts with 1.2 to descend over the whole distance.
    transform().SetForward(Vec3{finish.x - start.x, CLAMPED_HEIGHT - start.y, finish.z - start.z}.Normalised());
    // Comes last, so that the ball is not seen with its former look or in its former place.
    Object().SetActive(true);
}

void NetworkCannonBallBase::StopAndReturn(bool hit, Vec3 pos, bool quiet) {
    if (_trail) {
        _trail->Clear();
        _trail->_emitting = false;
    }
    // With no pool hub there is nobody to show effects or take the ball back.
    if (!PoolHubLocal::_pExists()) return;
    if (!quiet && ControllerCamera::IsInView(pos)) {
        // A miss splashes at sea level, whatever height the ball had.
        if (!hit) pos.y = 0;
        PoolHubLocal::ShowEffect(hit ? ePooledTypeLocal::FX_SHIP_HIT : ePooledTypeLocal::FX_SPLASH, pos);
        SoundFacade::PlayOneShotSFX(hit ? "GAME_EXPLODE_SMALL" : "GAME_SPLASH_SMALL", pos);
    }
    PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), PoolType());
}

// ---- straight on ----

void NetworkCannonBall::SetUpAndGo(Vec3 startPos, Vec3 finishPos, eCannonBallType type, ActorVisualBoat* ownerBoat) {
    Launch(startPos, finishPos, type, ownerBoat, true);
}

void NetworkCannonBall::EachFrame() {
    transform().SetPosition(transform().Position() + transform().Forward() * (SPEED_MOVE * Time::Delta()));
    // Nothing here looks for a hit or a greatest distance. By itself the ball ends only when its
    // owner is gone.
    if (!_boatOwner || !_boatOwner->_pIsInUse()) StopAndReturn(false, {}, true);
}

// ---- after its target ----

float NetworkCannonBallSeeker::_pSpeedMove() const {
    switch (_type) {
        case eCannonBallType::DISCO:
        case eCannonBallType::METEOR: return 15.125f;
        case eCannonBallType::TURRET: return 9.68f;
        default: return SPEED_MOVE;
    }
}

void NetworkCannonBallSeeker::SetUpAndTrack(Vec3 startPos, eCannonBallType type, int damageType, float damageAmount,
                                            ActorVisualBoat* owner, ActorVisualBoat* target) {
    _boatTarget = target;
    // Forgotten before the early return below, or StopAndReturn would stop a sound from an earlier
    // flight.
    _audioTravelling = nullptr;
    if (!target) {
        Log::Warning("NetworkCannonBall - tracking ball was not given target, returning instance.", this);
        // The ball has already left the pool, so it must go back even though it never flew.
        return StopAndReturn(false, {}, true);
    }
    _damageType = damageType;
    _damageAmount = damageAmount;
    Launch(startPos, target->_pTargetPos(), type, owner, type == eCannonBallType::NORMAL);
    // The falling meteor is heard only if a player's ship is at one end of the shot.
    if (type == eCannonBallType::METEOR && (target->_pIsPlayer() || (owner && owner->_pIsPlayer())))
        _audioTravelling = SoundFacade::PlayOneShotSFX("GAME_ABILITY_METEOR_DROP", transform());
}

void NetworkCannonBallSeeker::EachFrame() {
    if (!_boatOwner || !_boatTarget || !_boatOwner->_pIsInUse() || !_boatTarget->_pIsInUse())
        return StopAndReturn(false, {}, true);
    const Vec3 goal = _boatTarget->_pTargetPos();
    // The step is speed times frame time: 12.1 metres a second at 60 frames a second gives about
    // 0.2 metres. The goal is read again each frame, so a ship that turns away is still followed.
    const Vec3 place = MoveTowards(transform().Position(), goal, _pSpeedMove() * Time::Delta());
    transform().SetPosition(place);
    transform().SetForward(goal - place);
    if (!GlobalDefines::IsApproximately(place, goal, RANGE_ARRIVAL)) return;
    // Must come before the return, as it needs the target, the owner and the place of this flight.
    Arrive();
    StopAndReturn(true, place, false);
}

void NetworkCannonBallSeeker::Arrive() {
    const Vec3 place = transform().Position();
    ActorLogicBoat& ship = *_boatTarget->_pActorLogicBoat();
    // Only the machine to which the target is local deals damage, or each copy of the ball would
    // deal it again. Elsewhere a turret's ball merely simulates the hit.
    if (!ship._pIsLocalActor()) {
        if (_type == eCannonBallType::TURRET) _boatTarget->SimulateCannonHit();
        return;
    }
    switch (_type) {
        case eCannonBallType::DISCO:
        case eCannonBallType::MEDICINE:
        case eCannonBallType::FIRE_DOT:
        case eCannonBallType::TURRET:
            ship.TakeDamage(_damageAmount, place, Vec3::Up(), _boatOwner->_pIdActor(), false, _damageType);
            break;
        default:
            // These types send the damage as a message to all instances, while those above apply
            // it directly to the local ship.
            ship._pActorMsgsBoat()->MessageSend_AllInstances_TakeDamage(_damageAmount, _boatOwner->_pIdActor(),
                                                                        _damageType);
            break;
    }
}

void NetworkCannonBallSeeker::StopAndReturn(bool hit, Vec3 pos, bool quiet) {
    // The sound ends before the base class gives the ball back, so that it does not outlast the
    // flight.
    if (_audioTravelling) _audioTravelling->Stop();
    _audioTravelling = nullptr;
    NetworkCannonBallBase::StopAndReturn(hit, pos, quiet);
}
