// For how long an event stays open: who leads, or how the curse spreads.
#pragma once

#include <string>
#include <vector>

class Suspense {
public:
    void Watch();  // each frame of play
    std::string Text() const;

private:
    static constexpr double EACH = 30;  // seconds

    int _leader = -1, _changes = 0;
    std::vector<int> _pirates;  // after each such time
    double _begin = 0, _now = 0, _leadSince = 0;
};
