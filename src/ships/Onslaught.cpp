/*
 * Keeps blows in one list, each with the moment at which it strikes, and adds them up over short
 * windows. Shock is a separate sum that shrinks with time and is worked out when asked for.
 */
#include "ships/Onslaught.h"

#include <algorithm>

#include "runtime/core/Time.h"
#include "ships/Fairness.h"

void Onslaught::Take(float share) {
    Add({Time::Now(), share, true});
    Startle(share);
}
void Onslaught::Expect(float share, double delay) { Add({Time::Now() + delay, share, false}); }

void Onslaught::Startle(float share) {
    _shock = Shock() + share;
    _shockedAt = Time::Now();
}
float Onslaught::Shock() const { return std::max(_shock - Fairness::GETS_OVER * float(Time::Now() - _shockedAt), 0.f); }

void Onslaught::Add(const Blow& added) {
    // For a delay of 0 or more, Around looks back AT_ONCE at most, so older blows can go.
    std::erase_if(_blows, [](const Blow& blow) { return blow.time < Time::Now() - 2 * Fairness::AT_ONCE; });
    _blows.push_back(added);
}

// Other machines don't tell what their ships have taken: there what was expected counts.
float Onslaught::Around(double delay) const {
    const double now = Time::Now();
    float worst = 0;
    for (const double begin : {now + delay - Fairness::AT_ONCE, now + delay}) {
        float taken = 0, expected = 0, ahead = 0;
        for (const Blow& blow : _blows)
            if (blow.time >= begin && blow.time <= begin + Fairness::AT_ONCE)
                (blow.isTaken ? taken : blow.time <= now ? expected : ahead) += blow.share;
        // A blow may be both expected and taken, so the greater sum counts: taken 0.2, expected
        // 0.3 and ahead 0.1 make 0.4.
        worst = std::max(worst, std::max(taken, expected) + ahead);
    }
    return worst;
}
