/*
 * Checks how flows pass from one screen to the next: the order of leaving and arriving, requests
 * that cut into a running transition, pop-ups beside the main flow, and callbacks that ask for
 * more. Make's values are the frames in, the frames out, whether others wait for its tweeners, and
 * whether it arrives over the old screen. Show asks the main flow, while ShowPopupOverlay takes
 * another flow that lasts until EndFlow. Step counts are chosen to stop inside a given stage, so
 * changing a frame count or a step can move a test into another stage.
 */
#include "Messages.h"
#include "TestScreens.h"
#include "runtime/interface/InterfaceWalk.h"

using testing::ElementsAre;

TEST_F(ScreensTest, WithoutTweenersAllIsDoneWithinTheCall) {
    TestScreen &home = Make("Home"), &shop = Make("Shop");
    int completed = 0;
    Show(home, [&] { ++completed; });
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(facade->_pCurrentScreen() == &home);
    Show(shop);
    EXPECT_THAT(TakeHappened(),
                ElementsAre("Home show", "Home shown", "Home exit", "Home gone", "Shop show", "Shop shown"));
    EXPECT_FALSE(home.Object().IsActive());
    facade->ShowPreviousScreen([&] { ++completed; });
    EXPECT_TRUE(home.Object().IsActive());
    // Even a request that changes nothing is answered, so a caller who waits for the callback
    // never hangs.
    facade->ShowPreviousScreen([&] { ++completed; });  // nothing to go back to
    EXPECT_EQ(completed, 3);
    EXPECT_TRUE(facade->_pCurrentScreen() == &home);
}

TEST_F(ScreensTest, TheNewScreenWaitsForBlockingTweenersOnly) {
    TestScreen &home = Make("Home", {0, 4}), &shop = Make("Shop", {3, 5, false}), &map = Make("Map");
    Show(home);
    Show(shop);
    TakeHappened();
    Step(3);
    EXPECT_TRUE(home._pIsTweening() && facade->_pIsAnyScreenTweening());
    // The log was emptied after Home began to leave. Nothing new may appear while its four frames
    // run, since the shop has to wait for them.
    EXPECT_THAT(happened, ElementsAre());
    Step(2);
    EXPECT_THAT(TakeHappened(), ElementsAre("Home gone", "Shop show"));
    Step(5);
    EXPECT_THAT(TakeHappened(), ElementsAre("Shop shown"));
    EXPECT_TRUE(facade->_pCurrentScreen() == &shop);
    Show(map);
    Step(2);
    // The shop's tweeners do not block, so the map arrives at once while the shop still has most
    // of its five leaving frames before it.
    EXPECT_THAT(TakeHappened(), ElementsAre("Shop exit", "Map show", "Map shown"));
    Step(5);
    EXPECT_THAT(TakeHappened(), ElementsAre("Shop gone"));
}

TEST_F(ScreensTest, PopupsHaveFlowsOfTheirOwn) {
    TestScreen& home = Make("Home");
    std::vector<TestScreen*> popups;
    for (int i = 0; i < 4; ++i) {
        popups.push_back(&Make("Popup" + ToText(i)));
        // Different depths, so that the current screen and the order of names in the location are
        // settled by depth.
        popups.back()->_pDepth(10 + i);
    }
    Show(home);
    std::string ended;
    const auto open = [&](int i) {
        facade->ShowPopupOverlay(*popups[i], nullptr, [&ended, i] { ended += ToText(i); });
    };
    for (int i = 0; i < 3; ++i) open(i);
    EXPECT_TRUE(facade->_pCurrentScreen() == popups[2]);
    EXPECT_EQ(facade->_pCurrentLocation(), "Home.Popup0.Popup1.Popup2");
    {
        Messages messages;
        // Both refused calls pass a callback as well. It must never run, which the string of ended
        // flows proves further down.
        open(3);  // there are flows for three
        open(1);
        EXPECT_THAT(messages.texts, ElementsAre("ScreenFacade: ShowPopupOverlay: Failed to create new flow",
                                                "ScreenFacade: ShowPopupOverlay: Screen already showing: Popup1 "
                                                "(NumberedScreen<2>)"));
    }
    popups[1]->EndFlow();
    open(3);
    // The flow that once showed this pop-up now belongs to number 3. Ending it by way of the old
    // screen must not close the new one.
    popups[1]->EndFlow();  // too late: its flow shows another one
    EXPECT_TRUE(popups[3]->_pIsShowing());
    for (const int i : {3, 0, 2}) popups[i]->EndFlow();
    // A second end for the same pop-up adds nothing. The string reads 1, then 3, 0 and 2, one
    // entry for each flow that really ended.
    popups[2]->EndFlow();
    EXPECT_EQ(ended, "1302");
    EXPECT_FALSE(facade->_pMoreThanOneFlowActive());
    EXPECT_TRUE(facade->_pCurrentScreen() == &home);
}

