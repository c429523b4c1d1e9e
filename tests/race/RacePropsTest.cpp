// What moves on the race track, by the clock and under a runner's feet.
#include <gtest/gtest.h>

#include "TestRace.h"
#include "net/ControllerNetworkUsers.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/props/Ball.h"
#include "race/props/Doors.h"
#include "race/props/ObstacleInteractable.h"
#include "runtime/core/Scenes.h"
#include "runtime/physics/Body.h"

namespace {

// Builds props from small pieces of scene text and checks where they are after given spans of game
// time. Put loads the text as a scene, StartRace starts the match that several props wait for, and
// Tap plays the spectator who sets an obstacle off. The tests step time themselves through Run or
// Game::Step, so the expected places follow from speeds and seconds. A test that calls Put more
// than once destroys the old yard first, because the yard is found by its name.
struct RacePropsTest : testing::Test, TestRace {
    using TestRace::Run;

    // As a scene has it: { "template": "Race/Props/Pole", … }.
    SceneObject& Put(const std::string& objects) {
        // The text becomes the children of one root called Yard. Several objects may be given,
        // separated by commas, but only the first is returned.
        const auto bundle =
            AssetBundle::Open(R"({ "Yard": { "objects": [ { "name": "Yard", "children": [)" + objects + "] } ] } }");
        Scenes::LoadNow("Yard", true);
        Run(0.04f);
        return SceneObject::FindByName("Yard")->transform().Child(0).Object();
    }
    static void StartRace() {
        // Sends the start message straight to a new controller, so no lobby or countdown comes
        // before it. Props put down earlier stand ready by then.
        SceneObject::Create("Match").Add<ControllerNetworkGameIsland>().MessageReceive_GameManagerHost_StartMatch();
    }
    static void Tap(SceneObject& prop) {
        // The prop itself must carry the ObstacleInteractable, not one of its children, since the
        // result of Get is used at once.
        auto& obstacle = *prop.Get<ObstacleInteractable>();
        obstacle.SetUp(true);
        obstacle.OnTap(ControllerNetworkUsers::_pLocalPlayerUser()->_pUserId());
    }
    static size_t Balls() { return SceneObject::FindAll<Ball>().size(); }
};

TEST_F(RacePropsTest, ACannonFiresAfterItsIntervalAndThriceAsOftenWhenTapped) {
    SceneObject& cannon = Put(R"({ "template": "Race/Props/BallCannon",
        "components": [ { "BallSpawner": { "_spawnInterval": 4, "_spawnTimeOffset": 1 } } ] })");
    Build({0, -0.5f, 0}, {40, 1, 200});
    // Longer than the three seconds the first shot takes once the race is on, so a clock that ran
    // before the start would show here.
    Run(5);
    EXPECT_EQ(Balls(), 0u) << "the race has not begun";
    StartRace();
    Run(2.8f);
    EXPECT_EQ(Balls(), 0u);
    // The first ball is due at 4 - 1 = 3 seconds: none at 2.8, one at 3.3. The second follows four
    // seconds later, at 7: still one at 6.8, two at 7.3.
    Run(0.5f);
    EXPECT_EQ(Balls(), 1u);
    Run(3.5f);
    EXPECT_EQ(Balls(), 1u);
    Run(0.5f);
    EXPECT_EQ(Balls(), 2u);
    Tap(cannon);
    // Thrice as often means a ball every 1.33 seconds, so 2.8 seconds bring two more; at the old
    // pace there would be none.
    Run(2.8f);
    EXPECT_EQ(Balls(), 4u);

    SceneObject::Find<Ball>()->transform().SetPosition({0, -21, 0});
    Run(0.04f);
    EXPECT_EQ(Balls(), 3u) << "it has fallen into the sea";
}

