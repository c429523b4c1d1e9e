// What has struck a ship lately, and what is about to. Captains ask before they add to what a player takes, or he would be
// sunk before he knows by whom.
#pragma once

#include <vector>

class Onslaught {
public:
    static constexpr double WINDOW = 1.1;  // seconds

    void Take(float share);                  // of its health
    void Expect(float share, double delay);  // seconds until it strikes; it may miss
    void Startle(float share);               // by what may take so much, whether it strikes or not
    void Forget() { *this = {}; }

    // At worst, within the window before or after that moment.
    float Around(double delay) const;
    // It has just lost a good part of its hull, or is about to.
    bool _pIsReeling() const;

private:
    struct Blow {
        double time;  // Time::Now() when it strikes
        float share;
        bool isTaken;
    };
    void Add(const Blow& added);

    float Shock() const;

    std::vector<Blow> _blows;
    float _shock = 0;       // of its health, at that time; the ship gets over it
    double _shockedAt = 0;  // Time::Now()
};
