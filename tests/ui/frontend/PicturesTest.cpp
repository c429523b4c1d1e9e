// Draws the front end without a window. The pictures lie in build/<preset>/pictures, for people to look at.
#include <gtest/gtest.h>

#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenConnectionLostPopup.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/frontend/ScreenWallOfTextPopup.h"
#include "ui/frontend/ScreenYesNoPopup.h"

namespace {

struct PicturesTest : testing::TestWithParam<ScreenSize> {
    PicturesTest() {
        EXPECT_TRUE(Window::OpenHidden(GetParam()));
        Game::Start();
    }
    ~PicturesTest() override { Game::Stop(); }

    static void RunFor(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) Game::Step(0.1f);
    }
    static void Save(const std::string& name) {
        const auto folder = Resources::Folder().parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        const auto [width, height] = GetParam();
        EXPECT_TRUE(Screen::SavePicture(folder / Format("{0}_{1}x{2}.png", name, width, height)));
    }
    template <class T>
    static void SavePopup(const std::string& name) {
        const Ref<T> popup = T::_pInstance();
        Facades<ScreenFacade>::Instance()->ShowPopupOverlay(popup);
        RunFor(0.5f);
        Save(name);
        popup->EndFlow();
        RunFor(0.3f);
    }

    TestSaves saves;
};

TEST_P(PicturesTest, OfEveryScreen) {
    RunFor(2.9f);
    Save("splash_service");
    RunFor(3.5f);
    Save("splash_studio");
    RunFor(5.6f);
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
        Facades<ScreenFacade>::Instance()->ShowScreen(screen, false, true);
        RunFor(1);
        Save(screen);
    }
}
INSTANTIATE_TEST_SUITE_P(Sizes, PicturesTest,
                         testing::Values(ScreenSize{1280, 720}, ScreenSize{2000, 900}, ScreenSize{1024, 768}));

}  // namespace
