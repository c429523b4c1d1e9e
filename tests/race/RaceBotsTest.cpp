// Bots in the race: they get round by themselves.
#include <gtest/gtest.h>

#include "TestCourse.h"
#include "runtime/core/Random.h"

namespace {

// What the test remembers about one runner between steps. `anchor` is where he last counted as
// moving, `last` his place one step ago.
struct Entrant {
    Ref<ActorLogicCharacter> runner;
    Vec3 anchor, last;
    float still = 0, longestStill = 0;  // seconds within a metre
    float finished = 0;                 // seconds; 0: not yet
};

}  // namespace

TEST(RaceBotsTest, AllComeInAndNobodyIsStuck) {
    TestRace race;
    const TestCourse course(race);
    std::vector<Entrant> entrants;
    for (const auto& runner : course.LaunchAll()) entrants.push_back({runner, {}, runner->_pPosition()});
    const double began = Time::Now();
    size_t arrived = 0;
    int falls = 0;
    // At most 90 seconds in steps of 0.02, fewer once all are in.
    for (int i = 0; i < 90 * 50 && arrived < entrants.size(); ++i) {
        Game::Step(0.02f);
        for (Entrant& entrant : entrants) {
            if (entrant.finished > 0) continue;
            const Vec3 place = entrant.runner->_pPosition();
            // Four metres in one step would be 200 m/s, so such a jump means that the runner was
            // put back after a fall. The comparison adds 0 or 1.
            falls += Distance(place, entrant.last) > 4;
            entrant.last = place;
            // Time adds up while he stays within a metre of the anchor. Once he leaves that circle
            // it returns to 0 and the anchor moves to him, so running to and fro on one spot still
            // counts as being stuck.
            entrant.still = Distance(place, entrant.anchor) < 1 ? entrant.still + 0.02f : 0;
            if (entrant.still == 0) entrant.anchor = place;
            entrant.longestStill = std::max(entrant.longestStill, entrant.still);
            // Arrival is taken 12 metres before the end of the course. From then on he is skipped,
            // so standing there does not count as being stuck.
            if (place.z < course.length - 12) continue;
            entrant.finished = float(Time::Now() - began);
            ++arrived;
        }
    }
    std::ranges::sort(entrants, {}, &Entrant::finished);
    const float stuck = std::ranges::max(entrants, {}, &Entrant::longestStill).longestStill;
    // The fifth and the eleventh to arrive mark the thirds, which needs at least eleven runners.
    std::cout << course.length << " m in " << entrants.front().finished << " to " << entrants.back().finished
              << " s, thirds " << entrants[4].finished << " and " << entrants[10].finished << "; longest still "
              << stuck << " s, " << falls << " falls\n";
    EXPECT_EQ(arrived, entrants.size());
    EXPECT_LT(stuck, 3);
}
