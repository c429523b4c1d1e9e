// Draws the race from the lobby to the results, for people to look at: build/<preset>/pictures.
#include <gtest/gtest.h>

#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "debug/screens/DevScreens.h"
#include "debug/screens/ScreenDevFrontEnd.h"
#include "net/ControllerNetworkUsers.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/props/ObstacleInteractable.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/Random.h"
#include "runtime/picture/Window.h"
#include "ui/race/ScreenIslandInGame.h"
#include "ui/race/ScreenIslandPreStart.h"
#include "ui/race/ScreenIslandResults.h"
#include "ui/race/ScreenIslandSpectator.h"
#include "ui/race/ScreenLobbyDev.h"

namespace {

// Plays the game in a hidden 1280 by 720 window and saves pictures at chosen moments. Each test
// starts the game, waits for a screen or a state, lets some seconds pass and calls Save; where a
// moment would be long or uncertain in coming, the test brings it about through the game's own
// controllers. Nothing compares the pictures: a test fails only when an expected screen, state or
// tap does not come.
struct RacePicturesTest : testing::Test, Pictures {
    RacePicturesTest() {
        // An EXPECT, because gtest's ASSERT macros return from the function and so cannot be used
        // in a constructor.
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        // With a fixed seed, what is drawn from Random does not differ by seed from one run to the
        // next.
        Random::Seed(1);
    }
    // Runs even when an ASSERT has left the test early, and before the member saves is destroyed,
    // so the game stops while its saves still exist.
    ~RacePicturesTest() override { Game::Stop(); }

    // Until there is something to see, the frames are small.
    static void Run(float seconds) {
        Screen::SetSize(64, 36);
        Game::RunFor(seconds);
    }
    template <class T>
    static bool WaitFor() {
        Screen::SetSize(64, 36);
        return Hand::WaitFor<T>(60);
    }

    TestSaves saves;
};

TEST_F(RacePicturesTest, WhoRuns) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(WaitFor<ScreenIslandPreStart>());
    Run(1);
    Save("race_grid");
    ASSERT_TRUE(WaitFor<ScreenIslandInGame>());
    Run(6);
    Save("race_run");
    ControllerNetworkGameIsland::_pInstance()->FinishRaceEarly();
    Run(1);
    Save("race_finish", {{1280, 720}});
    ASSERT_TRUE(WaitFor<ScreenIslandResults>());
    Run(1.5f);
    Save("race_lost");
}

TEST_F(RacePicturesTest, WhoWins) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(WaitFor<ScreenIslandInGame>());
    Run(14);
    // The fifth entry, so at least five runners must be listed by now. The local player is put one
    // unit above and one behind him, which brings others into the picture.
    const ActorLogicCharacter& ahead = *ControllerNetworkGameIsland::_pInstance()->_pCharacterPositions()[4]._actor;
    ActorDataCharacter::FindLocalPlayerCharacterLogic()->Teleport(ahead._pPosition() + Vec3{0, 1, -1}, Quat());
    Run(3);
    Save("race_middle", {{1280, 720}});
    // Reports the arrival by the runner's id, without his having to run to the line.
    ControllerNetworkGameIsland::_pInstance()->OnCharacterReachedFinishLine(
        ActorDataCharacter::FindLocalPlayerCharacterLogic()->_pIdActor());
    ASSERT_TRUE(WaitFor<ScreenIslandResults>());
    Run(1.5f);
    Save("race_won", {{1280, 720}});
}

TEST_F(RacePicturesTest, WhoWatches) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkUsers::_pNumberUsersInRoom() == 16; }));
    // Set by hand, in place of a real fall, and only once all 16 users are in the room.
    ControllerNetworkUsers::_pLocalPlayerUser()->_pWasKilledAtSea(true);
    ASSERT_TRUE(WaitFor<ScreenIslandSpectator>());
    Run(8);
    Save("race_watch");

    // To the first things that can be tapped.
    const auto& camera = IslandRaceSpecterCam::_pInstance();
    // 110 steps of 0.02 make 2.2 seconds of steady movement, as if a button were held.
    for (int i = 0; i < 110; ++i) {
        camera->OnMoveLeftRight(false);
        Game::Step(0.02f);
    }
    Run(2);
    Save("race_marks");
    for (ObstacleInteractable* const obstacle : SceneObject::FindAll<ObstacleInteractable>())
        ControllerNetworkGameIsland::_pInstance()->OnLocalSpecterObstacleInteraciton(obstacle);
    Run(1.5f);
    Save("race_tapped", {{1280, 720}});
}

// Calls Game and Hand directly rather than Run and WaitFor, so the screen is not shrunk to 64 by
// 36 between the pictures.
TEST_F(RacePicturesTest, TheDevelopersWay) {
    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    DevScreens::Show("ScreenDevFrontEnd");
    ASSERT_TRUE(Hand::WaitFor<ScreenDevFrontEnd>());
    Game::RunFor(1);
    Save("race_dev_front_end", {{1280, 720}});
    Hand::Tap("Switches");
    Game::RunFor(1);
    Save("race_dev_switches", {{1280, 720}});
    Hand::Tap("Close");
    Game::RunFor(1);
    ASSERT_TRUE(Hand::Tap("Island") && Hand::WaitFor<ScreenLobbyDev>(20));
    for (int bot = 0; bot < 9; ++bot) Hand::Tap("Bot");
    Game::RunFor(1);
    Save("race_dev_lobby", {{1280, 720}});
}

}  // namespace
