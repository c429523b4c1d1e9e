// What bots do ashore during a match.
#pragma once

#include <map>
#include <string>

#include "runtime/core/Maths.h"

class ShoreLog {
public:
    void Watch();  // each frame
    std::string Text() const;

private:
    struct Trip {  // of a ship's pirate
        bool isAshore = false;
        double begin = 0;
        int chestsBefore = 0;
        Vec3 last;
    };

    std::map<int, Trip> _trips;
    int _landings = 0, _fetched = 0, _falls = 0, _sold = 0;
    std::map<int, int> _chests;  // aboard
    double _seconds = 0, _longest = 0;
    std::string _failures;  // where each ended
};
