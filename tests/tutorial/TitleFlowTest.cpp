// Where the tap on the title leads.
#include "Hand.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "net/pools/PoolHubNetwork.h"
#include "persistence/SaveSlotFacade.h"
#include "platform/streaming/MoodySdk.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "runtime/core/Scenes.h"
#include "tutorial/TitleSceneLoader.h"
#include "ui/frontend/ScreenLoadingGeneric.h"

#include <gtest/gtest.h>

namespace {

using TovakEngine::SaveSlotFacade;

// The 40 stored here is what the test of the slow line reads back as his trophy count. The saves
// are a member, so they are in place before a test body starts the game.
struct TitleFlowTest : testing::Test {
    static TestSaves::Progress Progress() {
        TestSaves::Progress progress("progress");
        progress.SetString("CPP_LOP", R"({"Tpy":40})");
        return progress;
    }
    TestSaves saves{Progress()};
};

// As long as his progress is on its way, nobody knows him.
TEST_F(TitleFlowTest, WhoReturnsOverASlowLineIsNoNewcomer) {
    MoodySdk::Use();
    // Set before the start, so that the request for his progress is left waiting until the test
    // answers it.
    MoodySdk::answersAtOnce = false;
    Game::Start();
    ASSERT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
    // The title may not take the first tap, so one is sent with every look until the loading
    // screen is up.
    ASSERT_TRUE(Hand::Wait(10, [] {
        Input::InjectTap({300, 300});
        return Hand::IsUp<ScreenLoadingGeneric>();
    }));
    // A whole second without an answer must change nothing: the slot is still loading, and no
    // newcomer's battle has begun.
    Game::RunFor(1);
    ASSERT_TRUE(SaveSlotFacade::_pIsCurrentSlotLoading());
    EXPECT_TRUE(Hand::IsUp<ScreenLoadingGeneric>());
    // Later requests are answered at once again, and the loop hands out the answers still owed.
    MoodySdk::answersAtOnce = true;
    while (MoodySdk::IsBusy()) MoodySdk::Answer();
    ASSERT_TRUE(StepUntil(IsPlayable));
    EXPECT_TRUE(Hand::WaitFor<ScreenPlayerHome>(15)) << Facades<ScreenFacade>::Instance()->_pCurrentLocation();
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), 40);
}

// The match would show its own screens once it is ready.
TEST(TakeOverTest, WhoTakesOverAsTheArenaComesBeginsAtTheTitle) {
    const TestSaves saves;
    MoodySdk::Use();
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("FreeSail"));
    // The moment matters: the pools are ready, but the match has not yet brought up its own
    // screens.
    ASSERT_TRUE(
        Hand::Wait(10, [] { return PoolHubNetwork::_pExists() && PoolHubNetwork::_pInstance()->_pFinishedInit(); }));
    MoodySdk::Play("another");
    ASSERT_TRUE(Hand::Wait(10, [] { return !ControllerNetworkGame::_pExists(); }));
    EXPECT_TRUE(Hand::WaitFor<ScreenTitleLogin>()) << Facades<ScreenFacade>::Instance()->_pCurrentLocation();
    Game::Stop();
}

// Beside it one would see how the next scene takes the title's place.
TEST_F(TitleFlowTest, TheTitleStandsUntilTheLoadingScreenHidesIt) {
    Game::Start();
    ASSERT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
    bool isHidden = true;
    // One change of scene without the loading screen makes isHidden false for good, since &= never
    // sets it back. The handler holds a reference to this local and is therefore removed before
    // the test ends.
    const Event<>::Handler look = [&] { isHidden &= Hand::IsUp<ScreenLoadingGeneric>(); };
    Scenes::OnChanged.Add(look);
    EXPECT_TRUE(Hand::GoHome());
    Scenes::OnChanged.Remove(look);
    EXPECT_TRUE(isHidden);
}

// The game may have been killed while he looked at his first loot.
TEST(FirstBattleOnceTest, WhoKnowsThePortAndHasNoTrophiesLeftIsNoNewcomer) {
    // His saves name a finished lesson but no trophies, so the lesson alone must lead him to the
    // port.
    const TestSaves saves{TestSaves::WhoKnows("MODFTUE_HOME")};
    Game::Start();
    EXPECT_TRUE(Hand::GoHome()) << Facades<ScreenFacade>::Instance()->_pCurrentLocation();
    Game::Stop();
}

TEST_F(TitleFlowTest, ASceneWithoutATitleLeadsOnAsWell) {
    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    // The loader is made by hand in the port, where no title stands. It must be started before it
    // is updated, and it has to report its end at the first update instead of waiting for a tap.
    TitleSceneLoader& loader = SceneObject::Create("Loader").Add<TitleSceneLoader>();
    loader.OnStartInitialising();
    EXPECT_EQ(loader.OnUpdateInitialising(), InitialisationState::FINISHED);
    ASSERT_TRUE(Hand::WaitFor<ScreenLoadingGeneric>());
    EXPECT_TRUE(Hand::WaitFor<ScreenPlayerHome>());
}

}  // namespace
