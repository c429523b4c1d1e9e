// Who runs the race: how he rolls, climbs, jumps and is pushed.
#include <gtest/gtest.h>

#include "../runtime/rooms/PartyLink.h"
#include "TestRace.h"
#include "islands/Checkpoint.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/GameData.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/FinishLine.h"
#include "race/spectators/ActorSpecter.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/rooms/NetView.h"
#include "runtime/rooms/Rooms.h"

namespace {

// Steers a runner over simple boxes and checks his place and speed after short spans of game time.
// The fixture lays a floor with its top at height 0, so a height read from Place is the height
// above it. Stick and button stay as they were last set, so a test sets them once and then lets
// TestRace::Run pass the time. The last test stands apart: it builds a room with a second player
// to see how a runner moved by another machine finishes.
constexpr float Fast = 7;  // metres a second

struct RunnerTest : testing::Test {
    RunnerTest() {
        TestRace::Build({0, -0.5f, 0}, {200, 1, 200});
        runner = race.LaunchPlayer({0, 0, 0});
    }
    void Steer(Vec2 way) const { runner->_pInput()->_pWorldSpaceJoystick(way); }
    void HoldJump(bool held) const { runner->_pInput()->_pJumpPressed(held); }
    Vec3 Place() const { return runner->_pPosition(); }
    Vec3 Velocity() const { return runner->_pRigidbody()->Velocity(); }
    // Lets go of stick and button first, as they would otherwise carry over from the last trial,
    // then gives him 0.4 seconds to come to rest.
    void PutAt(Vec3 place) const {
        Steer({});
        HoldJump(false);
        runner->Teleport(place, Quat());
        TestRace::Run(0.4f);
    }
    // How high he gets within that time.
    float Rise(float seconds) const {
        // The result is a height in the world, not a gain: it equals the jump only when he starts
        // from the floor at 0.
        float highest = Place().y;
        for (float time = 0; time < seconds; time += 0.02f) {
            TestRace::Run(0.02f);
            highest = std::max(highest, Place().y);
        }
        return highest;
    }

    // It goes along x.
    class Pusher : public Component {
        DESCRIBED(Pusher)
    public:
        void EachPhysicsStep() override {
            // Needs a Body on the same object, so the tests add that first.
            Object().Get<Body>()->MoveTo(transform().Position() + Vec3::Right() * (speed * Time::Delta()));
        }
        float speed = 0;
    };

    // Declared before runner, so that it is destroyed after it.
    TestRace race;
    Ref<ActorLogicCharacter> runner;
};
DESCRIBE(RunnerTest::Pusher, Component)

}  // namespace

TEST_F(RunnerTest, StartsTurnsAndStopsAtOnce) {
    Steer({0, 0.09f});
    TestRace::Run(0.3f);
    EXPECT_LT(Place().z, 0.2f);
    EXPECT_NEAR(DeltaAngle(runner->transform().Yaw(), 0), 0, 0.1f) << "a touch does not turn him";
    Steer({0, 1});
    TestRace::Run(0.4f);
    EXPECT_NEAR(Velocity().z, Fast, 0.3f);
    Steer({-1, 0});
    TestRace::Run(0.4f);
    EXPECT_NEAR(Velocity().x, -Fast, 0.6f);
    Steer({0.5f, 0});
    TestRace::Run(0.6f);
    // Half the stick gives half the speed, 3.5.
    EXPECT_NEAR(Velocity().x, Fast / 2, 0.3f);
    Steer({});
    const Vec3 from = Place();
    TestRace::Run(1);
    EXPECT_LT(Distance(Place(), from), 0.4f);
}

