// The game's own ships at sea: whether each of them can do what a ship must.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "net/UserData.h"
#include "ships/shots/ActorDataProjectile.h"

namespace {

constexpr const char* Fleet[] = {"Ship00_DeadReconing", "Ship01_Huntmaster",  "Ship02_NeptunesPlague",
                                 "Ship03_GreasyFleece", "Ship04_TurtleShip", "Ship05_JaggedSpear"};

struct SeaTrial : testing::TestWithParam<const char*> {
    TestSea sea{"BATTLE_ROYALE", TestSea::Ships::REAL};
};
INSTANTIATE_TEST_SUITE_P(Fleet, SeaTrial, testing::ValuesIn(Fleet));

TEST_P(SeaTrial, Sails) {
    ActorLogicBoat& ship = sea.Launch({0, 0, -50}, 0, GetParam());
    ship._pController(std::make_unique<TestHelm>(Vec2{0, 1}));
    sea.Run(5);
    printf("%s: speed %.1f after 5 s, health %.0f\n", GetParam(), ship._pSpeed(), ship._pHealthMax());
}

}  // namespace
