// Pop-ups and loading screens, made from their templates.
#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerGameRules.h"
#include "match/NetworkConnectionManagerProject.h"
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "runtime/services/ReachabilityChecker.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLoadingWithCancel.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/frontend/ScreenWallOfTextPopup.h"
#include "ui/hud/ScreenLayerTeamBoards.h"

namespace {

struct PopupsTest : testing::Test {
    PopupsTest() {
        Game::Start();
        Game::RunFor(1.5f);
    }
    ~PopupsTest() override { Game::Stop(); }

    static ScreenFacade& Screens() { return *Facades<ScreenFacade>::Instance(); }
    // A failed ASSERT leaves this function but not the test that called it, so the test goes on
    // with a popup that is not there.
    static void Open(const Ref<ScreenBase>& popup) {
        Screens().ShowPopupOverlay(popup);
        Game::RunFor(0.4f);
        ASSERT_TRUE(popup->_pIsShowing());
    }

    TestSaves saves;
};

// The answers are gathered in one string, so that it shows their order and whether one came twice.
// Ask may run in the constructor's body because all members are built by then.
struct QuestionTest : PopupsTest {
    QuestionTest() : question(*ScreenYesNoPopup::_pInstance()) { Ask(); }
    void Ask() {
        question.Configure(
            "Quit?", [this] { answers += "yes "; }, [this] { answers += "no "; });
        Open(question);
    }
    ScreenYesNoPopup& question;
    std::string answers;
};

// The first button decides and the second is ignored. The answer is held back until the popup has
// left, so the string is still empty right after both presses.
TEST_F(QuestionTest, TheAnswerCountsOnceThePopupHasGone) {
    question.OnBtnNo();
    question.OnBtnYes();  // too late
    EXPECT_EQ(answers, "");
    Game::RunFor(0.3f);
    EXPECT_EQ(answers, "no ");
    Ask();
    question.OnBtnYes();
    Game::RunFor(0.3f);
    EXPECT_EQ(answers, "no yes ");
}

// However the popup is closed, neither callback may run, for nobody has chosen. Asking again at
// the end of each round gives the next one an open question.
TEST_F(QuestionTest, ClosedFromOutsideItAnswersNothing) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"its flow ends", [&] { question.EndFlow(); }},
        {"the loading screen comes", [] { Screens().ShowScreen("ScreenLoadingGeneric"); }},
        {"the service's menu opens",
         [] { Vistrel::VistrelEventSenderImpl::AddVistrelEvent(R"({ "eventId": "onVistrelUiVisible" })"); }}};
    for (const auto& [name, close] : cases) {
        close();
        Game::RunFor(0.5f);
        EXPECT_FALSE(question._pIsShowing()) << name;
        EXPECT_EQ(answers, "") << name;
        Ask();
    }
}

TEST_F(QuestionTest, TheAnswerBelongsToTheQuestionThatWasAsked) {
    question.OnBtnYes();
    Game::RunFor(0.1f);
    // At 0.1 seconds the popup is still leaving and the first answer has not been given. The new
    // question must not take it over, or a "yes" to quitting would spend the gems.
    question.Configure(
        "Spend 100 gems?", [this] { answers += "spent "; }, nullptr);
    Game::RunFor(0.3f);
    EXPECT_EQ(answers, "yes ");

    ScreenConnectionLostPopup& notice = *ScreenConnectionLostPopup::_pInstance();
    notice.Configure("Lost", [this] { answers += "dismissed "; });
    Open(notice);
    notice.OnBtnOk();
    // The same rule holds for the notice: the callback that was set when Ok was pressed is the one
    // that runs.
    notice.Configure("Lost again", [this] { answers += "too early "; });
    Game::RunFor(0.3f);
    EXPECT_EQ(answers, "yes dismissed ");
}

TEST_F(PopupsTest, ScreensComeAndGoWhileTheGameStandsStill) {
    // With the scale at zero, anything that runs on the game's scaled time stands still. Popups
    // and screens must come and go nevertheless, or a paused game could never be left.
    Time::SetScale(0);
    for (const Ref<ScreenBase>& popup :
         {Ref<ScreenBase>(ScreenYesNoPopup::_pInstance()), Ref<ScreenBase>(ScreenConnectionLostPopup::_pInstance())}) {
        Open(popup);
        EXPECT_FALSE(popup->_pIsTweening());
        popup->EndFlow();
        Game::RunFor(0.3f);
        EXPECT_FALSE(popup->_pIsShowing());
    }
    bool hasArrived = false;
    // The callback tells that the screen has fully arrived, which must happen at scale zero too.
    Screens().ShowScreen("ScreenLoadingGeneric", false, true, [&] { hasArrived = true; });
    Game::RunFor(1);  // and the screen before it leaves
    EXPECT_TRUE(hasArrived);
    // The scale is static and not part of the fixture, so it is put back by hand.
    Time::SetScale(1);
}

