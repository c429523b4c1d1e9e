// The cameras of the race: behind the player's runner, and along the track for who only watches.
#include <gtest/gtest.h>

#include "TestTrack.h"
#include "actors/TestActors.h"
#include "race/cameras/IslandRaceFollowCam.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Camera.h"

namespace {

// A running game with one straight track, a side way beside it and both cameras. The tests launch
// runners, let time pass and compare where a camera stands and looks.
struct RaceCamerasTest : testing::Test {
    // The order matters: templates are written before the game starts, and the track is drawn and
    // opened before the cameras are cloned, so that they find it.
    RaceCamerasTest() {
        WriteRafts(assets);
        assets.Write("templates/Runner.json", R"({"components": [
            {"ActorDataCharacter": {"_blueprintName": "Raft", "_initialisationType": "AT_CREATION"}},
            {"ActorLogicCharacter": {}}, {"ActorVisualCharacter": {}}]})");
        assets.Write("templates/Cameras.json", R"({"children": [
            {"components": [{"Camera": {}}, {"IslandRaceFollowCam": {"_offsetFromFocalPoint": [0, 5, -8]}}]},
            {"components": [{"Camera": {}}, {"IslandRaceSpecterCam": {"_offsetFromFocalPoint": [12, 6, 0]}}]}]})");
        Game::Start();
        // The main way runs along z from 0 to 100 at x = 0, the side way from 50 to 90 at x = 60.
        // The expected places below are reckoned from these.
        track.Draw("Path", {{0, 0, 0}, {0, 0, 50}, {0, 0, 100}});
        track.Draw("Side", {{60, 0, 50}, {60, 0, 70}, {60, 0, 90}});
        track.Open();
        const SceneObject& cameras = *Clone(Resources::Load<SceneObject>("Cameras"));
        follower = cameras.GetBelow<IslandRaceFollowCam>();
        watcher = cameras.GetBelow<IslandRaceSpecterCam>();
    }
    ~RaceCamerasTest() override { Game::Stop(); }

    // Creates a runner and gives him his track data by hand. The cast to a reference throws if the
    // template should hold another kind of actor.
    ActorLogicCharacter& Launch(Vec3 place) const {
        auto& runner = dynamic_cast<ActorLogicCharacter&>(*ActorDataBase::CreateActor("Runner", place));
        runner.Object().Get<ActorVisualCharacter>()->SetUpTrackData();
        return runner;
    }
    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 50); ++i) Game::Step(0.02f);
    }
    // The camera glides, so a little slack is allowed: 0.3 metres in place and an angle of 2 in
    // the view.
    static void ExpectPose(const Component& camera, Vec3 place, Vec3 lookAt) {
        EXPECT_LT(Distance(camera.transform().Position(), place), 0.3f);
        EXPECT_LT(Angle(camera.transform().Forward(), lookAt - place), 2);
    }

    TestAssets assets;
    TestTrack track;
    Ref<IslandRaceFollowCam> follower;
    Ref<IslandRaceSpecterCam> watcher;
};

}  // namespace

TEST_F(RaceCamerasTest, OneStaysBehindThePlayersRunnerAndNoOther) {
    // Half a second with a runner who is not the player's must leave the camera exactly where it
    // was.
    const Vec3 before = follower->_pPosCamera();
    Launch({1, 0, 20});
    Run(0.5f);
    EXPECT_EQ(follower->_pPosCamera(), before) << "somebody else's";
    ActorLogicCharacter& own = Launch({2, 0, 40});
    own._pIsPlayer(true);
    Run(4);
    // The runner's place plus the offset: (2, 0, 40) + (0, 5, -8) = (2, 5, 32).
    ExpectPose(*follower, {2, 5, 32}, {2, 0, 40});
    // Twenty metres down, yet the same pose is expected as before: the camera does not go below
    // with him.
    own.Teleport({2, -20, 40}, Vec3::Forward());  // he has fallen into the sea
    Run(4);
    ExpectPose(*follower, {2, 5, 32}, {2, 0, 40});
}

TEST_F(RaceCamerasTest, WhoWatchesFollowsARunnerOrGoesAlongTheTrack) {
    Run(4);
    // With nobody to follow, it looks at the start of the track from its offset (12, 6, 0).
    ExpectPose(*watcher, {12, 6, 0}, {0, 0, 0});
    EXPECT_EQ(watcher->_pTrackedActorId(), -1);
    ActorLogicCharacter& runner = Launch({2, 0, 50});
    watcher->_pTargetActorVis(runner.Object().Get<ActorVisualCharacter>());
    Run(4);
    EXPECT_EQ(watcher->_pTrackedActorId(), runner._pIdActor());
    ExpectPose(*watcher, {14, 6, 50}, {2, 0, 50});
    // A hundred steps are two seconds, in which the view goes from z = 50 to z = 70. Steering lets
    // go of the runner, so x returns from his 2 to the middle of the track.
    for (int i = 0; i < 100; ++i) {
        watcher->OnMoveLeftRight(false);
        Game::Step(0.02f);
    }
    EXPECT_EQ(watcher->_pTrackedActorId(), -1);
    Run(4);
    ExpectPose(*watcher, {12, 6, 70}, {0, 0, 70});
}

TEST_F(RaceCamerasTest, FromASideWayItGoesOnBesideIt) {
    watcher->_pTargetActorVis(Launch({60, 0, 80}).Object().Get<ActorVisualCharacter>());
    Run(4);
    ExpectPose(*watcher, {72, 6, 80}, {60, 0, 80});
    // One push is enough to leave the runner. The camera then goes to the point of the main way
    // beside him: x falls from 60 to 0 while z stays about 80.
    watcher->OnMoveLeftRight(true);
    Run(4);
    ExpectPose(*watcher, {12, 6, 80}, {0, 0, 80});
}

TEST_F(RaceCamerasTest, ASecondOneGives) {
    SceneObject& second = SceneObject::Create("Second");
    second.Add<IslandRaceFollowCam>();
    // One step is needed before the second camera is gone. The first one stays the instance, so
    // whoever asks for it gets the camera in use.
    Game::Step();
    EXPECT_EQ(second.Get<IslandRaceFollowCam>(), nullptr);
    EXPECT_EQ(IslandRaceFollowCam::_pInstance(), follower);
}
