// How long the player was frozen, asleep or thrown about. What holds him again at once goes on.
#pragma once

#include <map>
#include <string>

class Helplessness {
public:
    Helplessness();

    void Look();  // each frame
    double _pAll() const { return _all; }
    double _pLongest() const { return _longest; }
    std::string Tell() const;

private:
    std::map<std::string, double> _by;  // seconds
    std::string _last, _story;
    double _begin, _looked;  // Time::Now()
    double _heldUntil = 0, _inARow = 0, _all = 0, _longest = 0;
};