TEST_F(RunnerTest, RunsUpSlopesStairsAndStepsButNoWalls) {
    for (const float slope : {20.f, 35.f, 48.f}) {
        SCOPED_TRACE(slope);
        const Quat turned = Quat::FromEuler({-slope, 0, 0});
        // Shifts the box so that the front edge of its top lies on the floor at z = 3, whatever
        // the slope; otherwise he would meet a step before the ramp. The slope serves as x too,
        // which gives each ramp its own lane.
        TestRace::Build(Vec3{slope, 0, 3} + turned * Vec3{0, -0.15f, 4}, {3, 0.3f, 8}, {-slope, 0, 0});
        PutAt({slope, 0, 0});
        Steer({0, 1});
        TestRace::Run(1);
        const float before = Place().y;
        TestRace::Run(0.2f);
        // He keeps his full speed along the slope, not along the ground: at 20 degrees he rises 7
        // * 0.34 = 2.4 a second, at 48 degrees 5.2.
        EXPECT_NEAR((Place().y - before) / 0.2f, Fast * std::sin(slope * DegreesToRadians), 0.8f);
    }
    // Eight stairs, each 0.3 higher than the last and standing on the floor, so the top one is at
    // 2.4.
    for (int i = 1; i < 9; ++i)
        TestRace::Build({-10, 0.15f * float(i), 3 + float(i) * 0.7f}, {3, 0.3f * float(i), 0.7f});
    PutAt({-10, 0, 0});
    Steer({0, 1});
    EXPECT_GT(Rise(1.6f), 2.35f) << "stairs";
    for (const auto& [high, isClimbed] : {std::pair(0.2f, true), {0.45f, true}, {0.7f, false}, {2.f, false}}) {
        SCOPED_TRACE(high);
        TestRace::Build({-20 - high * 10, high / 2, 5}, {3, high, 4});
        PutAt({-20 - high * 10, 0, 1});
        Steer({0, 1});
        // At full speed he gets at most 4.9 far, to z = 5.9, and the box reaches from 3 to 7. One
        // who climbs is thus still on top when his height is read.
        TestRace::Run(0.7f);
        EXPECT_NEAR(Place().y, isClimbed ? high : 0, 0.1f);
        EXPECT_EQ(Place().z > 4, isClimbed);
    }
}

TEST_F(RunnerTest, StaysOnHisFeetOverACrest) {
    TestRace::Build({0, 0, 10}, {3, 0.3f, 8}, {-16, 0, 0});
    // The two ramps meet near z = 13.8, a little over a metre up.
    TestRace::Build({0, 0, 17.6f}, {3, 0.3f, 8}, {16, 0, 0});
    PutAt({0, 0, 2});
    Steer({0, 1});
    int inAir = 0;
    for (int i = 0; i < 140; ++i) {
        TestRace::Run(0.02f);
        // Counts the steps in which he is more than 0.15 above the ground, as he would be if he
        // flew off the crest at speed.
        inAir += Place().y - TestRace::GroundBelow(Place()) > 0.15f;
    }
    // Without this, a runner stuck before the crest would pass as well.
    EXPECT_GT(Place().z, 18);
    EXPECT_LT(inAir, 3);
}

TEST_F(RunnerTest, ATapAndAHeldButtonDifferAndTheStickSaysWhereTo) {
    TestRace::Run(0.2f);
    HoldJump(true);
    TestRace::Run(0.04f);
    HoldJump(false);
    // A whole second, so that he has landed before the next jump.
    const float tapped = Rise(1);
    HoldJump(true);
    // Measured with the button still down, which makes the jump nearly twice as high as the tap.
    const float held = Rise(0.5f);
    HoldJump(false);
    TestRace::Run(1);
    EXPECT_NEAR(tapped, 1.2f, 0.3f);
    EXPECT_NEAR(held, 2.1f, 0.3f);

    Steer({0, 1});
    TestRace::Run(0.5f);
    Steer({1, 0});
    HoldJump(true);
    // Short enough that he is still in the air, as the last check makes sure; the new direction is
    // thus taken in flight.
    TestRace::Run(0.3f);
    EXPECT_GT(Velocity().x, Fast * 0.8f) << "though he ran another way";
    EXPECT_FALSE(runner->_pIsGrounded());
}