TEST_F(RacePropsTest, ASpinnerTurnsRoundWhenTapped) {
    SceneObject& spinner =
        Put(R"({ "template": "Race/Props/Spinner", "components": [ { "RbSpinner": { "_speed": 90 } } ] })");
    const Transform& arms = spinner.GetBelow<Body>()->transform();
    // DeltaAngle gives the shorter way round, so a measurement must stay below half a turn. One
    // second at 90 or 135 degrees does.
    const auto turnsIn = [&](float seconds) {
        const float before = arms.Yaw();
        Run(seconds);
        return DeltaAngle(before, arms.Yaw());
    };
    EXPECT_NEAR(turnsIn(1), 90, 2);
    Tap(spinner);
    // Lets the tap take effect before the turning is measured again.
    Run(0.26f);
    EXPECT_EQ(spinner.transform().FindChild("TapMark/Usable")->LocalScale(), Vec3()) << "a mark tells who has it";
    // Minus 135 is the other way round at one and a half times the 90 degrees of before.
    EXPECT_NEAR(turnsIn(1), -135, 3);
}

// It goes on from where it is, though its clock runs faster.
TEST_F(RacePropsTest, ASwingingBallNeverJumps) {
    SceneObject& swing = Put(R"({ "template": "Race/Props/SwingingBall",
        "components": [ { "SwingingBall": { "_speed": 0.5, "_offset": 0.5 } } ] })");
    const Transform& rope = swing.GetBelow<Body>()->transform();
    StartRace();
    float least = 0, most = 0, fastest = 0;
    for (int step = 0; step < 400; ++step) {
        // 2.74 seconds in, so that time has already built up. If the faster pace were applied to
        // all of that time at once, the rope would leap in a single step and fastest would catch
        // it.
        if (step == 137) Tap(swing);
        const Quat before = rope.Rotation();
        Run(0.02f);
        fastest = std::max(fastest, Angle(before, rope.Rotation()));
        // Brings the angle to either side of zero: 315 degrees counts as -45, without which least
        // would never go below zero.
        const float angle = DeltaAngle(0, rope.Rotation().Euler().z);
        least = std::min(least, angle), most = std::max(most, angle);
    }
    EXPECT_NEAR(least, -45, 1);
    EXPECT_NEAR(most, 45, 1);
    EXPECT_LT(fastest, 2.2f) << "degrees in a step";
}

TEST_F(RacePropsTest, BlocksPolesAndWallsKeepTheirTime) {
    Put(R"({ "children": [
        { "id": "block", "name": "Block", "components": [ { "Body": { "_kinematic": true } },
            { "MovingObstacle": { "_distance": 5, "_speed": 2, "_rigidbody": "#block:Body" } } ] },
        { "name": "Pole", "components": [ { "GroundPole": { "_rigidbody": "#pole:Body" } } ],
          "children": [ { "id": "pole", "name": "Shaft", "components": [ { "Body": { "_kinematic": true } } ] } ] },
        { "name": "Wall", "scale": 2, "components": [ { "Body": { "_kinematic": true } },
            { "BoxCollider": { "_size": [1, 1.5, 1] } }, { "ToasterWall": { "_speed": 3, "_pause": 1.5 } } ] } ] })");
    const auto at = [](const char* name) { return SceneObject::FindByName(name)->transform().Position(); };
    EXPECT_NEAR(at("Shaft").y, 0, 0.1f);
    Run(5.1f);  // a second up, four on its way down
    EXPECT_NEAR(at("Shaft").y, -4, 0.1f);
    // The shaft rests at the bottom: it is still down after 6.9 seconds and up again after 7.6.
    Run(1.8f);
    EXPECT_NEAR(at("Shaft").y, -4, 0.1f);
    Run(0.7f);
    EXPECT_NEAR(at("Shaft").y, 0, 0.1f) << "it shoots up";
    EXPECT_EQ(at("Block").x, 0) << "the race has not begun";

    StartRace();
    struct Moment {
        float seconds, block, wall;
    };
    // The seconds add up to 2, 3.5, 5.5 and 8.5. The block turns at 5 and -5: after 3.5 seconds it
    // has gone 7, so it is at 5 - 2 = 3, and after 8.5 it has gone 17 and is at -3. The wall is
    // 1.5 * 2 = 3 high, so at speed 3 it sinks in one second: it rests 1.5, sinks 1, rests 1.5 and
    // rises 1. After two seconds it is halfway down.
    for (const auto [seconds, block, wall] :
         {Moment{2, 4, -1.5f}, {1.5f, 3, -3}, {2, -1, 0}, {3, -3, -3}}) {  // the wall begins anew every five seconds
        Run(seconds);
        EXPECT_NEAR(at("Block").x, block, 0.15f);
        EXPECT_NEAR(at("Wall").y, wall, 0.25f);
    }
    for (int frame = 0; frame < 1200; ++frame) Game::Step(0.05f);  // a minute on a slow machine
    // Sixty seconds are twelve whole rounds of five, so the wall must be down again as it was
    // before the loop; a clock that drifted would show.
    EXPECT_NEAR(at("Wall").y, -3, 0.25f);
}

