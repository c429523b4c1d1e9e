// How fast ships get fewer, and whether the last two fight or only sail round each other.
#pragma once

#include <map>
#include <string>

class LastShips {
public:
    struct Figures {  // seconds until the end
        double fromFour = 0, fromTwo = 0;
        double withoutHit = 0;   // at most, with two left
        double firstSunk = 0;    // after the start
        double atFirstStep = 0;  // ships left when the storm first closes in
    };

    void Watch();  // each frame
    void OnHit();
    Figures _pFigures() const;
    std::string Text() const;

private:
    double SecondsFrom(int ships) const;

    double _begin = 0, _now = 0, _lastHit = 0, _withoutHit = 0;
    int _atFirstStep = 0;
    std::map<int, double> _leftSince;  // when so many ships were left
};
