/*
 * Draws shots and marks where they end, with a second layer for cannonballs that adds colours,
 * fire and the arch. The general part shows the model and trail when a shot is made ready, and at
 * death reads the hit flag from the shared data to choose effect and sound. The cannonball part
 * takes its colours on activation, when the owner is known, and then follows the distance flown.
 * The arch moves the model alone, so hits are still judged on the straight way.
 */
#include "ships/shots/ActorVisualProjectile.h"

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicProjectile.h"

DESCRIBE(ActorVisualProjectile, ActorVisualProject, _goVisuals, _trail, _fxPoolHit, _fxPoolMiss)
DESCRIBE(ActorVisualCannonBall, ActorVisualProjectile, _goFireTrail, _archHeight, _colourOwn, _colourFriend,
         _colourEnemy)

// ---- all shots ----

void ActorVisualProjectile::SetTrail(bool emitting) {
    if (!_trail) return;
    // Cleared in both cases: on starting, so that no old points are joined to the new flight, and
    // on returning, so that none stay behind.
    _trail->Clear();
    _trail->_emitting = emitting;
}

void ActorVisualProjectile::OnCreation() {
    ActorVisualProject::OnCreation();
    _actorDataProjectile = Object().Get<ActorDataProjectile>();
}

void ActorVisualProjectile::InitialiseActorVisual() {
    ActorVisualProject::InitialiseActorVisual();
    if (_goVisuals) _goVisuals->SetActive(true);
    SetTrail(true);
}

void ActorVisualProjectile::OnDeath(bool quiet, int damageType, int killerId) {
    ActorVisualProject::OnDeath(quiet, damageType, killerId);
    if (_isInCameraViewPart) {
        // OnHit and OnMiss write this flag before they call OnDeath, so it belongs to this flight.
        const bool isHit = _actorDataProjectile->CheckFlagProjectile(eProjectileFlags::HIT_TARGET);
        const ePooledTypeLocal effect = isHit ? _fxPoolHit : _fxPoolMiss;
        Vec3 place = _pPosition();
        // A miss is drawn at height 0, whatever the height of the shot.
        if (!isHit) place.y = 0;
        if (effect != ePooledTypeLocal::INVALID) PoolHubLocal::ShowEffect(effect, place);
        SoundFacade::PlayOneShotSFX(isHit ? "GAME_EXPLODE_SMALL" : "GAME_SPLASH_SMALL", place);
    }
    if (_goVisuals) _goVisuals->SetActive(false);
    // Emission stops, but what is already drawn is left; SetTrail would wipe it at once.
    if (_trail) _trail->_emitting = false;
}

void ActorVisualProjectile::ReturnActor() {
    ActorVisualProject::ReturnActor();
    SetTrail(false);
}
void ActorVisualProjectile::OnTeleport() {
    if (_trail) _trail->Clear();
}

// ---- cannonballs ----

void ActorVisualCannonBall::OnCreation() {
    ActorVisualProjectile::OnCreation();
    _actorDataCannonBall = Object().Get<ActorDataCannonBall>();
}

// It is made ready first, and then becomes active.
void ActorVisualCannonBall::OnActivation() {
    ActorVisualProjectile::OnActivation();
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    // Cannon::Fire sets the owner before it activates the ball, so it can be read here.
    const Ref<ActorLogicProject> owner = Object().Get<ActorLogicProjectile>()->_pOwner();
    if (!owner) return;
    const bool isFriend = player && player->_pAllegiance() == owner->_pAllegiance();
    // The player's own colour is tried first, as the player is also on the friendly side. With no
    // local boat there are no friends, and another's ball gets the enemy colour.
    const Colour colour = owner->_pIsPlayer() ? _colourOwn : isFriend ? _colourFriend : _colourEnemy;
    if (_trail) _trail->_colour = colour;
    // The colour is laid over each renderer as an override, so balls of different sides can share
    // a material.
    MaterialValues dye;
    dye.SetColour(Material::Id("_Color"), colour);
    if (_goVisuals)
        for (MeshRenderer* const ball : _goVisuals->GetAllBelow<MeshRenderer>(true)) ball->SetOverride(dye);
}

void ActorVisualCannonBall::InitialiseActorVisual() {
    ActorVisualProjectile::InitialiseActorVisual();
    // Settled once for each flight. EachFrame relies on it: it uses the model unchecked and
    // divides by the life distance.
    _arching = _goVisuals && _archHeight > 0 && _actorDataCannonBall && _actorDataCannonBall->_pHasLifeDistance();
    // The last flight may have ended high on its arch, and a ball without an arch would never be
    // brought down again.
    _posLocalVisualOffset = {};
    if (_goVisuals) _goVisuals->transform().SetLocalPosition({});
}

void ActorVisualCannonBall::EachFrame() {
    ActorVisualProjectile::EachFrame();
    if (!_actorDataCannonBall) return;
    const bool burns = _actorDataCannonBall->CheckFlagCannonBall(eCannonBallFlags::FIRE_TRAIL_ON);
    // Switched only when the state differs, not in every frame.
    if (_goFireTrail && _goFireTrail->IsActiveSelf() != burns) _goFireTrail->SetActive(burns);
    if (!_arching) return;
    // After 30 of 120 metres the share is 0.25, and the sine of 45 degrees lifts the ball to about
    // 0.71 of the arch height; at a share of 0.5 it is at the top.
    const float share = _actorDataCannonBall->_pDistTravelled() / _actorDataCannonBall->_pLifeDist();
    _posLocalVisualOffset.y = _archHeight * std::sin(share * Pi);
    // The same offset goes into _pPosVisuals, so both must change together.
    _goVisuals->transform().SetLocalPosition(_posLocalVisualOffset);
}
