// How shots look: the ball on its arch, its trail, and where it ends.
#pragma once

#include "actors/ActorVisualProject.h"
#include "net/pools/ePooledTypeLocal.h"

class ActorDataCannonBall;
class ActorDataProjectile;
class Trail;

class ActorVisualProjectile : public ActorVisualProject {
    DESCRIBED(ActorVisualProjectile)
public:
    void InitialiseActorVisual() override;
    void OnDeath(bool quiet, int damageType, int killerId) override;
    void ReturnActor() override;

    void OnCreation() override;

protected:
    void OnTeleport() override;
    void SetTrail(bool emitting);

    // Authored.
    Ref<SceneObject> _goVisuals;
    Ref<Trail> _trail;
    ePooledTypeLocal _fxPoolHit = ePooledTypeLocal::INVALID, _fxPoolMiss = ePooledTypeLocal::INVALID;

    Ref<ActorDataProjectile> _actorDataProjectile;
};

class ActorVisualCannonBall : public ActorVisualProjectile {
    DESCRIBED(ActorVisualCannonBall)
public:
    Vec3 _pPosVisuals() const { return _pPosition() + _posLocalVisualOffset; }

    void InitialiseActorVisual() override;

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;

private:
    Ref<SceneObject> _goFireTrail;                   // authored
    Colour _colourOwn, _colourFriend, _colourEnemy;  // authored: of the ball and its trail, by who has fired it
    float _archHeight = 0;                           // authored, metres above its way at the middle

    bool _arching = false;
    Vec3 _posLocalVisualOffset;
    Ref<ActorDataCannonBall> _actorDataCannonBall;
};
