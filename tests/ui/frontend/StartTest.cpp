// The game as the player starts it: the real scene with its real start-up jobs.
#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/DefaultSceneLoader.h"
#include "engine/core/InitialisationFacade.h"
#include "engine/core/ViewExtensions.h"
#include "persistence/SaveSlotFacade.h"
#include "platform/streaming/VistrelFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "tutorial/ControllerTitleFlow.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLoadingWithCancel.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/frontend/ScreenSplash.h"
#include "ui/frontend/ScreenTitleLogin.h"

namespace {

// Starts the game for each test and counts two events of the title screen: its fade-in being
// complete and the player going on. The handlers are added before the game starts, so that nothing
// early is missed. Saves and messages are members, so they exist before the constructor's body
// runs and outlive the stop in the destructor.
struct StartTest : testing::Test {
    StartTest() {
        ScreenTitleLogin::_OnSequenceComplete.Add([this] { ++fadeIns; });
        ScreenTitleLogin::_OnUserContinue.Add([this] { ++continues; });
        Game::Start();
    }
    ~StartTest() override {
        // The game stops first, so that problems reported while it shuts down are still among the
        // messages checked below. The handlers hold a pointer to this fixture and must be gone
        // before it is destroyed.
        Game::Stop();
        ScreenTitleLogin::_OnSequenceComplete.Clear();
        ScreenTitleLogin::_OnUserContinue.Clear();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }

    // Asks before each step, so a condition that already holds costs no frame. The time is counted
    // in steps of a sixtieth, so 10 seconds allow about 600 of them. The condition is asked once
    // more at the end and should therefore change nothing itself.
    static bool StepUntil(const std::function<bool()>& isSo, float seconds = 10) {
        for (; seconds > 0 && !isSo(); seconds -= 1 / 60.f) Game::Step();
        return isSo();
    }
    template <class T>
    static bool IsShowing() {
        // A screen that has no instance yet counts as not showing, so tests may ask before it is
        // created.
        return T::_pInstance() && T::_pInstance()->_pIsShowing();
    }
    static void Tap(Vec2 place = {10, 10}) {
        Input::InjectTap(place);
        Game::RunFor(0.1f);
    }
    static void PressBack() {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        Game::RunFor(0.5f);
    }
    static void PressButton(const std::string& name) {
        // The tap goes to the middle of the button on the screen, not straight to its handler, so
        // something lying over the button would be noticed.
        const auto* button = SceneObject::FindByName(name)->Get<RectangleTransform>();
        Tap(Extensions::GetScreenSpaceRect(*button).Centre());
        Game::RunFor(0.5f);
    }
    void GoToTitle() {
        // Waits for exactly one fade-in, so a test that comes here a second time must set the
        // counter back to 0 first.
        ASSERT_TRUE(StepUntil([this] { return fadeIns == 1; }, 12));
    }

