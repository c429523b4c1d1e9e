#include "Messages.h"
#include "TestScreens.h"

DESCRIBE(FrameTweener, Component, framesIn, framesOut, isBlocking)
DESCRIBE(TestScreen, ScreenBaseProject<TestScreen>, wantsBar)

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
    EXPECT_THAT(happened, ElementsAre());
    Step(2);
    EXPECT_THAT(TakeHappened(), ElementsAre("Home gone", "Shop show"));
    Step(5);
    EXPECT_THAT(TakeHappened(), ElementsAre("Shop shown"));
    EXPECT_TRUE(facade->_pCurrentScreen() == &shop);
    Show(map);
    Step(2);
    EXPECT_THAT(TakeHappened(), ElementsAre("Shop exit", "Map show", "Map shown"));
    Step(5);
    EXPECT_THAT(TakeHappened(), ElementsAre("Shop gone"));
}

TEST_F(ScreensTest, PopupsHaveFlowsOfTheirOwn) {
    TestScreen& home = Make("Home");
    std::vector<TestScreen*> popups;
    for (int i = 0; i < 4; ++i) {
        popups.push_back(&Make("Popup" + ToText(i)));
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
        open(3);  // there are flows for three
        open(1);
        EXPECT_THAT(messages.texts, ElementsAre("ScreenFacade: ShowPopupOverlay: Failed to create new flow",
                                                "ScreenFacade: ShowPopupOverlay: Screen already showing: Popup1 "
                                                "(NumberedScreen<2>)"));
    }
    popups[1]->EndFlow();
    open(3);
    popups[1]->EndFlow();  // too late: its flow shows another one
    EXPECT_TRUE(popups[3]->_pIsShowing());
    for (const int i : {3, 0, 2}) popups[i]->EndFlow();
    popups[2]->EndFlow();
    EXPECT_EQ(ended, "1302");
    EXPECT_FALSE(facade->_pMoreThanOneFlowActive());
    EXPECT_TRUE(facade->_pCurrentScreen() == &home);
}
