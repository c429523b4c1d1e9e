/*
 * Two kinds of overlay are followed over time: a black fade whose callbacks tell when each
 * direction has ended, and an overlay that stays as long as at least one requester wants it. Both
 * tests also interrupt a change halfway, and both end by checking that the overlay is hidden and
 * no extra flow is left active.
 */
#include "presentation/screens/ScreenOverlayBlackFade.h"
#include "presentation/screens/ScreenOverlayRequests.h"

#include "TestScreens.h"

TEST_F(ScreensTest, BlackComesAndGoes) {
    // Copies the game's own template into the test assets, so that the fade runs with its real
    // settings.
    assets.Write("templates/ScreenOverlayBlackFade.json",
                 *Resources::ReadBytes("assets/templates/Screens/ScreenOverlayBlackFade.json"));
    const auto fade = facade->LoadScreenTemplate(Resources::Load<ScreenBase>("ScreenOverlayBlackFade"));
    std::string ended;
    ScreenOverlayBlackFade::FadeToBlack([&] { ended += "black "; });
    // Asking for the fade changes nothing at once. The alpha starts to move as the game runs, and
    // is about half after an eighth of a second.
    EXPECT_EQ(fade->_pAlpha(), 0);
    Game::RunFor(0.125f);
    EXPECT_NEAR(fade->_pAlpha(), 0.5f, 0.15f);
    Game::RunFor(0.2f);
    EXPECT_EQ(fade->_pAlpha(), 1);
    EXPECT_EQ(ended, "black ");
    ScreenOverlayBlackFade::FadeFromBlack([&] { ended += "clear"; });
    EXPECT_EQ(fade->_pAlpha(), 1);
    Game::RunFor(0.1f);
    // The interrupted fade still has its callback called, and before the new one, so whoever waits
    // for it isn't left waiting.
    ScreenOverlayBlackFade::FadeToBlack([&] { ended += " again"; });  // before it is clear
    Game::RunFor(0.3f);
    EXPECT_EQ(fade->_pAlpha(), 1);
    EXPECT_EQ(ended, "black clear again");
    ScreenOverlayBlackFade::FadeFromBlack();
    Game::RunFor(0.3f);
    EXPECT_EQ(fade->_pAlpha(), 0);
    EXPECT_FALSE(fade->_pIsShowing() || facade->_pMoreThanOneFlowActive());
}

TEST_F(ScreensTest, AnOverlayShowsAsLongAsSomebodyWantsIt) {
    TestScreen& overlay = Make("Overlay", {0, 5});
    TovakEngine::ScreenOverlayRequests requests{Ref<ScreenBase>(overlay)};
    // Each context stands for one requester, so withdrawing the tutorial's wish leaves the debug
    // one in force.
    BooleanStateRequests::Context tutorial, debug;
    requests.RequestState(true, tutorial);
    requests.RequestState(true, debug);
    requests.RequestState(false, tutorial);
    EXPECT_TRUE(overlay._pIsShowing() && !overlay._pIsTweening());
    requests.RequestState(false, debug);
    Step(2);
    // A new wish during the leaving must bring the overlay back, and the ten steps show that the
    // old departure doesn't hide it afterwards.
    requests.RequestState(true, tutorial);  // while it leaves
    Step(10);
    EXPECT_TRUE(overlay._pIsShowing());
    requests.RequestState(false, tutorial);
    Step(10);
    EXPECT_FALSE(overlay._pIsShowing() || facade->_pMoreThanOneFlowActive());
}
