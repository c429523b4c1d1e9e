// Values of shots that are actors, and lists of all of them.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"
#include "actors/eDamageType.h"

class ActorLogicCannonBall;
class ActorLogicProjectile;

// Values are bits of one int, so a further flag must take the next free power of two: 2, then 4.
enum class eProjectileFlags { HIT_TARGET = 1 };
enum class eCannonBallFlags { FIRE_TRAIL_ON = 1 };

// Authored limits and running state of one shot. It only holds them: ending a shot that has gone
// too far or too long is left to whoever reads them.
class ActorDataProjectile : public ActorDataProject {
    DESCRIBED(ActorDataProjectile)
public:
    // Shots are listed from creation to destruction, so one that waits unused between two flights
    // may be among them.
    static const std::vector<Ref<ActorLogicProjectile>>& _pListProjectiles() { return _actorLogicProjectiles._pAll(); }
    static ActorLogicProjectile* FindActorLogicProjectile(int idActor);  // or none

    int _pDamageType() const { return _damageType; }
    // Ask this before using the distance: a bare comparison with a limit of 0 would end the shot
    // at once. The same goes for time and radius below.
    bool _pHasLifeDistance() const { return _distMax > 0; }
    float _pLifeDist() const { return _distMax; }  // metres
    bool _pHasLifeTime() const { return _timeMax > 0; }
    float _pLifeTime() const { return _timeMax; }  // seconds
    bool _pHasRadius() const { return _blastRadius > 0; }
    float _pBlastRadius() const { return _blastRadius; }

    float _pDistTravelled() const { return _distTravelled; }  // metres, since it was fired
    // Nothing in this class adds to it or sets it back, not even ClearFlags, so the caller has to
    // do both.
    void _pDistTravelled(float value) { _distTravelled = value; }

    bool CheckFlagProjectile(eProjectileFlags flag) const { return _flagsProjectile & int(flag); }
    void SetFlagProjectile(eProjectileFlags flag, bool set);
    void ClearFlags() override;

    void OnCreation() override;
    void OnDestruction() override;

private:
    // Authored. 0: no limit, no blast.
    int _damageType = int(eDamageTypeProject::CANNON_BALL);
    float _distMax = 0, _timeMax = 0, _blastRadius = 0;

    float _distTravelled = 0;
    int _flagsProjectile = 0;
    Ref<ActorLogicProjectile> _actorLogicProjectile;

    // One registry for the whole process, shared by all shots.
    static inline ActorRegistry<ActorLogicProjectile, ActorProjectInRange> _actorLogicProjectiles;
};

// Adds a flag word and a registry of its own. Its flags are apart from the projectile's: both
// enums use the value 1, so each needs its own Set and Check.
class ActorDataCannonBall : public ActorDataProjectile {
    DESCRIBED(ActorDataCannonBall)
public:
    static const std::vector<Ref<ActorLogicCannonBall>>& _pListCannonBalls() { return _actorLogicCannonBalls._pAll(); }
    static ActorLogicCannonBall* FindActorLogicCannonBall(int idActor);  // or none

    bool CheckFlagCannonBall(eCannonBallFlags flag) const { return _flagsCannonBall & int(flag); }
    void SetFlagCannonBall(eCannonBallFlags flag, bool set);
    void ClearFlags() override;

    void OnCreation() override;
    void OnDestruction() override;

private:
    int _flagsCannonBall = 0;
    Ref<ActorLogicCannonBall> _actorLogicCannonBall;

    static inline ActorRegistry<ActorLogicCannonBall, ActorProjectInRange> _actorLogicCannonBalls;
};
