/*
 * Drives single screens and the game's own top bar through showing, leaving, layers, depth and the
 * back key, and checks the state after a counted number of frames. Make builds a test screen whose
 * numbers say how many frames it takes to arrive and to leave, Show hands it to the main flow, and
 * Step lets frames pass. TakeHappened returns the log of events and empties it, so a test calls it
 * just before the part that it wants to judge. TopBarTest puts the real bar into the same set-up,
 * and test screens ask for it with wantsBar.
 */
#include "presentation/screens/ScreenBase.h"

#include "Messages.h"
#include "TestScreens.h"
#include "presentation/screens/BackButtonHandler.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"

using testing::ElementsAre;

TEST_F(ScreensTest, ShownAgainWithoutHavingLeft) {
    TestScreen& home = Make("Home", {3, 3});
    Show(home);
    Step(5);
    int completed = 0, shown = 0;
    home._pOnShowComplete.Add([&] { ++shown; });
    // Calls the screen itself and not the facade, so the flow's own handling of repeated requests
    // plays no part here.
    const auto showAgain = [&] { home.ShowScreen(home._pScreenFlow(), false, [&] { ++completed; }); };
    showAgain();
    // A screen that already stands there completes within the call: both the callback and the show
    // event come at once, and its three frames of arriving are not played again.
    EXPECT_TRUE(completed == 1 && shown == 1 && !home._pIsTweening());
    home.ExitScreen(false, false);
    Step(1);
    // One of three leaving frames has passed. The callback still comes at once, but the leaving
    // runs on, so a completed call is no promise that the screen stays.
    showAgain();  // does not stop its leaving
    EXPECT_EQ(completed, 2);
    Step(5);
    EXPECT_FALSE(home._pIsShowing());
}

TEST_F(ScreensTest, LayersFollowTheirScreen) {
    TestScreen &home = Make("Home"), &shop = Make("Shop"), &coins = Make("Coins"), &chat = Make("Chat"),
               &news = Make("News");
    home.SetLayers({coins, chat});
    shop.AddLayer(coins);
    Show(home);
    TakeHappened();
    Show(shop);  // both have the coins: they stay
    EXPECT_THAT(TakeHappened(),
                ElementsAre("Home exit", "Home gone", "Chat exit", "Chat gone", "Shop show", "Shop shown"));
    EXPECT_TRUE(coins._pIsShowing());
    shop.AddLayer(news);
    EXPECT_TRUE(news._pIsShowing());
    // The layers are dropped in the middle of the screen's own exit. Coins and news must still be
    // taken away, although the screen no longer lists them by then.
    shop.onExit = [&] { shop.RemoveAllLayers(); };
    facade->ShowNoScreen(true, false);
    EXPECT_FALSE(coins._pIsShowing() || news._pIsShowing());
    EXPECT_TRUE(shop._pLayers().empty());
}

TEST_F(ScreensTest, LayersMayChangeWhileTheirScreenMoves) {
    TestScreen &home = Make("Home", {0, 5}), &map = Make("Map"), &bar = Make("Bar"), &coins = Make("Coins", {3, 0}),
               &chat = Make("Chat"), &news = Make("News");
    home.SetLayers({bar, chat});
    map.AddLayer(bar);
    // Coins join from within the completion event, before the screen's first layers have been
    // shown, which is why they come ahead of the bar in the log.
    home._pOnShowComplete.Add([&] { home.AddLayer(coins); });
    // The chat is removed while the layers are being shown one after another. Its turn would come
    // after the bar, so it must not appear in the log at all.
    bar.onShow = [&] { home.RemoveLayer(chat); };
    Show(home);
    EXPECT_THAT(TakeHappened(), ElementsAre("Home show", "Home shown", "Coins show", "Bar show", "Bar shown"));
    Step(5);
    Show(map);
    Step(2);
    // Home needs five frames to leave and two have passed. A layer given to a leaving screen must
    // not show, or nobody would take it away again.
    home.AddLayer(news);
    home.RemoveLayer(bar);  // the map has it, too
    Step(5);
    EXPECT_TRUE(map._pIsShowing() && bar._pIsShowing());
    EXPECT_FALSE(news._pIsShowing() || coins._pIsShowing());
}