// ---- requests while a transition runs ----

TEST_F(ScreensTest, OfEqualScreensTheOneOpenedLastLiesOnTop) {
    // Canvases come in drawing order, so the last one lies on top.
    const auto uppermost = [] { return InterfaceWalk::CanvasesInOrder().back()->Object().Name; };
    TestScreen &home = Make("Home"), &map = Make("Map"), &chest = Make("Chest", {2, 2}), &offer = Make("Offer", {2, 2});
    Show(home);
    // Both orders are played, so that neither the order of creation nor the place among the
    // objects can explain the result. In the first round the chest opens first and the offer
    // second.
    for (TestScreen* second : {&offer, &chest}) {
        TestScreen& first = second == &offer ? chest : offer;
        facade->ShowPopupOverlay(first);
        Step(5);
        facade->ShowPopupOverlay(*second);
        EXPECT_EQ(uppermost(), second->Object().Name) << "as it arrives";
        Step(5);
        // The rounds alternate between map and home, so the main flow really changes below the
        // pop-ups each time; that must not disturb their order.
        Show(second == &offer ? map : home);  // below them
        EXPECT_EQ(uppermost(), second->Object().Name);
        EXPECT_EQ(facade->_pCurrentScreen(), second);
        second->EndFlow();
        EXPECT_EQ(uppermost(), second->Object().Name) << "as it leaves";
        Step(5);
        EXPECT_EQ(uppermost(), first.Object().Name);
        first.EndFlow();
        Step(5);
    }
}

TEST_F(ScreensTest, ARequestWhileTheOldScreenLeavesRedirects) {
    TestScreen &home = Make("Home", {0, 5}), &shop = Make("Shop"), &map = Make("Map"), &bar = Make("Bar", {0, 2});
    home.AddLayer(bar);
    Show(home);
    std::string completed;
    Show(shop, [&] { completed += "shop"; });
    // Three frames are enough for the bar, which leaves in two, but not for Home, which needs
    // five. The redirect comes while the old screen still leaves.
    Step(3);
    Show(map, [&] { completed += "map"; });
    Step(5);
    // The shop's callback is dropped and not called late: only the last request is answered.
    EXPECT_EQ(completed, "map");
    EXPECT_TRUE(map._pIsShowing() && !shop._pIsShowing() && !home._pIsShowing());
    facade->ShowPreviousScreen();
    EXPECT_TRUE(home._pIsShowing() && bar._pIsShowing());
    // Back to the very screen that leaves: its layers come back, too.
    Show(map);
    Step(3);
    // The bar is already gone while its screen still moves, so turning back to Home has to show
    // the bar anew.
    EXPECT_FALSE(bar._pIsShowing());
    Show(home);
    Step(5);
    EXPECT_TRUE(home._pIsShowing() && bar._pIsShowing() && !map._pIsShowing());
}

