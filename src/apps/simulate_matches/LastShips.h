// How fast ships get fewer, and whether the last two fight or only sail round each other.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "progression/eHarm.h"
#include "runtime/core/Referable.h"

class ActorLogicBoat;

class LastShips : public Referable {
public:
    LastShips();
    ~LastShips() override;

    struct Figures {  // seconds until the end
        double fromFour = 0, fromThree = 0, fromTwo = 0;
        double withoutHit = 0;             // at most, with two left
        double firstSunk = 0;              // after the start
        double atFirstStep = 0;            // ships left when the storm first closes in
        double byStorm = 0, byHazard = 0;  // what it took the last two, in hundredths of all
        double victor = 0, second = 0;     // the last two's hulls when they begin, in hundredths
    };

    void Watch();  // each frame
    Figures _pFigures() const;
    std::string Text() const;

private:
    void OnDamage(float amount, int actor, int damager);
    double ShareOf(eHarm from, eHarm to) const;
    double SecondsFrom(int ships) const;

    double _begin = 0, _now = 0, _lastHit = 0, _withoutHit = 0;
    int _atFirstStep = 0;
    std::map<int, double> _leftSince;                            // when so many ships were left
    std::map<eHarm, double> _taken;                              // health, of the last two
    std::vector<std::pair<Ref<ActorLogicBoat>, double>> _hulls;  // theirs at first, in hundredths
    eHarm _lastBlow{};
};
