// How long ships lie so close together that one can't tell them apart, and how long their hulls are in one another, as one
// sees them.
#pragma once

#include <map>
#include <string>

class Tangles {
public:
    void Watch();
    std::string Text(int ship = -1) const;  // -1: of all together

private:
    struct OfShip {
        double afloat = 0, touching = 0, close = 0, longest = 0, now = 0;  // seconds
        double lastClose = 0;                                              // Time::Now() then
    };
    std::map<int, OfShip> _ships;  // by their actors' ids
    double _last = 0;
};
