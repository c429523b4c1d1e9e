// What a ship is in the middle of suffering, who did it, and how long that lasts.
#pragma once

#include <cmath>

#include "progression/eAbility.h"
#include "runtime/core/Maths.h"

class ActorLogicBoat;

class Plight {
public:
    explicit Plight(const ActorLogicBoat& ship) : _ship(ship) {}

    // Frozen, asleep, dancing or thrown: nobody steers it.
    bool _pIsHelpless() const;
    bool _pIsHeld() const;     // the same, but whoever is thrown about can fire
    bool _pHasToFlee() const;  // the storm: it is in it, is thrown there, or will be reached soon
    // Seconds since that ended. Negative: a trick is on its way that it will suffer from.
    double _pAtHelmFor() const;
    double _pUnheldFor() const;       // the same, but being thrown about doesn't count
    void ExpectTrick(float seconds);  // that takes it the helm, when it has arrived

    float _pShareFrozen() const;                                // of the whole time; 0: it is not
    float _pSecondsFrozen() const { return _now.frozenTimer; }  // left, on the machine that sails it
    float _pSecondsDancing() const { return _now.timerRockout; }
    float _pSecondsAsleep() const;                    // if nobody else begins a tale
    eAbility _pTrickBy(int idActor) const;            // that makes it dance or sleep; NONE: none of his
    int _pFrozenBy() const { return _now.frozenBy; }  // -1: another machine knows

private:
    friend ActorLogicBoat;

    static constexpr float TIME_FROZEN = 3;  // seconds

    void Watch();  // each frame of its life
    void End() { _now = {}; }

    const ActorLogicBoat& _ship;
    double _helplessAt = -INFINITY;  // Time::Now(), last
    double _heldAt = -INFINITY;      // the same, without being thrown about
    double _quietUntil = 0;          // Time::Now(), when it last told no tale

    // It ends with each life.
    struct {
        Vec3 knockbackPos;
        eAbility knockbackBy = eAbility::NONE;
        float frozenTimer = 0, timerRockout = 0, timerMedicine = 0, timerBurnDot = 0;  // seconds left
        int frozenBy = -1, dancesBy = -1, sleepsBy = -1;                               // ids of ships
        float timerDotDamage = 0;  // seconds since the last damage by fire and bananas
        int numberBananageddons = 0, actorIdDotDamageCredit = -1;
        float timeOutsideBoundary = 0;  // seconds
    } _now;
};
