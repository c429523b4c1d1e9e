// The game's own ships at sea: whether each can do what a ship must, and whether a fight is fun. A change of their
// values that goes too far shows here.
#include <gtest/gtest.h>

#include <functional>
#include <numeric>

#include "TestSea.h"
#include "actors/eDamageType.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "ships/ActorVisualBoat.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/pickups/ControllerPowerUps.h"

namespace {

// Each name here becomes a parameter of the SeaTrial suite, so a ship added to the list goes
// through all of that suite's tests. TrickTrial takes Fleet[1] for both of its ships, so a new
// order of the names also changes the hull on which the crews are tried.
constexpr const char* Fleet[] = {"Ship00_DeadReconing", "Ship01_Huntmaster", "Ship02_NeptunesPlague",
                                 "Ship03_GreasyFleece", "Ship04_TurtleShip", "Ship05_JaggedSpear"};

struct SeaTrial : testing::TestWithParam<const char*> {
    // The course is a fixed direction over the water, x first and then z, so {0, 1} is towards
    // greater z. It does not turn with the ship, and an empty one gives no direction at all.
    static void Steer(ActorLogicBoat& ship, Vec2 course) { ship._pController(std::make_unique<TestHelm>(course)); }
    // Until the ship is as it should be; the answer is in seconds.
    template <class F>
    float TimeUntil(float most, F&& isSo) {
        float time = 0;
        // The condition is asked before each step of 0.02 s, so one that already holds gives 0,
        // and one that never holds gives about the whole of the limit. A test must therefore
        // expect no more than the limit it passes, or a ship that never gets there would go
        // unnoticed.
        for (; time < most && !isSo(); time += 0.02f) sea.Run(0.02f);
        return time;
    }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};
INSTANTIATE_TEST_SUITE_P(Fleet, SeaTrial, testing::ValuesIn(Fleet));

TEST_P(SeaTrial, StartsTurnsAndStops) {
    ActorLogicBoat& ship = sea.Launch({0, 0, -40}, 0, GetParam());
    Steer(ship, {0, 1});
    const float most = ship._pActorDataBoat()->_pSpeedMax();
    const float start = TimeUntil(20, [&] { return ship._pSpeed() > most / 2; });
    // The circle is not to begin at half speed, which is all that the wait before this has made
    // sure of.
    sea.Run(6);

    // The finger is held to the side.
    float turned = 0, yaw = ship.transform().Yaw();
    // A helm keeps its course in the world, so the ship would straighten out after a quarter turn.
    // Setting its own right as the new course at every step keeps it turning. The turn is summed
    // step by step, because a yaw after a full circle looks the same as before it.
    const float circle = TimeUntil(20, [&] {
        Steer(ship, {ship._pRight().x, ship._pRight().z});
        turned += DeltaAngle(std::exchange(yaw, ship.transform().Yaw()), yaw);
        return turned >= 360;
    });
    const float speed = ship._pSpeed();
    Steer(ship, {});
    // The quarter is of the speed left at the end of the circle, not of the top speed: a ship that
    // comes out of it at 8 m/s has to fall below 2.
    const float stop = TimeUntil(20, [&] { return ship._pSpeed() < speed / 4; });
    std::printf("%s: %.1f m/s, half of it after %.1f s, a circle in %.1f s, a quarter after %.1f s\n", GetParam(), most,
                start, circle, stop);
    EXPECT_LT(start, 1.5f);
    EXPECT_GT(circle, 4);
    EXPECT_LT(circle, 7);
    EXPECT_LT(stop, 3);
}

TEST_P(SeaTrial, GetsFreeOfAnIsland) {
    sea.RaiseIsland({0, 0, 0});
    ActorLogicBoat& ship = sea.Launch({0.5f, 0, -25}, 0, GetParam());
    Steer(ship, {0, 1});
    // The way from -25 to 12 leads almost through the middle of the island. Those 37 metres in
    // less than 12 seconds need a little over 3 m/s along z, so a ship that hangs on the shore for
    // long fails.
    EXPECT_LT(TimeUntil(20, [&] { return ship._pPosition().z > 12; }), 12);
}

TEST_P(SeaTrial, FiresSinksAndComesBack) {
    ActorLogicBoat& ship = sea.Launch({0, 0, 0}, 0, GetParam());
    ActorLogicBoat &left = sea.Launch({-9, 0, 0}, 0, GetParam()), &right = sea.Launch({9, 0, 0}, 0, GetParam());
    for (ActorLogicBoat* each : {&ship, &left, &right}) {
        Steer(*each, {});
        // With the usual wait the return could take longer than the 5 seconds that are allowed
        // below.
        each->SetRespawnTime(1);
        each->_pSpawnPointIndexAssigned(0);
    }
    int hits = 0;
    for (ActorLogicBoat* target : {&left, &right})
        target->_OnActorDamageThis.Add([&](float, int, int by) { hits += by == ship._pIdActor(); });
    // The flag sits in the one GameData instance, not in the ship, so it is set here before the
    // guns are asked to fire.
    GameData::_pInstance()->_noAttack = false;
    ship.RequestFireCannons();
    sea.Run(1.5f);
    // The hits on both sides are counted together, so each neighbour's health is looked at as
    // well: four hits to port alone must not pass.
    EXPECT_GE(hits, 4);
    EXPECT_LT(left._pHealth(), left._pHealthMax());
    EXPECT_LT(right._pHealth(), right._pHealthMax());

    ship.TakeDamage(1000, ship._pTargetPos(), Vec3::Up(), left._pIdActor(), false,
                    int(eDamageTypeProject::CANNON_BALL));
    // No time runs between the damage and these checks, so death and the start of the sinking have
    // to happen within TakeDamage itself.
    EXPECT_TRUE(ship._pIsDead());
    EXPECT_TRUE(ship._pActorVisBoat()->_pIsSinking());
    EXPECT_LT(TimeUntil(10, [&] { return ship._pIsAlive(); }), 5);
    // The loop above stops at the first step in which the ship lives, and the visual side gets a
    // moment more to follow.
    sea.Run(0.1f);
    EXPECT_FALSE(ship._pActorVisBoat()->_pIsSinking());
    EXPECT_EQ(ship._pHealth(), ship._pHealthMax());
}

// Bots fight it out.
TEST_P(SeaTrial, ADuelIsNeitherShortNorLong) {
    // With a fixed seed the duels do not draw other numbers on each run, so a failure points to
    // changed values or rules and not to luck.
    Random::Seed(1);
    ActorLogicBoat &one = sea.Launch({}, 0, GetParam()), &other = sea.Launch({}, 0, GetParam());
    std::vector<float> times;
    for (int duel = 0; duel < 40; ++duel) {
        for (ActorLogicBoat* ship : {&one, &other}) {
            // This is far longer than the 90 seconds a duel may last, so the loser stays down
            // until the loop brings it back.
            ship->SetRespawnTime(1000);
            ship->OnDeath(true, 0, -1);  // who won, too: both begin with all their tricks
            ship->OnRespawn();
            ship->_pPowerUps()->InitReset();  // that it won with the last duel
        }
        // The two start 30 metres apart and side by side, with their bows in opposite directions.
        one.Teleport({-15, 0, 0}, Vec3::Forward());
        other.Teleport({15, 0, 0}, -Vec3::Forward());
        times.push_back(TimeUntil(90, [&] { return one._pIsDead() || other._pIsDead(); }));
        EXPECT_LT(times.back(), 90) << "they sail on without a hit";
        sea.Run(0.5f);
    }
    // The sum starts as a float, since a plain 0 would cut the fraction off at every addition.
    // Forty duels that last 600 seconds together give 15, which is just too short to pass.
    const float average = std::accumulate(times.begin(), times.end(), 0.f) / float(times.size());
    std::printf("%s: %.0f s on average\n", GetParam(), average);
    EXPECT_GT(average, 15);
    EXPECT_LT(average, 45);
}

// ---- the tricks of the crews: a bot uses each by itself, on a ship behind it, where no gun reaches ----

struct Trick {
    const char* who;
    float distance;  // metres
    // It is asked again after every step and has to hold only once, so a state that soon passes is
    // enough.
    std::function<bool(ActorLogicBoat& ship, ActorLogicBoat& victim)> works;
};

// The test library finds this by its name and signature and prints the crew for a failed case
// instead of the raw bytes of the struct.
void PrintTo(const Trick& trick, std::ostream* out) { *out << trick.who; }

// The state is captured by value, because the function that is returned lives on in the table
// after this call has ended.
std::function<bool(ActorLogicBoat&, ActorLogicBoat&)> VictimIs(eBoatFlags state) {
    return [=](ActorLogicBoat&, ActorLogicBoat& victim) { return victim._pActorDataBoat()->CheckFlagBoat(state); };
}
// A small loss does not count: of 100, a victim with 96 left is not yet hurt, and one with 94 is.
bool VictimIsHurt(ActorLogicBoat&, ActorLogicBoat& victim) { return victim._pHealth() < victim._pHealthMax() - 5; }

const Trick Tricks[] = {
    {"Crew01_FinnOFish", 15,
     [](ActorLogicBoat& ship, ActorLogicBoat&) { return ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING); }},
    {"Crew02_Splinters", 15, VictimIs(eBoatFlags::ROCKING_OUT)},
    {"Crew03_OlMcGuffin", 6.5f, VictimIs(eBoatFlags::ASLEEP)},
    {"Crew04_DocScurvy", 15, VictimIs(eBoatFlags::TAKEN_MEDICINE)},
    {"Crew05_CinderKate", 15, VictimIsHurt},
    {"Crew06_MadameSquall", 9, VictimIsHurt},
    {"Crew07_GrannyGrapeshot", 6.5f, VictimIsHurt},
    {"Crew08_Sparky", 15, VictimIsHurt},
    {"Crew09_CountLeech", 12, VictimIsHurt},
    {"Crew10_BigAnka", 18,
     [](ActorLogicBoat& ship, ActorLogicBoat& victim) { return Distance(ship._pPosition(), victim._pPosition()) < 7; }},
    {"Crew11_AstroNautical", 20, VictimIsHurt},
    {"Crew12_CaptainPeel", 6.5f, VictimIsHurt}};

struct TrickTrial : testing::TestWithParam<Trick> {
    TestSea sea{"NONE", TestSea::Ships::REAL};
};
// The crew gives the test its name, so a crew may stand in the table only once, and its name may
// hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Crews, TrickTrial, testing::ValuesIn(Tricks),
                         [](const auto& test) { return std::string(test.param.who); });

TEST_P(TrickTrial, Works) {
    const Trick& trick = GetParam();
    ActorLogicBoat& ship = sea.HoldStill(sea.Launch({}, 0, Fleet[1], trick.who, trick.who));
    // The ship looks along positive z, so a negative z puts the victim behind its stern.
    ActorLogicBoat& victim = sea.HoldStill(sea.Launch({0, 0, -trick.distance}, 0, Fleet[1]));
    ship._pHealth(ship._pHealthMax() * 0.7f);
    float time = 0;
    // Nothing here sets off the trick, so the bot has to choose it within the 10 seconds. If it
    // does not, the loop runs out and the check below fails.
    for (; time < 10 && !trick.works(ship, victim); time += 0.02f) sea.Run(0.02f);
    EXPECT_LT(time, 10);
}

}  // namespace
