// A shot that is an actor: it flies, hits or misses, once.
#pragma once

#include "actors/ActorLogicProject.h"

class ActorDataProjectile;
class ActorLogicBoat;

class ActorLogicProjectile : public ActorLogicProject {
    DESCRIBED(ActorLogicProjectile)
public:
    void _pGo(bool go);                              // off it flies, or it stands still
    void _pDamage(float value) { _damage = value; }  // to each victim
    ActorLogicProject* _pOwner() const { return _actorProjectOwner.Get(); }
    void _pOwner(const Ref<ActorLogicProject>& value) { _actorProjectOwner = value; }
    void _pTarget(const Ref<ActorLogicProject>& value) { _actorProjectTarget = value; }  // none: straight on
    using ActorLogicProject::_pAllegiance;
    int _pAllegiance() const override;
    virtual float _pSpeedMove() const;  // metres a second

    void OnHit(Vec3 normal, ActorLogicBoat* directActorHit);
    void OnMiss();

    void InitialiseActor() override;

    void OnCreation() override;
    void EachFrame() override;

protected:
    virtual void MeetOnTheWay(Vec3 /*step*/) {}  // before it goes there
    // A ship that it has hit, directly or with its blast.
    virtual void Strike(ActorLogicBoat& ship, Vec3 normal, int damagerId);

    float _damage = 0;
    Ref<ActorLogicProject> _actorProjectOwner, _actorProjectTarget;
    Ref<ActorDataProjectile> _actorDataProjectile;

private:
    void Fly(float seconds);

    bool _go = false, _detonated = false;
    float _timerGo = 0;  // seconds since it was fired
};
