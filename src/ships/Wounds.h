// What has hurt a ship in the last seconds.
#pragma once

#include <vector>

#include "progression/eHarm.h"

class Wounds {
public:
    static constexpr float TIME_KEPT = 10, TIME_LAST = 1;  // seconds

    void Add(eHarm harm, int damagerId, float amount, bool wasStill);
    void Forget() { _wounds.clear(); }

    eHarm _pLast() const;             // just now, or none
    eHarm _pWorst() const;            // it has taken most health
    bool _pWasBetweenTwo() const;     // both had a fair share in it with their guns
    bool _pWasStill() const;          // while guns hit it
    float TakenBy(eHarm harm) const;  // health

private:
    struct Wound {
        eHarm harm;
        int damagerId;
        float amount;
        bool wasStill;
        double time;  // Time::Now() then
    };
    std::vector<Wound> _wounds;  // the latest comes last
};