TEST_F(RunnerTest, IsPushedByWhatMovesAndRunsOn) {
    SceneObject& bar = TestRace::Build({-6, 0.9f, 0}, {0.5f, 1.6f, 3});
    bar.Add<Body>().SetKinematic(true);
    bar.Add<Pusher>().speed = 9;
    // The bar goes 9 * 0.9 = 8.1, from -6 to 2.1, and so passes the place where he stands.
    TestRace::Run(0.9f);
    EXPECT_GT(Place().x, 1);
    Steer({0, 1});
    TestRace::Run(1);
    EXPECT_GT(Place().z, 3);
}

TEST_F(RunnerTest, RidesOnWhatMoves) {
    SceneObject& raft = TestRace::Build({40, 0.2f, 0}, {4, 0.4f, 4});
    raft.Add<Body>().SetKinematic(true);
    PutAt({40, 0.4f, 0});
    // Set moving only after he has settled on top. He gives no input, so the 6 metres in two
    // seconds come from the raft alone.
    raft.Add<Pusher>().speed = 3;
    TestRace::Run(2);
    EXPECT_LT(Distance(Place(), raft.transform().Position() + Vec3{0, 0.2f, 0}), 0.6f);
}

TEST_F(RunnerTest, RunnersPassThroughEachOtherWithAPush) {
    ActorLogicCharacter& other = race.Launch({0, 0, 6});
    // With the input component off, the stick value set by hand on the next line is what moves
    // him.
    other._pInput()->SetEnabled(false);
    other._pInput()->_pWorldSpaceJoystick({0, -1});
    Steer({0, 1});
    TestRace::Run(1.4f);
    EXPECT_GT(Place().z, 6);
    EXPECT_LT(other._pPosition().z, 0);
    // Both start on x = 0 and run straight at each other, so any gap to the side comes from the
    // push.
    EXPECT_GT(std::abs(Place().x - other._pPosition().x), 0.2f);
}

TEST_F(RunnerTest, ComesBackToTheLastCheckpointOrWhereHeStarted) {
    race.track.Draw("Path", {{0, 0, 0}, {0, 0, 50}, {0, 0, 90}});
    race.track.Open();
    runner->_pActorVisCharacter()->SetUpTrackData();
    const auto fall = [&] {
        // Beyond the floor, which ends at x = 100, and below its level. The loop then waits up to
        // 4 seconds for him to be brought back.
        runner->Teleport({150, -10, 60}, Quat());
        for (int i = 0; i < 200 && Place().x > 100; ++i) TestRace::Run(0.02f);
        TestRace::Run(0.5f);
    };
    fall();
    EXPECT_LT(Distance(Place(), {}), 0.2f);
    const Ref<SceneObject> gate = Clone(Resources::Load<SceneObject>("Islands/Checkpoint"), {0, 0, 20}, Quat());
    runner->OnReachedCheckpoint(gate->Get<Checkpoint>());
    fall();
    // He fell at z = 60, farther along the path, yet returns to the checkpoint he reached and not
    // to the nearest point of the track.
    EXPECT_LT(Distance(Place(), {0, 0, 20}), 1);
}

TEST_F(RunnerTest, WaitsForTheStartAndRestsAfterTheEnd) {
    race.Match().isPlayed = false;
    runner->SetUpForCannonSpawn(0.5f);
    runner->OnNewNetworkOwnerSet(runner->_pNetworkIdOfUserInControl());
    runner->Teleport({0, 1, 0}, Quat());
    // No time has passed since the teleport to height 1, so the teleport itself must set him on
    // the ground.
    EXPECT_NEAR(Place().y, 0, 0.01f) << "he stands";
    Steer({0, 1});
    TestRace::Run(1);
    EXPECT_FALSE(runner->_pHasStarted()) << "the race has not begun";
    race.Match().isPlayed = true;
    TestRace::Run(0.4f);
    // The stick has been forward all along, but 0.4 seconds is less than the 0.5 given to
    // SetUpForCannonSpawn.
    EXPECT_EQ(Place().z, 0);
    TestRace::Run(1);
    EXPECT_GT(Place().z, 3);
    runner->SetFinished();
    TestRace::Run(0.3f);
    // The stick is still forward; finishing alone stops him.
    EXPECT_LT(Velocity().Length(), 0.1f);
}

