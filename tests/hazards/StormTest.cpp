// The storm: it finds ships, draws them in and ends; on the machines of others it is where its owner has it.
#include <gtest/gtest.h>

#include "../runtime/rooms/PartyLink.h"
#include "../ships/TestSea.h"
#include "hazards/ActorDataStorm.h"
#include "hazards/ActorLogicStorm.h"
#include "hazards/ActorMessagesStorm.h"
#include "runtime/rooms/RoomClient.h"

namespace {

ActorLogicStorm& LetLoose(const char* kind) {
    ActorLogicStorm& storm = *Rooms::CreateRoomObject(std::string("Hazards/") + kind, {}, {})->Get<ActorLogicStorm>();
    TestSea::Run(0.02f);
    return storm;
}

struct StormTest : testing::TestWithParam<const char*> {
    ActorLogicBoat& Lie(Vec3 place) {
        ActorLogicBoat& ship = sea.Launch(place, 0, "Ship00_DeadReconing");
        ship._pController(std::make_unique<TestHelm>(Vec2()));
        return ship;
    }
    TestSea sea{"BATTLE_ROYALE", TestSea::Ships::REAL};
};

TEST_P(StormTest, GoesAfterShipsDrawsThemInAndEnds) {
    const Ref<ActorLogicStorm> storm = LetLoose(GetParam());
    sea.Run(0.1f);
    const ActorLogicBoat &caught = Lie({0, 0, 12}), &far = Lie({0, 0, 45});
    sea.Run(1);
    const float way = 12 - caught._pPosition().z;
    EXPECT_GT(way, 1);
    EXPECT_EQ(far._pPosition().z, 45);
    sea.Run(4);
    EXPECT_LT(Distance(storm->_pPosition(), caught._pPosition()), 4.5f);
    sea.Run(25);
    EXPECT_FALSE(storm && storm->_pIsInUse());
}
INSTANTIATE_TEST_SUITE_P(Kinds, StormTest, testing::Values("Storm", "Tornado"));

}  // namespace
