// What strikes a ship within a second. Captains ask before they add to what a player takes, or he would be sunk before he
// knows by whom.
#pragma once

#include <vector>

class Onslaught {
public:
    static constexpr double WINDOW = 1.1;  // seconds

    void Take(float share);                  // of its health
    void Expect(float share, double delay);  // seconds until it strikes; it may miss
    void Forget() { _blows.clear(); }

    // At worst, within the window before or after that moment.
    float Around(double delay) const;

private:
    struct Blow {
        double time;  // Time::Now() when it strikes
        float share;
        bool isTaken;
    };
    void Add(const Blow& added);

    std::vector<Blow> _blows;
};
