/*
 * Carries a shot from standing still through flight to its one end. InitialiseActor makes it
 * ready, _pGo starts it, and Fly then moves it in each frame until OnHit or OnMiss calls OnDeath.
 * Derived shots join in at two places: MeetOnTheWay, before a step is taken, and Strike, for each
 * ship that is hurt.
 */
#include "ships/shots/ActorLogicProjectile.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/SeaMatch.h"
#include "ships/shots/ActorDataProjectile.h"

DESCRIBE(ActorLogicProjectile, ActorLogicProject)

void ActorLogicProjectile::_pGo(bool go) {
    // Time and distance start again together, as either can end the flight.
    _go = go;
    _timerGo = 0;
    if (_actorDataProjectile) _actorDataProjectile->_pDistTravelled(0);  // it has flown before
}

int ActorLogicProjectile::_pAllegiance() const {
    // A shot sides with its owner as the owner stands now; nothing is copied when it is fired.
    return _actorProjectOwner ? _actorProjectOwner->_pAllegiance() : ActorLogicProject::_pAllegiance();
}
float ActorLogicProjectile::_pSpeedMove() const {
    return _actorDataProjectile ? _actorDataProjectile->_pSpeedMax() : 0;
}

void ActorLogicProjectile::OnCreation() {
    ActorLogicProject::OnCreation();
    _actorDataProjectile = Object().Get<ActorDataProjectile>();
}

void ActorLogicProjectile::InitialiseActor() {
    ActorLogicProject::InitialiseActor();
    // A shot that is used again must wait here until it is told to go, and must be able to
    // detonate once more.
    _pGo(false);
    _detonated = false;
    Object().Name = "PROJECTILE_" + std::to_string(_pIdActor());
}

void ActorLogicProjectile::EachFrame() {
    if (!_pIsInUse()) return;
    ActorLogicProject::EachFrame();
    if (_go && _pIsAlive() && _actorDataProjectile) Fly(Time::Delta() * _timeScale);
}

void ActorLogicProjectile::Fly(float seconds) {
    _timerGo += seconds;
    if (_actorProjectTarget)
        _pForward(TurnTowards(_pForward(), (_actorProjectTarget->_pTargetPos() - _pPosition()).Normalised(),
                              _actorDataProjectile->_pAngVelRad() * Time::Scale() * _timeScale));
    const Vec3 step = _pForward() * (_pSpeedMove() * seconds);
    // The way is searched before the shot moves. If it dies there, it stays at the contact, and
    // the rest of the step must neither carry it on nor count it as a miss.
    MeetOnTheWay(step);
    if (_pIsDead()) return;
    _pPosition(_pPosition() + step);
    ActorDataProjectile& data = *_actorDataProjectile;
    data._pDistTravelled(data._pDistTravelled() + step.Length());
    // Either limit is enough, and it is tested after the move, so the shot may end a little too
    // far: with 50 metres to live, 49.5 flown and a step of 1, it ends at 50.5.
    if ((data._pHasLifeDistance() && data._pDistTravelled() >= data._pLifeDist()) ||
        (data._pHasLifeTime() && _timerGo >= data._pLifeTime()))
        OnMiss();
}

void ActorLogicProjectile::OnHit(Vec3 normal, ActorLogicBoat* directActorHit) {
    // Several contacts may come in one life; the first takes the flag and the others do nothing
    // until InitialiseActor clears it.
    if (std::exchange(_detonated, true)) return;
    // Outside game play the shot still ends as a hit, but hurts nobody.
    if (SeaMatch::_pGamePlayActive()) {
        const int damagerId = _actorProjectOwner ? _actorProjectOwner->_pIdActor() : -1;
        const auto strike = [&](ActorLogicBoat* ship) {
            if (ship && ship->_pIsAlive() && ship->_pIsInUse()) Strike(*ship, normal, damagerId);
        };
        strike(directActorHit);
        // The ship hit directly is left out of the search, or it would be struck twice. The others
        // get the same Strike, however far from the centre they are.
        if (_actorDataProjectile->_pHasRadius())
            for (const ActorBoatInRange& near :
                 ActorDataBoat::GetAllBoatsWithinRange(_pPosition(), _actorDataProjectile->_pBlastRadius(), false,
                                                       {directActorHit ? directActorHit->_pIdActor() : -1}))
                strike(near._actorLogicBoat.Get());
    }
    // This comes before OnDeath, because the visual reads the flag there to choose between hit and
    // miss.
    _actorDataProjectile->SetFlagProjectile(eProjectileFlags::HIT_TARGET, true);
    OnDeath(false, 0, -1);
}

void ActorLogicProjectile::Strike(ActorLogicBoat& ship, Vec3, int damagerId) {
    // The harm goes out as a message to all instances of the ship. Cannonballs override this,
    // since each machine has its own ball.
    ship._pActorMsgsBoat()->MessageSend_AllInstances_TakeDamage(_damage, damagerId,
                                                                _actorDataProjectile->_pDamageType());
}

void ActorLogicProjectile::OnMiss() {
    _actorDataProjectile->SetFlagProjectile(eProjectileFlags::HIT_TARGET, false);
    OnDeath(false, 0, -1);
}