TEST_F(PopupsTest, ALostConnectionIsToldOnceAndThenDismissed) {
    ScreenConnectionLostPopup& popup = *ScreenConnectionLostPopup::_pInstance();
    int told = 0, dismissed = 0;
    ScreenConnectionLostPopup::_OnLineLost.Add([&] { ++told; });
    popup.Configure("Lost", [&] { ++dismissed; });
    Open(popup);
    // The event is raised as the popup opens and not by the button, while the callback waits until
    // the popup has gone.
    EXPECT_EQ(told, 1);
    popup.OnBtnOk();
    EXPECT_EQ(dismissed, 0);
    Game::RunFor(0.3f);
    EXPECT_EQ(dismissed, 1);
}

// ---- the credits ----

struct CreditsTest : PopupsTest {
    // Thirty lines make the text longer than its view, so that there is something to scroll. The
    // time is taken at the showing, before the first 0.2 seconds run, and later sums count from
    // there.
    CreditsTest() : credits(*ScreenWallOfTextPopup::_pInstance()) {
        std::string names;
        for (int i = 0; i < 30; ++i) names += "A sailor\n";
        credits.SetText("Credits", names);
        Screens().ShowPopupOverlay(credits);
        begin = Time::Now();
        Game::RunFor(0.2f);
    }
    // How far the text has moved; it grows as the credits run.
    float Place() const { return credits.Object().GetBelow<ScrollView>()->Content()->AnchoredPosition().y; }
    // Gives up 60 seconds after the showing, so that credits which stay open fail a comparison
    // instead of holding up the tests for ever.
    double SecondsUntilGone() const {
        while (credits._pIsShowing() && Time::Now() < begin + 60) Game::Step();
        return Time::Now() - begin;
    }
    ScreenWallOfTextPopup& credits;
    double begin;
};

TEST_F(CreditsTest, TheyScrollByThemselvesAndClose) {
    // This look falls at 0.2 + 1.1 = 1.3 seconds, just before the start at 1.375. The next two lie
    // one second apart in full motion and give the speed of 180 a second.
    Game::RunFor(1.1f);
    EXPECT_EQ(Place(), 0);
    Game::RunFor(1);
    const float before = Place();
    Game::RunFor(1);
    EXPECT_NEAR(Place() - before, 180, 4);
    const RectangleTransform& content = *credits.Object().GetBelow<ScrollView>()->Content();
    const float length = content.GetRect().height -
                         credits.Object().GetBelow<ScrollView>()->Object().Get<RectangleTransform>()->GetRect().height;
    // The length is the part of the text that does not fit the view. If it were 360, scrolling
    // would take 360 / 180 = 2 seconds, and all would be over after 1.375 + 2 + 0.5 + 0.2 = 4.075.
    EXPECT_NEAR(SecondsUntilGone(), 1.375 + length / 180 + 0.5 + 0.2, 0.15);
}

TEST_F(CreditsTest, AFingerHoldsThem) {
    Game::RunFor(2);
    Input::InjectTouch(1, {5, 5}, TouchPhase::Began);
    // One step lets the touch take effect before the place is noted; otherwise the text could
    // still move a little afterwards.
    Game::Step();
    const float held = Place();
    Game::RunFor(3);
    EXPECT_EQ(Place(), held);
    Input::InjectTouch(1, {5, 5}, TouchPhase::Ended);
    Game::RunFor(0.5f);
    EXPECT_GT(Place(), held);
    // The back button is pressed again while the credits are already closing. Each press must
    // still count as handled, or it would pass on to whatever lies beneath.
    for (int press = 0; press < 3; ++press) {
        bool isHandled = false;
        credits.NotifyDeviceBackButtonPressed(isHandled);
        EXPECT_TRUE(isHandled);
    }
    Game::RunFor(0.3f);
    EXPECT_FALSE(credits._pIsShowing());
}

