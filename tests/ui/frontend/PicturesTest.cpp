// Draws the front end without a window. The pictures lie in build/<preset>/pictures, for people to look at.
#include <gtest/gtest.h>

#include "Messages.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenSplash.h"
#include "ui/frontend/ScreenWallOfTextPopup.h"

namespace {

// The window is opened before the game starts, so that its first frames can be drawn. The messages
// are a member and thus listen from before the start until after the stop, and any problem in
// between fails the test.
struct PicturesTest : testing::Test, Pictures {
    PicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Game::Start();
    }
    ~PicturesTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty()) << "a file of a screen is broken";
    }

    // In long frames: drawing takes its time.
    static void RunFor(float seconds) {
        // Whole frames are counted, so a time is rounded up: 1.75 seconds make seven frames, and
        // 0.3 would make two.
        for (; seconds > 0; seconds -= 0.25f) Game::Step(0.25f);
    }
    // The popup must be configured before. Half a second lets it arrive for the picture, and
    // another half lets it leave, so that it is not seen in the next one.
    template <class T>
    static void SavePopup(const std::string& name) {
        const Ref<T> popup = T::_pInstance();
        Facades<ScreenFacade>::Instance()->ShowPopupOverlay(popup);
        RunFor(0.5f);
        Save(name);
        popup->EndFlow();
        RunFor(0.5f);
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(PicturesTest, TheSplashComesWithoutAFlash) {
    // Short steps of 0.01 seconds leave a flash no room between two looks. The corner must keep
    // the colour of the first frame until the splash shows, and for one frame after.
    Window::SetDraws(true);
    const auto corner = [] {
        Game::Step(0.01f);
        return Screen::ReadPicture()->Pixel(5, 5);
    };
    const Colour first = corner();
    while (!ScreenSplash::_pInstance() || !ScreenSplash::_pInstance()->_pIsShowing()) EXPECT_EQ(corner(), first);
    EXPECT_EQ(corner(), first);
}

TEST_F(PicturesTest, OfEveryScreen) {
    while (!ScreenSplash::_pInstance() || !ScreenSplash::_pInstance()->_pIsShowing()) Game::Step(0.01f);
    // Counted from the splash's appearance, the pictures are taken at 1.75, 5.25 and 10.25
    // seconds. Whoever changes how long its parts last must change these too.
    RunFor(1.75f);
    Save("splash_service");
    RunFor(3.5f);
    Save("splash_studio");
    RunFor(5);
    Save("title");
    const auto text = [](const char* key) { return LocalisationFacade::Instance().GetString(key); };
    ScreenYesNoPopup::_pInstance()->Configure(text("QUITGAME_CHECK"), nullptr, nullptr);
    SavePopup<ScreenYesNoPopup>("question");
    ScreenConnectionLostPopup::_pInstance()->Configure(text("SCREEN_CONNECTION_LOST.MESSAGES.CHECK_CONNECTION"),
                                                       nullptr);
    SavePopup<ScreenConnectionLostPopup>("connection_lost");
    ScreenWallOfTextPopup::_pInstance()->SetText(text("SCREEN_SETTINGS.BTN_CREDITS"), text("LEAVEGAME_CHECK"));
    SavePopup<ScreenWallOfTextPopup>("credits");
    for (const std::string screen : {"ScreenLoadingGeneric", "ScreenLoadingSeaFromIsland"}) {
        Facades<ScreenFacade>::Instance()->ShowScreen(screen);
        RunFor(1);
        Save(screen);
    }
}

}  // namespace
