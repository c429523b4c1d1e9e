// What has struck a ship lately, and what is about to. How much of it is too much, Fairness says.
#pragma once

#include <vector>

class Onslaught {
public:
    void Take(float share);                  // of its health
    void Expect(float share, double delay);  // seconds until it strikes; it may miss
    void Startle(float share);               // by what may take so much, whether it strikes or not
    void Forget() { *this = {}; }

    float Around(double delay) const;  // at worst, in the time just before or after that moment
    float Shock() const;               // what it still reels from

private:
    struct Blow {
        double time;  // Time::Now() when it strikes
        float share;
        bool isTaken;
    };
    void Add(const Blow& added);

    std::vector<Blow> _blows;
    float _shock = 0;       // of its health, at that time; the ship gets over it
    double _shockedAt = 0;  // Time::Now()
};
