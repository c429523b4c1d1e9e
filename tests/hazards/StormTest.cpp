// The storm: it finds ships, draws them in and ends; on the machines of others it is where its owner has it.
#include <gtest/gtest.h>

#include "../ships/SharedSea.h"
#include "hazards/ActorDataStorm.h"
#include "hazards/ActorLogicStorm.h"
#include "hazards/ActorMessagesStorm.h"
#include "presentation/audio/SoundFacade.h"
#include "weather/ControllerBattleArea.h"

namespace {

// Made through the rooms, as an object that all players share. Callers that wait for its end keep
// a Ref, since the storm may be gone by then and a plain reference would dangle.
ActorLogicStorm& LetLoose(const char* kind) {
    ActorLogicStorm& storm = *Rooms::CreateRoomObject(std::string("Hazards/") + kind, {}, {})->Get<ActorLogicStorm>();
    TestSea::Run(0.02f);
    return storm;
}

// The parameter is the name of the storm's template. Tests written with TEST_F have none, so they
// must not call GetParam and name the kind themselves.
struct StormTest : testing::TestWithParam<const char*> {
    ActorLogicBoat& Lie(Vec3 place) { return sea.HoldStill(sea.Launch(place)); }
    TestSea sea{"NONE", TestSea::Ships::REAL};
};

TEST_P(StormTest, GoesAfterShipsDrawsThemInAndEnds) {
    const Ref<ActorLogicStorm> storm = LetLoose(GetParam());
    sea.Run(0.1f);
    const ActorLogicBoat &caught = Lie({0, 0, 12}), &far = Lie({0, 0, 45});
    sea.Run(1);
    // The storm starts at the origin, so a smaller z means that the ship was drawn towards it:
    // more than one unit in a second. The ship at 45 must not have moved at all.
    const float way = 12 - caught._pPosition().z;
    EXPECT_GT(way, 1);
    EXPECT_EQ(far._pPosition().z, 45);
    sea.Run(4);
    EXPECT_LT(Distance(storm->_pPosition(), caught._pPosition()), 4.5f);
    sea.Run(25);
    // Either way of ending will do: the object is gone, or it is there but no longer in use.
    EXPECT_FALSE(storm && storm->_pIsInUse());
}
INSTANTIATE_TEST_SUITE_P(Kinds, StormTest, testing::Values("Storm", "Tornado"));

// Who lies in the battle area's storm isn't held there.
TEST_F(StormTest, DrawsWhoHasLeftTheBattleAreaBackToIt) {
    SceneObject::Create("area").Add<ControllerBattleArea>().SetUp(30, 30, 1000, 1);
    const Ref<ActorLogicStorm> storm = LetLoose("Storm");
    const ActorLogicBoat& ship = Lie({0, 0, 33});
    sea.Run(14);
    // It has gone after the ship at 33 but stops short of it, and from there its pull must bring
    // the ship back below 30.
    EXPECT_GT(storm->_pPosition().z, 10);
    EXPECT_LT(storm->_pPosition().z, 25);
    EXPECT_LT(ship._pPosition().z, 30);
}

// There are few places for sounds that go on and on.
TEST_F(StormTest, FallsSilentForGood) {
    const SoundFacade& sound = *Clone(Resources::Load<SceneObject>("SoundFacade"))->Get<SoundFacade>();
    sea.Run(0.1f);
    LetLoose("Storm");
    // The pool's name stands in the report while the storm howls and must be missing 40 seconds
    // later: its place has been given back.
    EXPECT_NE(sound.ReportPools().find("LoopingSFXPool15: "), std::string::npos);
    sea.Run(40);
    EXPECT_EQ(sound.ReportPools().find("LoopingSFXPool15: "), std::string::npos);
}

// ---- a storm of another machine, whose owner is written by hand ----

class RemoteStormTest : public SharedSeaTest {
protected:
    // Writes what the owner would send. The first number says which fields follow: bit 0 the
    // actor's flags, bit 1 the storm's, bit 3 x and z. With flags it is 11, without 9. The fields
    // must come in the order of the bits, or the reader takes one for another.
    void Sync(std::optional<eStormFlags> flags, Vec3 position) {
        MessageWriter writer;
        writer.Write(int32_t(1 << 0 | (flags ? 1 << 1 : 0) | 1 << 3));
        writer.Write(int32_t(eFlagsActorBase::IN_USE) | int32_t(eFlagsActorBase::IS_ALIVE));
        if (flags) writer.Write(int32_t(*flags));
        writer.Write(position.x);
        writer.Write(position.z);
        SharedSeaTest::Sync(*storm, writer.Take());
        sea.Run(0.15f);
    }
    void LetLooseFromPool() {
        storm = LetLoose("Storm");
        storm->Object().Get<NetView>()->GiveTo(Rooms::FindPlayer(2));
        sea.Run(0.1f);
        // Off and on again after the change of owner, so that it starts anew as one from the pool
        // does, now belonging to player 2.
        storm->Object().SetActive(false);
        storm->Object().SetActive(true);
        sea.Run(0.1f);
    }
    bool IsSeen() const { return storm->transform().FindChild("Look")->Object().IsActive(); }

    Ref<ActorLogicStorm> storm;
};

TEST_F(RemoteStormTest, IsSeenWhereItsOwnerHasItAndDrawsTheShipsOfThisMachine) {
    LetLooseFromPool();
    EXPECT_FALSE(IsSeen());

    const ActorLogicBoat& own = sea.LaunchPlayer({40, 0, 8}, 0, "Ship00_DeadReconing");
    Vec3 place{40, 0, 0};
    // The place is 40 units from where the storm was let loose, too far to glide.
    for (int i = 0; i < 3; ++i) Sync(eStormFlags::ACTIVE, place);
    EXPECT_TRUE(IsSeen());
    EXPECT_LT(Distance(storm->_pPosition(), place), 0.1f) << "it jumps over great distances";

    const float before = own._pPosition().z;
    float step = 0;
    for (int i = 0; i < 20; ++i) {
        const Vec3 was = storm->_pPosition();
        // Twenty moves of 0.3 take it from x = 40 to 46. It may lag by up to 1.5, but one that
        // stood still and then jumped would break the limit of 0.5 a step.
        Sync({}, place += Vec3{0.3f, 0, 0});
        step = std::max(step, Distance(was, storm->_pPosition()));
    }
    EXPECT_LT(Distance(storm->_pPosition(), place), 1.5f);
    EXPECT_LT(step, 0.5f) << "and glides over small ones";
    EXPECT_NE(own._pPosition().z, before);

    // A place that is no number must be dropped. Had it been taken, the distance would be NAN too,
    // and the comparison would fail.
    Sync({}, {NAN, 0, 0});
    EXPECT_LT(Distance(storm->_pPosition(), place), 1.5f);
}

TEST_F(RemoteStormTest, EndsThoughItsOwnerFellSilent) {
    LetLooseFromPool();
    Sync(eStormFlags::ACTIVE, {40, 0, 0});
    // 20 seconds without a word don't end it by themselves. Then player 2 leaves, and a moment
    // later it must be over on this machine.
    sea.Run(20);
    ASSERT_TRUE(storm->_pIsInUse());
    party.Say(2, ToService::Leave{});
    sea.Run(0.2f);
    EXPECT_FALSE(storm && storm->_pIsInUse());
}

}  // namespace
