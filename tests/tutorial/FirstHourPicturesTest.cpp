// Draws what a stranger sees while he is taught, for people to look at: build/<preset>/pictures.
#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "runtime/picture/Window.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

// Lets a Pupil play a newcomer's game in a hidden window and saves a numbered picture whenever a
// new text is spoken, a finger follows it or the results come up. The window opens before the game
// starts, and the saves, being a member, are in place before either.
struct FirstHourPicturesTest : testing::Test, Pictures {
    FirstHourPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({640, 360}));
        Game::Start();
    }
    ~FirstHourPicturesTest() override { Game::Stop(); }

    TestSaves saves{TestSaves::Newcomer()};
    Pupil pupil{0.1f};
};

TEST_F(FirstHourPicturesTest, OfAllThatIsSaidAndShown) {
    int pictures = 0;
    std::string last;
    const auto look = [&] {
        const bool isTold = Hand::IsUp<ScreenLayerCharacterPopup>(), isShown = Hand::IsUp<ScreenLayerTutorialFinger>();
        const bool isOver = Hand::IsUp<ScreenResultsSeaBattle>();
        const std::string now = isOver    ? "results"
                                : isTold  ? SceneObject::Find<ScreenLayerCharacterPopup>()->_pText()
                                : isShown ? "finger after " + last
                                          : "";
        // After a finger, nothing more is pictured until somebody speaks. Otherwise "finger after
        // X" would become "finger after finger after X" at the next look, differ from the last
        // one, and be saved again and again.
        if (now.empty() || now == last || (!isTold && last.starts_with("finger"))) return false;
        if (ScreenLayerCharacterPopup::_pInstance()->_pIsInputBlocked()) return false;  // it still arrives
        last = now;
        Save(Format("lesson_{0:00}", ++pictures), {{640, 360}});
        return Pupil::IsInRealBattle();  // what is told there is the last
    };
    pupil.Learn(300, look);
    EXPECT_GT(pictures, 20);
}

}  // namespace