TEST_F(ScreensTest, DestroyedScreensAreForgotten) {
    TestScreen &old = Make("Home"), &shop = Make("Shop");
    // Both screens are TestScreens, and the one made last answers for the shared base class.
    EXPECT_TRUE(TestScreen::_pInstance() == &shop);
    Destroy(old.Object());
    Game::Step();
    EXPECT_FALSE(facade->FindScreen("Home"));
    EXPECT_TRUE(TestScreen::_pInstance() == &shop);  // another one of the class was destroyed
    // A new one of the exact class takes its place; a second one does not.
    SceneObject &fresh = SceneObject::Create("New"), &second = SceneObject::Create("Second");
    // Make gave the destroyed Home the class NumberedScreen<0>, so this registration checks that
    // the place of that exact class is free again.
    facade->RegisterScreen(fresh.Add<NumberedScreen<0>>());
    EXPECT_EQ(facade->GetScreenInstance<NumberedScreen<0>>()->_pScreenName(), "New");
    Messages messages;
    facade->RegisterScreen(second.Add<NumberedScreen<0>>());
    EXPECT_THAT(messages.texts,
                ElementsAre("[ScreenFacade] Different NumberedScreen<0> singleton already registered!"));
    EXPECT_EQ(facade->GetScreenInstance<NumberedScreen<0>>()->_pScreenName(), "New");
    // The refused singleton is still registered under its name; it merely does not become the
    // instance of its class.
    EXPECT_TRUE(facade->FindScreen("Second"));
}

TEST_F(ScreensTest, ObjectsLieInTheOrderOfTheirDepth) {
    TestScreen &low = Make("Low"), &high = Make("High");
    int told = 0;
    ScreenBase::_pOnScreenDepthChanged.Add([&](ScreenBase&) { ++told; });
    low._pDepth(5);
    high._pDepth(7);
    // Setting the same depth again tells nobody: three more or less equal calls, but two notices.
    high._pDepth(7);
    EXPECT_EQ(told, 2);
    EXPECT_LT(low.transform().Index(), high.transform().Index());
    low._pDepth(9);
    EXPECT_GT(low.transform().Index(), high.transform().Index());
    Show(low);
    // The canvas has taken the depth as its sorting order once the screen shows.
    EXPECT_EQ(low._pCanvas()->SortingOrder(), 9);
}

TEST_F(ScreensTest, ThePartThatNothingCovers) {
    Screen::SetSize(1000, 500);
    Screen::SetSafeArea({100, 0, 800, 400});
    Game::Step();
    assets.Write("templates/Safe.json",
                 R"({ "rect": {}, "components": [ { "TestScreen": { "_screenSafeRect": "#safe" } } ],
        "children": [ { "id": "safe", "rect": {} } ] })");
    const auto safe = facade->LoadScreenTemplate(Resources::Load<ScreenBase>("Safe"));
    facade->ShowScreen(safe, false, false);
    // The safe area is given as x, y, width and height in pixels, the anchors as shares of the
    // screen: 100 / 1000 = 0.1 on the left, (100 + 800) / 1000 = 0.9 on the right, 400 / 500 = 0.8
    // at the top.
    EXPECT_EQ(safe->_pScreenSafeRect()->Anchors(), (Vec4{0.1f, 0, 0.9f, 0.8f}));
    Screen::SetSafeArea({0, 0, 1000, 500});  // the phone is turned
    Step(2);
    EXPECT_EQ(safe->_pScreenSafeRect()->Anchors(), (Vec4{0, 0, 1, 1}));
}

TEST(ScreenUtilitiesTest, ColoursAndNames) {
    const std::vector<Colour> colours{{0, 0, 0}, {1, 1, 1}};
    // A plain blend from black to white would give 0.75 here. The expected grey fits a ring of
    // colours: 0.75 * 2 colours = 1.5, half way from the second one back to the first.
    EXPECT_EQ(ScreenBase::GetColourFromArray(colours, 0.75f), (Colour{0.5f, 0.5f, 0.5f}));
    EXPECT_EQ(ScreenBase::GetColourFromArray(colours, 0.25f), (Colour{0.5f, 0.5f, 0.5f}));
    // A share above 1 gives the default colour and is neither clamped nor wrapped.
    EXPECT_EQ(ScreenBase::GetColourFromArray(colours, 1.5f), Colour());
    EXPECT_EQ(ScreenBase::formatCamelCaseForDebug("screenPlayerHome2"), "Screen Player Home 2");
}

