// What cannonballs do.
#pragma once

#include "actors/ActorDataProject.h"

class ActorDataCannonBall : public ActorDataProject {
    DESCRIBED(ActorDataCannonBall)
public:
    int _pDamageType() const { return _damageType; }
    float _pLifeDist() const { return _distMax; }
    float _pLifeTime() const { return _timeMax; }
    float _pBlastRadius() const { return _blastRadius; }

private:
    // Authored.
    int _damageType = int(eDamageTypeProject::CANNON_BALL);  // of eDamageTypeCore or eDamageTypeProject
    float _distMax = 0, _timeMax = 0;                        // metres and seconds that it flies; 0: no limit
    float _blastRadius = 0;                                  // metres; 0: it hurts only whom it hits
};
