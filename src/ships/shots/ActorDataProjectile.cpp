#include "ships/shots/ActorDataProjectile.h"

#include "ships/shots/ActorLogicCannonBall.h"

DESCRIBE(ActorDataProjectile, ActorDataProject, _damageType, _distMax, _timeMax, _blastRadius)
DESCRIBE(ActorDataCannonBall, ActorDataProjectile)

namespace {

template <class T>
T* Find(const std::vector<Ref<T>>& shots, int idActor) {
    const auto found =
        std::ranges::find_if(shots, [&](const Ref<T>& shot) { return shot && shot->_pIdActor() == idActor; });
    return found == shots.end() ? nullptr : found->Get();
}

}  // namespace

ActorLogicProjectile* ActorDataProjectile::FindActorLogicProjectile(int idActor) {
    return Find(_actorLogicProjectiles, idActor);
}
ActorLogicCannonBall* ActorDataCannonBall::FindActorLogicCannonBall(int idActor) {
    return Find(_actorLogicCannonBalls, idActor);
}

void ActorDataProjectile::SetFlagProjectile(eProjectileFlags flag, bool set) {
    _flagsProjectile = set ? _flagsProjectile | int(flag) : _flagsProjectile & ~int(flag);
}
void ActorDataProjectile::ClearFlags() {
    ActorDataProject::ClearFlags();
    _flagsProjectile = 0;
}
void ActorDataCannonBall::SetFlagCannonBall(eCannonBallFlags flag, bool set) {
    _flagsCannonBall = set ? _flagsCannonBall | int(flag) : _flagsCannonBall & ~int(flag);
}
void ActorDataCannonBall::ClearFlags() {
    ActorDataProjectile::ClearFlags();
    _flagsCannonBall = 0;
}

void ActorDataProjectile::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicProjectile = Object().Get<ActorLogicProjectile>();
    if (_actorLogicProjectile) _actorLogicProjectiles.push_back(_actorLogicProjectile);
}
void ActorDataProjectile::OnDestruction() {
    std::erase(_actorLogicProjectiles, _actorLogicProjectile);
    ActorDataProject::OnDestruction();
}
void ActorDataCannonBall::OnCreation() {
    ActorDataProjectile::OnCreation();
    _actorLogicCannonBall = Object().Get<ActorLogicCannonBall>();
    if (_actorLogicCannonBall) _actorLogicCannonBalls.push_back(_actorLogicCannonBall);
}
void ActorDataCannonBall::OnDestruction() {
    std::erase(_actorLogicCannonBalls, _actorLogicCannonBall);
    ActorDataProjectile::OnDestruction();
}
