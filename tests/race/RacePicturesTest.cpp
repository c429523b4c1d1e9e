// Draws the race from the lobby to the results, for people to look at: build/<preset>/pictures.
#include <gtest/gtest.h>

#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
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

namespace {

struct RacePicturesTest : testing::Test, Pictures {
    RacePicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Random::Seed(1);
        Game::Start("TropicalSands_Run");
    }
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

TEST_F(RacePicturesTest, WhoWatches) {
    ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkUsers::_pNumberUsersInRoom() == 16; }));
    ControllerNetworkUsers::_pLocalPlayerUser()->_pWasKilledAtSea(true);
    ASSERT_TRUE(WaitFor<ScreenIslandSpectator>());
    Run(8);
    Save("race_watch");
    for (const ObstacleInteractable* obstacle : SceneObject::FindAll<ObstacleInteractable>()) {
        const auto& camera = IslandRaceSpecterCam::_pInstance();
        printf("%s %.1f %.1f %.1f %d\n", obstacle->Object().Name.c_str(), obstacle->transform().Position().x, obstacle->transform().Position().y, obstacle->transform().Position().z, Extensions::IsInView(*camera->_pCamera(), obstacle->transform().Position()));
    }
}

}  // namespace
