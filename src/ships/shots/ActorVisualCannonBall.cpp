/*
 * Shows a cannonball in flight and at its end. The actor itself keeps to its straight way, while a
 * child object is lifted along an arch by the share of the range already flown. Death hides the
 * ball and leaves an effect and a sound; making it ready again shows it and starts a fresh trail.
 */
#include "ships/shots/ActorVisualCannonBall.h"

#include "engine/core/Extensions.h"
#include "net/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/picture/Trail.h"
#include "ships/shots/ActorDataCannonBall.h"
#include "ships/shots/ActorLogicCannonBall.h"

DESCRIBE(ActorVisualCannonBall, ActorVisualProject, _goVisuals, _goFireTrail, _trail, _archHeight, _fxPoolHit,
         _fxPoolMiss)

void ActorVisualCannonBall::OnCreation() {
    ActorVisualProject::OnCreation();
    _actorLogicCannonBall = Object().Get<ActorLogicCannonBall>();
}

void ActorVisualCannonBall::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    if (_goVisuals) _goVisuals->SetActive(true);
    EmitTrail(true);
}

// What it left behind belongs to another shot.
void ActorVisualCannonBall::EmitTrail(bool emits) {
    if (!_trail) return;
    // The old points go before new ones are added, or a streak would join the last flight to this
    // one.
    if (emits) _trail->Clear();
    _trail->_emitting = emits;
}
void ActorVisualCannonBall::OnTeleport() {
    // A jump is not a flight, so no trail may span it.
    if (_trail) _trail->Clear();
}
void ActorVisualCannonBall::ReturnActor() {
    ActorVisualProject::ReturnActor();
    EmitTrail(false);
    OnTeleport();
}

void ActorVisualCannonBall::EachFrame() {
    ActorVisualProject::EachFrame();
    if (!_actorLogicCannonBall || !_pIsInUse()) return;
    if (_goFireTrail)
        Extensions::SetActiveIfChanged(*_goFireTrail, _actorLogicCannonBall->_pType() == eCannonBallType::FIREBALL);
    const float range = static_cast<const ActorDataCannonBall&>(*_pActorData())._pLifeDist();
    // The range is the divisor below, so without one there is no arch.
    if (!_goVisuals || _archHeight <= 0 || range <= 0) return;
    // Half a sine wave: with a height of 4 and a range of 100, the ball is about 2.8 up after 25
    // metres, 4 after 50 and back at 0 after 100.
    const float height = _archHeight * std::sin(_actorLogicCannonBall->_pDistTravelled() / range * Pi);
    _goVisuals->transform().SetLocalPosition({0, height, 0});
}

void ActorVisualCannonBall::UpdateInCameraView() {
    // One test of the position answers for both partly and fully in view.
    _isInCameraViewPart = _isInCameraViewFull = ControllerCamera::IsInView(_pPosition());
}

void ActorVisualCannonBall::OnDeath(bool quiet, int damageType, int killerId) {
    ActorVisualProject::OnDeath(quiet, damageType, killerId);
    // Hiding comes before the test of the view, so that a ball out of sight is put away too.
    if (_goVisuals) _goVisuals->SetActive(false);
    EmitTrail(false);
    if (!_isInCameraViewPart || !PoolHubLocal::_pExists()) return;
    const bool hit = _actorLogicCannonBall && _actorLogicCannonBall->_pHitTarget();
    // A miss is shown at height 0, a hit where the ball is.
    const Vec3 place = hit ? _pPosition() : Vec3{_pPosition().x, 0, _pPosition().z};
    const ePooledTypeLocal effect = hit ? _fxPoolHit : _fxPoolMiss;
    // NUM_TYPES, the default, stands for no effect.
    if (effect != ePooledTypeLocal::NUM_TYPES) PoolHubLocal::ShowEffect(effect, place);
    if (SoundFacade::_pExists())
        SoundFacade::_pInstance()->PlayOneShotSFX(hit ? "GAME_EXPLODE_SMALL" : "GAME_SPLASH_SMALL", place);
}