// At 60 pictures a second, though the physics makes 50 steps.
TEST_F(RacePropsTest, ABlockIsSeenToGlide) {
    const Transform& model = *Put(R"({ "template": "Race/Props/Block" })").transform().FindChild("Crate/Model");
    StartRace();
    Run(0.04f);
    for (int frame = 0; frame < 40; ++frame) {
        const Vec3 before = model.Position();
        Game::Step(1 / 60.f);
        // 0.05 a frame is 3 a second. Moved by physics steps alone, the model would go 0.06 in
        // most frames and stand still in one of six.
        EXPECT_NEAR(Distance(before, model.Position()), 0.05f, 0.002f) << "in frame " << frame;
    }
}

TEST_F(RacePropsTest, SomeDoorsFallApartAndTheOthersHold) {
    const std::string door = R"({ "template": "Race/Props/Door" })";
    const auto openIn = [&](int real) {
        SceneObject& group = Put(R"({ "components": [ { "DoorGroup": { "_numReal": )" + std::to_string(real) +
                                 R"( } } ], "children": [ )" + door + ", " + door + ", " + door + " ] }");
        const std::vector<Door*> doors = group.GetAllBelow<Door>();
        // Counted before the group is destroyed, because the pointers in doors do not outlive it.
        const auto open = std::ranges::count_if(doors, [](const Door* one) { return one->_pIsReal(); });
        Destroy(group.Parent());
        // Lets the old yard go before the next Put looks one up by the same name.
        Run(0.04f);
        return open;
    };
    EXPECT_EQ(openIn(0), 0);
    EXPECT_EQ(openIn(1), 1);
    // Asking for more real doors than there are opens all three.
    EXPECT_EQ(openIn(5), 3);
}

TEST_F(RacePropsTest, ARunnerBreaksThroughARealDoorOnly) {
    Build({0, -0.5f, 0}, {20, 1, 40});
    for (const bool isReal : {false, true}) {
        // The flag becomes the number of real doors, 0 or 1, in a group of one.
        SceneObject& group = Put(R"({ "components": [ { "DoorGroup": { "_numReal": )" + std::to_string(isReal) +
                                 R"( } } ], "children": [ { "template": "Race/Props/Door" } ] })");
        Run(1);
        const Transform& top = *group.transform().FindChild("Door/Top");
        const Vec3 before = top.Position();
        EXPECT_NEAR(before.y, 1.42f, 0.03f) << "it stands until somebody comes";
        ActorLogicCharacter& runner = LaunchPlayer({0, 0, -4});
        for (int i = 0; i < 75; ++i) {
            runner._pInput()->_pWorldSpaceJoystick({0, 1});
            Run(0.02f);
        }
        // Checked both ways: he must get past the real door and be stopped by the other.
        EXPECT_EQ(runner._pPosition().z > 0.5f, isReal) << runner._pPosition().z;
        EXPECT_EQ(Distance(before, top.Position()) > 0.5f, isReal);
        // The runner goes back before the next round launches another.
        runner.ReturnActor();
        Destroy(group.Parent());
        Run(0.04f);
    }
}

TEST_F(RacePropsTest, SlimeCarriesWhoStandsOnIt) {
    Build({0, -0.5f, 0}, {20, 1, 40});
    Put(R"({ "template": "Race/Props/Slime", "scale": [4, 0.1, 8], "components": [ { "SlimeSurface": { "_speed": 2 } } ] })");
    const ActorLogicCharacter& on = LaunchPlayer({0, 0.1f, 2});
    // Lets him land and settle, so that only the drift is measured: at speed 2 he is carried 2
    // back in one second without any steering.
    Run(0.5f);
    const float from = on._pPosition().z;
    Run(1);
    EXPECT_NEAR(on._pPosition().z, from - 2, 0.3f);
}

}  // namespace