TEST_F(RunnerTest, SpectersAreFoundAmongThemselves) {
    race.assets.Write("templates/Specter.json", R"({"components": [
        {"ActorDataSpecter": {"_initialisationType": "AT_CREATION", "_blueprintName": "Runner"}},
        {"ActorLogicSpecter": {}}, {"ActorVisualSpecter": {}}]})");
    const ActorLogicBase* const near = ActorDataBase::CreateActor("Specter", {3, 0, 0});
    const ActorLogicBase* const far = ActorDataBase::CreateActor("Specter", {9, 5, 0});
    EXPECT_EQ(near->Object().Name, "SPECTRE_" + std::to_string(near->_pIdActor()));
    EXPECT_EQ(ActorDataSpecter::GetNearestSpecterToPos({})->_idActor, near->_pIdActor());
    // The ids in the list are passed over, so the farther one is found.
    EXPECT_EQ(ActorDataSpecter::GetNearestSpecterToPos({}, {near->_pIdActor()})->_idActor, far->_pIdActor());
    EXPECT_EQ(ActorDataSpecter::GetAllSpectersWithinRange({}, 9.5f, false).size(), 1u);
    // The second is 9 away along the ground but about 10.3 in a straight line, so within 9.5 it
    // counts only when the flag leaves height out.
    EXPECT_EQ(ActorDataSpecter::GetAllSpectersWithinRange({}, 9.5f, true).size(), 2u);
    EXPECT_FALSE(ActorDataSpecter::FindLocalPlayerSpecter());
}

// Another machine's runner is seen ahead of where he is.
TEST(FinishLineTest, WhoStopsBeforeItIsNotThere) {
    // Declared before race, whose link holds a reference to it, so it must live longer.
    RoomParty party{RoomLimits::None()};
    TestRace race([&] {
        Rooms::SetLinkMaker([&] { return std::make_unique<PartyLink>(party, 0); });
        Rooms::Connect();
        TestRace::Run(0.1f);
        Rooms::CreateRoom("Beach");
        TestRace::Run(0.1f);
        party.Meet(2);
        party.Say(2, ToService::Join{"Beach"});
        TestRace::Run(0.1f);
    });
    const ActorLogicCharacter& runner =
        race.Launch(*ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(2), {});
    // From here player 2 owns the runner, and his place comes from the positions sent for him.
    runner.Object().Get<NetView>()->GiveTo(Rooms::FindPlayer(2));
    TestRace::Run(0.1f);
    SceneObject::Create("Match").Add<ControllerNetworkGameIsland>();
    SceneObject& line = SceneObject::Create("Line");
    line.transform().SetPosition({0, 0, 20});
    // The trigger is called by hand, once, while the runner is still far from the line. The finish
    // must therefore wait for the position sent by his owner: 18 is short of the line at 20, and
    // 20 reaches it with no second trigger.
    line.Add<FinishLine>().OnTriggerEntered(*runner.Object().Get<Collider>());
    runner._pActorMsgsCharacter()->_pPositionSync({0, 0, 18});
    TestRace::Run(0.1f);
    EXPECT_FALSE(runner._pHasFinished());
    runner._pActorMsgsCharacter()->_pPositionSync({0, 0, 20});
    TestRace::Run(0.1f);
    EXPECT_TRUE(runner._pHasFinished());
}
