#include "ships/shots/ActorVisualProjectile.h"

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicProjectile.h"

DESCRIBE(ActorVisualProjectile, ActorVisualProject, _goVisuals, _trail, _fxPoolHit, _fxPoolMiss)
DESCRIBE(ActorVisualCannonBall, ActorVisualProjectile, _goFireTrail, _archHeight, _archHeightOverLand, _sizeOfHeavy,
         _colourOwn, _colourOwnAside, _colourFriend, _colourEnemy, _colourOfOthers)

// ---- all shots ----

void ActorVisualProjectile::SetTrail(bool emitting) {
    if (!_trail) return;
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
        const bool isHit = _actorDataProjectile->CheckFlagProjectile(eProjectileFlags::HIT_TARGET);
        const ePooledTypeLocal effect = isHit ? _fxPoolHit : _fxPoolMiss;
        Vec3 place = _pPosition();
        if (!isHit) place.y = 0;
        if (effect != ePooledTypeLocal::INVALID)
            PoolHubLocal::ShowEffect(effect, place, isHit ? _sizeOfHit : _sizeOfMiss, _strength);
        SoundFacade::PlayOneShotSFX(isHit ? "GAME_EXPLODE_SMALL" : "GAME_SPLASH_SMALL", place);
    }
    if (_goVisuals) _goVisuals->SetActive(false);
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
    if (_goVisuals) _size = _goVisuals->transform().LocalScale();
}

static bool ThrowsShips(ActorLogicProject& owner) {
    const ActorLogicBoat* const ship = owner.Object().Get<ActorLogicBoat>();
    return ship && ship->_pPowerUps() && ship->_pPowerUps()->_pDistKnockBack() > 0;
}

// Or close by.
bool ActorVisualCannonBall::FliesTowards(Vec3 place) const {
    constexpr float Near = 7;  // metres
    const Vec3 way = place - _pPosition();
    const float along = Dot(way, _pForward());
    return along > 0 && way.LengthSqr() - along * along < Near * Near;
}

// No land stops a ball; where a ship lies before it, it need not fly over it.
bool ActorVisualCannonBall::MeetsLandFirst() const {
    const uint32_t mask = uint32_t(GlobalDefines::LAYERMASK_ISLANDS | 1 << GlobalDefines::LAYER_BOAT);
    const auto hit = Physics::Ray(_pPosition(), _pForward().Normalised(), _actorDataCannonBall->_pLifeDist(), mask,
                                  Triggers::Ignore);
    return hit && hit->collider->Object().Layer != GlobalDefines::LAYER_BOAT;
}

// Both sides fire at once. Where only the other one has somebody before it, a ball is not meant for anybody.
bool ActorVisualCannonBall::FliesAside(const ActorLogicProject& owner) const {
    const auto* const ship = owner.Object().Get<ActorVisualBoat>();
    if (!ship || !ship->_pHasTargetInSights()) return false;
    const bool isToPort = Dot(_pForward(), owner._pRight()) < 0;
    return !(isToPort ? ship->_pHasTargetToPort() : ship->_pHasTargetToStarboard());
}

// It is made ready first, and then becomes active.
void ActorVisualCannonBall::OnActivation() {
    ActorVisualProjectile::OnActivation();
    _arch = _arching && MeetsLandFirst() ? _archHeightOverLand : _archHeight;
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<ActorLogicProject> owner = Object().Get<ActorLogicProjectile>()->_pOwner();
    if (!owner) return;
    const bool isFriend = player && player->_pAllegiance() == owner->_pAllegiance();
    const bool comesAtPlayer = player && !isFriend && FliesTowards(player->_pPosition());
    const bool isAside = owner->_pIsPlayer() && FliesAside(*owner);
    const Colour colour = isAside               ? _colourOwnAside
                          : owner->_pIsPlayer() ? _colourOwn
                          : isFriend            ? _colourFriend
                          : comesAtPlayer       ? _colourEnemy
                                                : _colourOfOthers;
    _comesAtPlayer = comesAtPlayer;
    Show(colour, (owner->_pIsPlayer() && !isAside) || comesAtPlayer,
         comesAtPlayer && ThrowsShips(*owner) ? _sizeOfHeavy : 1);
}

// What comes at the player draws a long line: it leads back to the guns, and is still there when the ball has struck.
void ActorVisualCannonBall::Show(Colour colour, bool concernsPlayer, float size) {
    constexpr float SizeOfOthers = 0.65f, Width = 0.85f, Short = 0.12f, Long = 0.28f;  // metres, seconds
    _sizeOfMiss = concernsPlayer ? 1.15f : 0.6f;
    _strength = concernsPlayer ? 1 : 0.4f;
    _sizeOfHit = _comesAtPlayer ? 0.45f : 0.8f;  // the player goes on seeing his ship, and whom he hits
    if (!concernsPlayer) size = SizeOfOthers;
    if (_trail) {
        _trail->_colour = colour;
        _trail->_time = _comesAtPlayer ? Long : Short;
        _trail->_width = Width * size;
        _trail->_spread = -_trail->_width / _trail->_time;
    }
    if (!_goVisuals) return;
    MaterialValues dye;
    dye.SetColour(Material::Id("_Color"), colour);
    _goVisuals->transform().SetLocalScale(_size * size);
    for (MeshRenderer* const ball : _goVisuals->GetAllBelow<MeshRenderer>(true)) ball->SetOverride(dye);
}

// It concerns him no more.
void ActorVisualCannonBall::CalmOncePast() {
    const ActorLogicBoat* const player = _comesAtPlayer ? ActorDataBoat::FindLocalPlayerBoat() : nullptr;
    if (!_comesAtPlayer || (player && FliesTowards(player->_pPosition()))) return;
    _comesAtPlayer = false;
    Show(_colourOfOthers, false, 1);
}

void ActorVisualCannonBall::InitialiseActorVisual() {
    ActorVisualProjectile::InitialiseActorVisual();
    _arching = _goVisuals && _archHeight > 0 && _actorDataCannonBall && _actorDataCannonBall->_pHasLifeDistance();
    _posLocalVisualOffset = {};
}

void ActorVisualCannonBall::EachFrame() {
    ActorVisualProjectile::EachFrame();
    if (!_actorDataCannonBall) return;
    CalmOncePast();
    const bool burns = _actorDataCannonBall->CheckFlagCannonBall(eCannonBallFlags::FIRE_TRAIL_ON);
    if (_goFireTrail && _goFireTrail->IsActiveSelf() != burns) _goFireTrail->SetActive(burns);
    if (!_arching) return;
    const float share = _actorDataCannonBall->_pDistTravelled() / _actorDataCannonBall->_pLifeDist();
    _posLocalVisualOffset.y = _arch * std::sin(share * Pi);
    _goVisuals->transform().SetLocalPosition(_posLocalVisualOffset);
}
