// The longest times in a match in which a ship had nobody to fight, or followed another without a hit.
#pragma once

#include <map>

#include "runtime/core/Referable.h"

class Lulls : public Referable {
public:
    Lulls();
    ~Lulls() override;

    struct Stretch {
        double now = 0, longest = 0;  // seconds

        void Count(bool goesOn, double seconds);
    };
    struct OfShip {
        Stretch alone;   // nobody within sight
        Stretch idle;    // nobody within reach
        Stretch tailed;  // somebody right astern who can't hit, nor be hit
        Stretch quiet;   // neither has hit anybody nor been hit
    };

    void Watch();  // each frame
    const OfShip& Of(int actor) { return _ships[actor]; }
    OfShip Longest() const;
    OfShip Usual() const;  // half of the ships have shorter ones

private:
    void OnDamage(float amount, int actor, int damager);

    template <class Choose>
    OfShip Pick(Choose&& choose) const;

    std::map<int, OfShip> _ships;
    double _last = 0;
};