    TestSaves saves;
    Messages messages;
    int fadeIns = 0, continues = 0;
};

TEST_F(StartTest, TheLogosLeadToTheTitleWhateverThePlayerDoes) {
    ASSERT_TRUE(StepUntil(&IsShowing<ScreenSplash>, 1));
    const double begin = Time::Now();
    TovakEngine::VistrelFacade::_OnLoggedInProfileChanged();  // the progress has come late from the service
    while (Time::Now() < begin + 7) Tap();
    EXPECT_FALSE(IsShowing<ScreenTitleLogin>());
    ASSERT_TRUE(StepUntil(&IsShowing<ScreenTitleLogin>));
    EXPECT_NEAR(Time::Now() - begin, 7.1, 0.05);
    Game::RunFor(0.5f);
    EXPECT_FALSE(IsShowing<ScreenSplash>());
    // The first tap only shows everything at once.
    Tap();
    // The tap completed the fade-in but did not lead on: going on takes another tap.
    EXPECT_EQ(fadeIns, 1);
    EXPECT_EQ(continues, 0);
}

TEST_F(StartTest, AllOfItComesBackWhenTheGameStartsAgain) {
    GoToTitle();
    TovakEngine::SaveSlotFacade::SetInt("coins", 250);
    Game::Stop();
    // Without this the counter would reach 2 on the second start, and the wait for the title would
    // fail.
    fadeIns = 0;
    Game::Start();
    GoToTitle();
    const auto sources = SceneObject::FindAll<AudioSource>();
    EXPECT_TRUE(std::any_of(sources.begin(), sources.end(), [](AudioSource* source) { return source->IsPlaying(); }));
    const auto realTime = Game::RealTime();  // as the disk has it
    // The saved number may arrive some time after the title, so it is waited for and not read just
    // once.
    EXPECT_TRUE(StepUntil([] { return TovakEngine::SaveSlotFacade::GetInt("coins") == 250; }));
    // One tap is enough here, because the fade-in was already complete when the title was reached.
    Tap();
    EXPECT_EQ(continues, 1);
}

TEST_F(StartTest, KeysTapTheTitle) {
    for (const Key key : {Key::Space, Key::Enter}) {  // one shows everything at once, the other leads on
        // On the second pass the title should still be there, so this returns at once; it also
        // proves that the first key did not leave it.
        ASSERT_TRUE(StepUntil(&IsShowing<ScreenTitleLogin>));
        Game::RunFor(0.5f);
        Input::InjectKey(key, true);
        Input::InjectKey(key, false);
        Game::RunFor(0.1f);
    }
    EXPECT_EQ(fadeIns, 1);
    EXPECT_EQ(continues, 1);
}

TEST_F(StartTest, ATapEndsTheStartUpBehindTheLoadingScreen) {
    GoToTitle();
    Game::RunFor(11);  // the player looks at the ship
    // Even after this long wait the start-up jobs are unfinished; it is going on from the title
    // that lets them end, within 0.3 seconds.
    EXPECT_FALSE(InitialisationFacade::_pInstance()->_pHasFinished());
    Tap();
    Tap();
    // Two taps came, yet the player goes on only once.
    EXPECT_EQ(continues, 1);
    Game::RunFor(0.3f);
    EXPECT_TRUE(InitialisationFacade::_pInstance()->_pHasFinished());
    ASSERT_TRUE(StepUntil(&IsShowing<ScreenPlayerHome>));
    EXPECT_FALSE(IsShowing<ScreenTitleLogin>());
}

TEST_F(StartTest, TapsWhileTheLogosStillLeaveDoNotKeepTheTitle) {
    ASSERT_TRUE(StepUntil(&IsShowing<ScreenTitleLogin>));
    // Taps begin in the very frame the title appears and follow each other every 0.04 seconds,
    // until one of them counts as going on.
    while (continues == 0) {
        Input::InjectTap({10, 10});
        Game::RunFor(0.04f);
    }
    ASSERT_TRUE(StepUntil(&IsShowing<ScreenPlayerHome>));
    EXPECT_FALSE(IsShowing<ScreenTitleLogin>());
}

TEST_F(StartTest, TheBackKeyAsksWhetherToQuit) {
    GoToTitle();
    // The question can be declined in two ways, by the back key again or by its button, and both
    // must lead back to the title.
    for (const char* way : {"back key", "No"}) {
        PressBack();
        ASSERT_TRUE(IsShowing<ScreenYesNoPopup>());
        if (std::string_view(way) == "No") PressButton("No");
        else PressBack();
        EXPECT_FALSE(IsShowing<ScreenYesNoPopup>()) << way;
        EXPECT_TRUE(IsShowing<ScreenTitleLogin>()) << way;
    }
    EXPECT_EQ(continues, 0);
    PressBack();
    PressButton("Yes");
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(StartTest, TheNextScreenMayBeThereBeforeTheLoadingScreen) {
    GoToTitle();
    Destroy(SceneObject::Find<ControllerTitleFlow>());  // it would wait for the loading screen
    Tap();
    Tap();
    EXPECT_EQ(continues, 1);
    // With the title's flow destroyed, nothing else brings up a following screen, so the test
    // shows one itself. The title must give way to it and the start-up must still finish.
    const Ref<ScreenBase> next = ScreenLoadingSeaFromIsland::_pInstance();
    Facades<ScreenFacade>::Instance()->ShowScreen(next, true, false);
    Game::RunFor(1);
    EXPECT_TRUE(next->_pIsShowing());
    EXPECT_FALSE(IsShowing<ScreenTitleLogin>() || IsShowing<ScreenLoadingGeneric>());
    EXPECT_TRUE(InitialisationFacade::_pInstance()->_pHasFinished());
    EXPECT_TRUE(DefaultSceneLoader::ClearScene(true));
}

}  // namespace
