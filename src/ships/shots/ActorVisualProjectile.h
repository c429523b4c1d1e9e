// How shots look: the ball on its arch, its trail, and where it ends.
#pragma once

#include "actors/ActorVisualProject.h"
#include "net/pools/ePooledTypeLocal.h"

class ActorDataCannonBall;
class ActorDataProjectile;
class ActorLogicProject;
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
    float _sizeOfHit = 1, _sizeOfMiss = 1, _strength = 1;  // of their effects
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
    bool FliesTowards(Vec3 place) const;
    bool MeetsLandFirst() const;
    bool FliesAside(const ActorLogicProject& owner) const;
    void Show(Colour colour, bool concernsPlayer, float size);
    void CalmOncePast();

    // Authored.
    Ref<SceneObject> _goFireTrail;
    // Of the ball and its trail: the player's, those that he fires at nobody, his friends', what comes at him, and what
    // concerns others.
    Colour _colourOwn, _colourOwnAside, _colourFriend, _colourEnemy, _colourOfOthers;
    float _archHeight = 0;          // metres above its way at the middle
    float _archHeightOverLand = 0;  // the same, where land lies in its way
    float _sizeOfHeavy = 1;         // times as large: what comes at the player and would throw his ship far off

    Vec3 _size;
    bool _comesAtPlayer = false;
    bool _arching = false;
    float _arch = 0;  // metres, of this flight
    Vec3 _posLocalVisualOffset;
    Ref<ActorDataCannonBall> _actorDataCannonBall;
};
