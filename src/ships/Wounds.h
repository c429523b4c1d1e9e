// What has hurt a ship in the last seconds.
#pragma once

#include <vector>

#include "progression/eHarm.h"

// How a ship was when something hurt it.
enum class ePlight { SAILS, LIES_STILL, IS_FROZEN, IS_ASLEEP, DANCES, IS_HELD };

class Wounds {
public:
    static constexpr float TIME_KEPT = 10, TIME_LAST = 1;  // seconds

    void Add(eHarm harm, int damagerId, float amount, ePlight plight);
    void Forget() { _wounds.clear(); }

    eHarm _pLast() const;              // just now, or none
    int _pLastDamager() const;         // the ship that has hurt it last, -1: none
    eHarm _pWorst() const;             // what took most in the last seconds until just now
    bool _pWasBetweenTwo() const;      // both had a fair share in it with their guns, at the same time
    bool _pWasStill() const;           // while guns hit it
    bool _pWas(ePlight plight) const;  // for a good part of what it took in the last seconds
    float TakenBy(eHarm harm) const;   // health
    float _pTaken() const;             // the same by all

private:
    struct Wound {
        eHarm harm;
        int damagerId;
        float amount;
        ePlight plight;
        double since, time;  // Time::Now() then: it began, it went on
    };
    bool IsOfTheEnd(const Wound& wound) const;  // of the last seconds

    std::vector<Wound> _wounds;  // the latest comes last
};