TEST_F(ScreensTest, LayersLeaveOnceWhereverItGoes) {
    TestScreen &home = Make("Home", {0, 5}), &shop = Make("Shop"), &map = Make("Map"), &bar = Make("Bar", {0, 4}),
               &coins = Make("Coins", {0, 4});
    home.SetLayers({bar, coins});
    shop.AddLayer(coins);
    Show(home);
    TakeHappened();
    Show(shop);
    Step(2);
    // The coins stay for now, because the shop that is to come has them, too.
    EXPECT_THAT(TakeHappened(), ElementsAre("Home exit", "Bar exit"));
    Show(map);
    // The map has no coins, so the new target sends them off. The bar is already leaving and must
    // not be told a second time.
    EXPECT_THAT(TakeHappened(), ElementsAre("Coins exit"));
    Step(10);
    Show(home);
    TakeHappened();
    // The redirect now comes from inside Home's own exit, before its layers have been dealt with.
    // They must still leave once each.
    home.onExit = [&] { Show(map); };
    Show(shop);
    EXPECT_THAT(TakeHappened(), ElementsAre("Home exit", "Bar exit", "Coins exit"));
}

TEST_F(ScreensTest, ARequestWhileTheNewScreenArrivesHidesIt) {
    TestScreen &home = Make("Home"), &shop = Make("Shop", {5, 5}), &map = Make("Map");
    Show(home);
    std::string completed;
    Show(shop, [&] { completed += "shop"; });
    Step(2);
    Show(map, [&] { completed += "map"; });
    // The map does not wait for the shop's five leaving frames: a screen that is cut off while it
    // arrives is hidden at once.
    EXPECT_EQ(completed, "map");
    EXPECT_FALSE(shop._pIsShowing());
    Step(10);
    EXPECT_EQ(completed, "map");
    facade->ShowPreviousScreen();
    EXPECT_TRUE(home._pIsShowing());  // the one that never arrived is no place to go back to
}

TEST_F(ScreensTest, ArrivesOverTheOldScreenAndLeavesFromOverIt) {
    TestScreen &home = Make("Home", {0, 2}), &sheet = Make("Sheet", {3, 3, true, true});
    Show(home);
    TakeHappened();
    Show(sheet);
    Step(4);
    // The order is turned round for a sheet: it arrives completely in three frames, and only then
    // does Home begin to leave.
    EXPECT_THAT(TakeHappened(), ElementsAre("Sheet show", "Sheet shown", "Home exit"));
    Step(2);
    EXPECT_THAT(TakeHappened(), ElementsAre("Home gone"));
    facade->ShowPreviousScreen();
    Step(6);
    // Going back mirrors this. Home is shown underneath first, and the sheet leaves from above it.
    EXPECT_THAT(TakeHappened(), ElementsAre("Home show", "Home shown", "Sheet exit", "Sheet gone"));
    // Not over itself: it would leave last.
    Show(sheet);
    Step(10);
    // With the usual order of a sheet, arriving first and leaving second, the same screen would
    // end up hidden. Asked for itself, it must still show at the end.
    Show(sheet);
    Step(10);
    EXPECT_TRUE(sheet._pIsShowing());
}

TEST_F(ScreensTest, AScreenOverWhichAnotherWasToArriveLeavesForTheNextOne) {
    TestScreen &home = Make("Home"), &sheet = Make("Sheet", {3, 3, true, true}), &map = Make("Map"), &bar = Make("Bar"),
               &coins = Make("Coins");
    home.AddLayer(bar);
    sheet.SetLayers({bar, coins});
    Show(home);
    Show(sheet);
    Step(1);
    // Home has not begun to leave, as the sheet is still arriving over it. So Home just stays, and
    // of the layers the shared bar stays while the coins go.
    Show(home);
    EXPECT_TRUE(home._pIsShowing() && bar._pIsShowing());
    EXPECT_FALSE(sheet._pIsShowing() || coins._pIsShowing());
    Show(sheet);
    Step(1);
    // Now neither of the two is wanted: the sheet is cut off, and Home, which was still standing
    // below it, has to go as well.
    Show(map);
    EXPECT_TRUE(map._pIsShowing());
    EXPECT_FALSE(home._pIsShowing() || bar._pIsShowing() || sheet._pIsShowing() || coins._pIsShowing());
    facade->ShowPreviousScreen();
    EXPECT_TRUE(home._pIsShowing());
}

