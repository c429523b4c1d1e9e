/*
 * Enters each shot in a static registry when it is created and takes it out when it is destroyed,
 * so that it can be found by actor id. A cannonball goes through both levels and so stands in two
 * registries, once as a projectile and once as a cannonball.
 */
#include "ships/shots/ActorDataProjectile.h"

#include "ships/shots/ActorLogicCannonBall.h"

DESCRIBE(ActorDataProjectile, ActorDataProject, _damageType, _distMax, _timeMax, _blastRadius)
DESCRIBE(ActorDataCannonBall, ActorDataProjectile)

ActorLogicProjectile* ActorDataProjectile::FindActorLogicProjectile(int idActor) {
    return _actorLogicProjectiles.Find(idActor);
}
ActorLogicCannonBall* ActorDataCannonBall::FindActorLogicCannonBall(int idActor) {
    return _actorLogicCannonBalls.Find(idActor);
}

void ActorDataProjectile::SetFlagProjectile(eProjectileFlags flag, bool set) {
    Switch(_flagsProjectile, int(flag), set);
}
void ActorDataProjectile::ClearFlags() {
    // Each level clears its own flag word and leaves the rest to its base.
    ActorDataProject::ClearFlags();
    _flagsProjectile = 0;
}
void ActorDataCannonBall::SetFlagCannonBall(eCannonBallFlags flag, bool set) {
    Switch(_flagsCannonBall, int(flag), set);
}
void ActorDataCannonBall::ClearFlags() {
    ActorDataProjectile::ClearFlags();
    _flagsCannonBall = 0;
}

void ActorDataProjectile::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicProjectile = Object().Get<ActorLogicProjectile>();
    _actorLogicProjectiles.Add(_actorLogicProjectile);
}
void ActorDataProjectile::OnDestruction() {
    // Taken out before the base class shuts down, in the reverse order of OnCreation.
    _actorLogicProjectiles.Remove(_actorLogicProjectile);
    ActorDataProject::OnDestruction();
}
void ActorDataCannonBall::OnCreation() {
    ActorDataProjectile::OnCreation();
    _actorLogicCannonBall = Object().Get<ActorLogicCannonBall>();
    _actorLogicCannonBalls.Add(_actorLogicCannonBall);
}
void ActorDataCannonBall::OnDestruction() {
    _actorLogicCannonBalls.Remove(_actorLogicCannonBall);
    ActorDataProjectile::OnDestruction();
}
