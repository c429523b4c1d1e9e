// Where the signs of a battle sent the player, and what he was given to read.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Maths.h"

class ActorLogicBoat;

class Guidance {
public:
    void Look();  // each frame
    std::string Tell() const;

private:
    struct Sign {
        // Degrees that tell one way from another.
        void Look(const ActorLogicBoat& ship, Vec3 way, float degrees, double since);
        std::string Tell() const;

        double seen = 0, toLand = 0;                   // seconds
        int turns = 0;                                 // it led elsewhere than a moment before
        std::vector<std::pair<double, float>> lately;  // when, and the degrees
    };
    struct Words {
        std::string text;
        double begin, end;  // Time::Now()
    };

    void Read(const std::string& text);

    Sign _anchor, _arrow;
    std::vector<Words> _words;
    double _looked = 0;  // Time::Now()
};