TEST_F(ScreensTest, TheEndOfAnInterruptedStageCountsNoMore) {
    TestScreen &home = Make("Home", {0, 5}), &sheet = Make("Sheet", {0, 0, true, true}), &map = Make("Map", {10, 0});
    Show(home);
    int completed = 0;
    Show(sheet);
    // The sheet arrives without any frames, so after two steps the transition is already in its
    // second stage, where Home leaves in five.
    Step(2);
    Messages messages;
    // This stage cannot be cancelled, which the message says, but the request is carried out all
    // the same.
    Show(map, [&] { ++completed; });
    EXPECT_THAT(messages.texts, ElementsAre("[ScreenTransition] Can only cancel transition in IN stage!"));
    Step(6);
    EXPECT_FALSE(home._pIsShowing());  // its leaving has ended, within the run of the map
    // If the end of Home's leaving were taken for the end of the map's own stage, the callback
    // would come here, long before the map's ten frames are over.
    EXPECT_EQ(completed, 0);
    EXPECT_TRUE(facade->_pIsAnyScreenTweening());
    Step(10);
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(facade->_pCurrentScreen() == &map);
}

// ---- what callbacks do ----

TEST_F(ScreensTest, AScreenMayLeadOnAtOnce) {
    TestScreen &home = Make("Home"), &gate = Make("Gate", {3, 3}), &bar = Make("Bar"), &login = Make("Login");
    gate.AddLayer(bar);
    // The request comes while the gate is only just being shown, so the flow is asked anew from
    // inside its own call.
    gate.onShow = [&] { Show(login); };
    Show(home);
    Show(gate);
    EXPECT_TRUE(login._pIsShowing() && !gate._pIsShowing() && !bar._pIsShowing());
    EXPECT_FALSE(gate.Object().IsActive());
    // The gate never finished arriving and therefore left no trace in the history; the way back
    // leads to Home.
    facade->ShowPreviousScreen();
    EXPECT_TRUE(home._pIsShowing());
}

TEST_F(ScreensTest, AScreenMayLeadOnAsItIsInterrupted) {
    TestScreen &shop = Make("Shop", {5, 0}), &map = Make("Map"), &login = Make("Login", {3, 0}), &bar = Make("Bar");
    shop.AddLayer(bar);
    login.AddLayer(bar);
    // Interrupting the shop calls its exit, and that asks for the login. This happens inside the
    // request for the map, so the login is the later wish and wins.
    shop.onExit = [&] { Show(login); };
    Show(shop);
    Step(2);
    int completed = 0;
    Show(map, [&] { ++completed; });  // asked for before the login
    Step(5);
    EXPECT_TRUE(login._pIsShowing() && bar._pIsShowing());
    EXPECT_FALSE(map._pIsShowing() || shop._pIsShowing());
    EXPECT_EQ(completed, 0);
}

TEST_F(ScreensTest, NobodyWaitsForAScreenThatIsTakenAway) {
    TestScreen &home = Make("Home", {0, 50}), &shop = Make("Shop"), &bar = Make("Bar", {50, 0});
    shop.AddLayer(bar);
    int completed = 0;
    Show(home);
    Show(shop, [&] { ++completed; });
    // Home would need 50 frames to leave. Once it is destroyed, two steps must be enough for the
    // shop to show.
    Destroy(home.Object());  // while it leaves
    Step(2);
    EXPECT_TRUE(shop._pIsShowing());
    // The shop itself has no frames, but its bar takes 50 to arrive, and the request is not
    // complete before the layers are.
    EXPECT_EQ(completed, 0);
    // Taking away the last layer that is still moving completes the request within this very call.
    shop.RemoveLayer(bar);  // while it arrives
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(facade->_pCurrentScreen() == &shop);
}

TEST_F(ScreensTest, AScreenOfAnotherFlowIsLeftAlone) {
    TestScreen &home = Make("Home"), &popup = Make("Popup"), &map = Make("Map");
    Show(home);
    facade->ShowPopupOverlay(popup);
    Messages messages;
    // The main flow is asked for a screen that a pop-up flow holds. It refuses with one message,
    // and the next request works as usual.
    Show(popup);
    EXPECT_EQ(messages.texts.size(), 1u);
    Show(map);
    EXPECT_TRUE(map._pIsShowing() && popup._pIsShowing());
}