// ---- the game's own screens ----

struct TopBarTest : ScreensTest {
    TopBarTest() {
        SceneObject& object = SceneObject::Create("ScreenLayerFrontEndCommon", &canvas->Object());
        // Switched off before the component is added, so that the bar starts hidden and shows only
        // when a screen wants it.
        object.SetActive(false);
        bar = object.Add<ScreenLayerFrontEndCommon>();
        facade->RegisterScreen(bar);
    }
    Ref<ScreenLayerFrontEndCommon> bar;
};

TEST_F(TopBarTest, FollowsTheLatestScreenThatWantsIt) {
    TestScreen &home = Make("Home"), &loadout = Make("Loadout"), &question = Make("Question");
    home.wantsBar = loadout.wantsBar = true;
    Show(home);
    EXPECT_TRUE(bar->_pIsShowing());
    Show(loadout);
    EXPECT_TRUE(bar->_pIsShowing());
    TakeHappened();
    facade->ShowPreviousScreen();
    EXPECT_TRUE(bar->_pIsShowing());
    // The bar stays up when going back, yet the screen that now owns it must be told again,
    // because the bar last served another one.
    EXPECT_THAT(TakeHappened(), testing::Contains("Home bar"));
    facade->ShowPopupOverlay(question);
    // The pop-up does not want the bar, so it hides although Home below still does. Ending the
    // pop-up's flow gives it back to Home.
    EXPECT_FALSE(bar->_pIsShowing());
    question.EndFlow();
    EXPECT_TRUE(bar->_pIsShowing());
    EXPECT_THAT(TakeHappened(), testing::Contains("Home bar"));
    facade->ShowNoScreen(true, false);
    EXPECT_FALSE(bar->_pIsShowing());
}

TEST_F(TopBarTest, StaysFromOneScreenThatWantsItToTheNext) {
    // Leaving takes the bar five frames, so an exit between two screens that both want it would be
    // noticed and counted.
    bar->Object().Add<FrameTweener>().framesOut = 5;
    TestScreen &home = Make("Home", {0, 3}), &loadout = Make("Loadout", {0, 3}), &plain = Make("Plain");
    home.wantsBar = loadout.wantsBar = true;
    Show(home);
    int exits = 0;
    bar->_pOnExitScreen.Add([&] { ++exits; });
    Show(loadout);
    Step(10);
    facade->ShowPreviousScreen();
    Step(10);
    EXPECT_TRUE(bar->_pIsShowing());
    EXPECT_EQ(exits, 0);
    // Wanted again while it leaves.
    Show(plain);
    Step(5);
    // After five steps the bar has begun to leave but is not gone. The next request therefore
    // meets it half way and has to turn it round.
    EXPECT_EQ(exits, 1);
    EXPECT_TRUE(bar->_pIsTweening());
    Show(home);
    Step(10);
    EXPECT_TRUE(bar->_pIsShowing());
}

TEST_F(ScreensTest, TheBackKeyGoesToTheUppermostScreen) {
    SceneObject::Create("Events").Add<BackButtonHandler>();
    TestScreen &home = Make("Home"), &shop = Make("Shop", {3, 0}), &popup = Make("Popup", {3, 0});
    popup._pDepth(5);
    Show(home);
    Show(shop);
    // A press and its release, then two frames. That is shorter than the three frames in which the
    // shop and the pop-up arrive, so a press right after showing them finds them moving.
    const auto press = [] {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        Step(2);
    };
    press();
    EXPECT_TRUE(shop._pIsShowing());  // it still moves
    Step(5);
    facade->ShowPopupOverlay(popup);
    press();
    EXPECT_TRUE(shop._pIsShowing() && popup._pIsShowing()) << "it arrives, and the key is not meant for what is below";
    Step(5);
    press();
    EXPECT_TRUE(shop._pIsShowing() && !popup._pIsShowing());
    press();
    EXPECT_TRUE(home._pIsShowing() && !shop._pIsShowing());
    // Home is the first screen, with nothing before it, so the key leaves it where it is.
    press();
    EXPECT_TRUE(home._pIsShowing());
}