// ---- loading screens ----

TEST_F(PopupsTest, ARequestForNoTipHoldsOnce) {
    ScreenLoadingGeneric& loading = *ScreenLoadingGeneric::_pInstance();
    loading.ConfigureLoadingScreen(false);
    // The wish holds for the first showing alone, so the next two have a tip again without being
    // configured.
    for (const bool hasTip : {false, true, true}) {
        Screens().ShowScreen(loading);
        Game::RunFor(0.5f);
        EXPECT_EQ(loading._pIsTipVisible(), hasTip);
        bool isHandled = false;
        loading.NotifyDeviceBackButtonPressed(isHandled);
        EXPECT_TRUE(isHandled && loading._pIsShowing());
        // The screen is still showing right after this call and needs some time to leave, hence
        // the half second before the next round.
        Screens().ShowNoScreen(false, false);
        EXPECT_TRUE(loading._pIsShowing());
        Game::RunFor(0.5f);
    }
}

TEST_F(PopupsTest, WhoeverLeavesABattleAtOnceLeavesTheBoardsOfItsTeams) {
    // The boards are an overlay like the popups, so showing another screen must take them away
    // without a call of their own.
    ScreenLayerTeamBoards& boards = *ScreenLayerTeamBoards::_pInstance();
    const auto& rules = ControllerGameRules::_pInstance()->GetRules("CaptureTheFlag");
    boards.Configure(*rules._rules, std::vector<TeamBoard::Players>(2), 10);
    Open(boards);
    Screens().ShowScreen("ScreenLoadingGeneric");
    Game::RunFor(0.5f);
    EXPECT_FALSE(boards._pIsShowing());
}

TEST_F(PopupsTest, TheLoadingScreenMakesWayForTheConnectingOne) {
    SceneObject& object = SceneObject::Create("ScreenMpFrontEnd", &Screens()._pMainCanvas()->Object());
    // Switched off before the component is added and the screen registered, so that it is not seen
    // until it is opened.
    object.SetActive(false);
    const Ref<ScreenMpFrontEnd> connecting = object.Add<ScreenMpFrontEnd>();
    Screens().RegisterScreen(connecting);
    Screens().ShowScreen("ScreenLoadingGeneric");
    Game::RunFor(0.5f);
    Open(connecting);
    // Without the connecting screen, the loading screen still shows right after this call, as the
    // test of the tips has it. Here it must be gone at once.
    Screens().ShowNoScreen(false, false);
    EXPECT_FALSE(ScreenLoadingGeneric::_pInstance()->_pIsShowing());
}

TEST_F(PopupsTest, AChangeToTheSeaCanBeCalledOff) {
    SceneObject::Create("internet").Add<ReachabilityChecker>();
    auto& connection = SceneObject::Create("connection").Add<NetworkConnectionManagerProject>();
    connection.RequestConnectToServer();
    ScreenLoadingSeaFromIsland& loading = *ScreenLoadingSeaFromIsland::_pInstance();
    Screens().ShowScreen(loading);
    Game::RunFor(0.5f);
    const Transform& wheel = SceneObject::FindByName("Wheel")->transform();
    // At scale zero the wheel must turn all the same, for the waiting is real: 135 degrees in half
    // a second, or 270 in a whole one. DeltaAngle takes the shorter way round, so from 30 to 255
    // gives -135 and not 225.
    Time::SetScale(0);
    const float before = wheel.LocalEuler().z;
    Game::RunFor(0.5f);
    EXPECT_NEAR(DeltaAngle(before, wheel.LocalEuler().z), -135, 6);
    Time::SetScale(1);
    // A press that something else has already handled is left alone, so the connection stands. The
    // second press comes unhandled: the screen takes it, cuts the connection and goes back to the
    // title.
    bool isHandled = true;
    loading.NotifyDeviceBackButtonPressed(isHandled);
    EXPECT_TRUE(Rooms::IsConnected());
    isHandled = false;
    // Listening begins after the first press, so the message about the scene can come from the
    // second alone.
    Messages messages;
    loading.NotifyDeviceBackButtonPressed(isHandled);
    EXPECT_TRUE(isHandled);
    EXPECT_FALSE(Rooms::IsConnected());
    EXPECT_THAT(messages.texts, testing::Contains(testing::HasSubstr("Load Scene Recieved: TitleScreen3D")));
}

}  // namespace
