/*
 * Carries out one strike from the drop to its end. StartHazard switches the whole object on,
 * PlayExplosion shows the blast and strikes the boats in range at once, and EachFrame waits for
 * the effect to go out before it marks the end and switches everything off.
 */
#include "hazards/EnvVolcanicHazard.h"

#include "hazards/HazardTools.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"

DESCRIBE(EnvVolcanicHazard, Component, _pfxExplosion, _blastRadius, _damage, _brDamage, PlayExplosion)

float EnvVolcanicHazard::_pDamage() const { return Hazards::DamageInThisMode(_damage, _brDamage); }

// The parent, if there is one, is moved and switched in place of this object, so that what hangs
// beside it goes along.
SceneObject& EnvVolcanicHazard::Root() const { return Object().Parent() ? *Object().Parent() : Object(); }
void EnvVolcanicHazard::SetPosition(Vec3 position) { Root().transform().SetPosition(position); }
void EnvVolcanicHazard::StartHazard() {
    Root().SetActive(true);
    Hazards::PlaySound("GAME_ABILITY_METEOR_DROP", transform().Position());
}

void EnvVolcanicHazard::PlayExplosion() {
    if (_pfxExplosion) {
        _pfxExplosion->Object().SetActive(true);
        _pfxExplosion->Play();
    }
    _playingParticleFX = true;
    Hazards::PlaySound("GAME_EXPLODE_LARGE", transform().Position());
    HazardExplode();
}

void EnvVolcanicHazard::HazardExplode() {
    const Vec3 place = transform().Position();
    // The damage doesn't fall with distance: each boat found within the radius is struck with the
    // same amount.
    for (const ActorBoatInRange& found : ActorDataBoat::GetAllBoatsWithinRange(place, _blastRadius, true))
        Hazards::Strike(*found._actorLogicBoat, _pDamage(), place);
}

void EnvVolcanicHazard::EachFrame() {
    // Without a particle system there is nothing to wait for, and the next frame after the
    // explosion ends it.
    if (!_playingParticleFX || (_pfxExplosion && _pfxExplosion->Object().IsActive())) return;
    _playingParticleFX = false;
    _hasFinished = true;
    Root().SetActive(false);
}
