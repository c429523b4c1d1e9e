#include "ships/Onslaught.h"

#include <algorithm>

#include "runtime/core/Time.h"

void Onslaught::Take(float share) {
    Add({Time::Now(), share, true});
    Startle(share);
}
void Onslaught::Expect(float share, double delay) { Add({Time::Now() + delay, share, false}); }

void Onslaught::Startle(float share) {
    _shock = Shock() + share;
    _shockedAt = Time::Now();
}
float Onslaught::Shock() const {
    constexpr float GetsOver = 0.1f;  // of its health, a second
    return std::max(_shock - GetsOver * float(Time::Now() - _shockedAt), 0.f);
}
bool Onslaught::_pIsReeling() const {
    constexpr float Much = 0.25f;
    return Shock() > Much;
}

void Onslaught::Add(const Blow& added) {
    std::erase_if(_blows, [](const Blow& blow) { return blow.time < Time::Now() - 2 * WINDOW; });
    _blows.push_back(added);
}

// Other machines don't tell what their ships have taken: there what was expected counts.
float Onslaught::Around(double delay) const {
    const double now = Time::Now();
    float worst = 0;
    for (const double begin : {now + delay - WINDOW, now + delay}) {
        float taken = 0, expected = 0, ahead = 0;
        for (const Blow& blow : _blows)
            if (blow.time >= begin && blow.time <= begin + WINDOW)
                (blow.isTaken ? taken : blow.time <= now ? expected : ahead) += blow.share;
        worst = std::max(worst, std::max(taken, expected) + ahead);
    }
    return worst;
}
