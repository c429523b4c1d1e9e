// Somebody small has the phone: taps on buttons and anywhere, drags and back presses, while the line comes and goes.
#include <random>

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/interface/Button.h"
#include "runtime/picture/Screen.h"
#include "runtime/services/ReachabilityChecker.h"
#include "ships/SeaMatch.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/frontend/ScreenTitleLogin.h"

namespace {

// The parameter is the seed of one run. As in any such fixture the members outlast the body of the
// destructor, so messages that come while the game stops are still caught.
struct RandomFingersTest : testing::TestWithParam<int> {
    RandomFingersTest() { Game::Start(); }
    ~RandomFingersTest() override { Game::Stop(); }

    // Gathers a point for each button that reacts and that a finger can reach. Buttons without
    // such a point are left out, so the list may be empty.
    static std::vector<Vec2> Buttons() {
        std::vector<Vec2> places;
        for (const Button* button : SceneObject::FindAll<Button>())
            if (button->ReactsToFingers())
                if (const auto place = Hand::Reach(*button->Object().Get<RectangleTransform>()))
                    places.push_back(*place);
        return places;
    }

    TestSaves saves;
    Messages messages;
};

TEST_P(RandomFingersTest, NeverGetStuck) {
    ASSERT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
    // The standard fixes the numbers that this generator gives for a seed, so the same fingers can
    // be sent again by running the same parameter.
    std::mt19937 chance{unsigned(GetParam())};
    // Gives 0 to end - 1, so end must be greater than zero. That is why the list of buttons is
    // tested for being empty before one is drawn.
    const auto below = [&](int end) { return int(chance() % unsigned(end)); };
    std::set<std::string> seen;
    for (int i = 0; i < 4000; ++i) {
        const Vec2 place{float(below(Screen::Width())), float(below(Screen::Height()))};
        // Of 16 draws one goes back, one drags, one may touch the line, three tap anywhere and ten
        // tap a button. The line changes in one of 20 such draws, so in one of 320 rounds or about
        // 12 times in 4000.
        switch (below(16)) {
            case 0: Hand::GoBack(); break;
            case 1: {
                Input::InjectTouch(7, place, TouchPhase::Began);
                Game::Step();
                // Moves by -200 to 199 across and -100 to 99 up or down, which may lead off the
                // screen.
                Input::InjectTouch(7, place + Vec2{float(below(400) - 200), float(below(200) - 100)},
                                   TouchPhase::Moved);
                Game::RunFor(0.1f);
                Input::InjectTouch(7, place, TouchPhase::Ended);
                break;
            }
            case 2:
                if (below(20) == 0)
                    ReachabilityChecker::Instance()->SetStatus(below(2) ? ReachabilityChecker::State::OFFLINE
                                                                        : ReachabilityChecker::State::VERIFIED);
                break;
            case 3:
            case 4:
            case 5: Input::InjectTap(place); break;
            default:
                if (const auto buttons = Buttons(); !buttons.empty())
                    Input::InjectTap(buttons[size_t(below(int(buttons.size())))]);
        }
        // From 0 to 29 frames of a sixtieth, so under half a second. Many taps therefore fall into
        // transitions.
        Game::RunFor(float(below(30)) / 60);
        if (!Facades<ScreenFacade>::Instance()) {  // a finger has ended the game
            Game::Stop();
            Game::Start();
            ASSERT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
        }
        // Between two screens there may be none, so the name is taken only if there is one.
        if (const auto& screen = Facades<ScreenFacade>::Instance()->_pCurrentScreen())
            seen.insert(screen->_pScreenName());
    }
    EXPECT_GT(seen.size(), 8u) << "there was more to see";
    // A run may end offline, and the way home is to be judged with the line restored.
    ReachabilityChecker::Instance()->SetStatus(ReachabilityChecker::State::VERIFIED);
    // From anywhere the way home is found: through the battle, if there is one, and by the buttons.
    const auto isHome = [] {
        return Facades<ScreenFacade>::Instance()->_pCurrentScreen() == ScreenPlayerHome::_pInstance();
    };
    EXPECT_TRUE(Hand::Wait(900, [&] {
        // A battle ends by itself, so there the question is answered with No and he sails on. A
        // sea without end has to be left by Leave and Yes.
        const bool hasNoEnd = SeaMatch::_pGamePlayActive() && SeaMatch::_pIsEndless();
        if (Hand::IsUp<ScreenTitleLogin>()) Input::InjectTap({300, 300});
        // At most one button is tapped per round, and the order decides which. Yes stands before
        // Leave so that an open question is answered before it is asked again.
        for (const char* button : {"Continue", "Ok", hasNoEnd ? "Yes" : "No", hasNoEnd ? "Leave" : "Back", "Close"})
            if (!isHome() && Hand::Tap(button)) break;
        Game::RunFor(0.5f);
        return isHome() && Hand::IsUp<ScreenPlayerHome>();
    })) << Facades<ScreenFacade>::Instance()->_pCurrentScreen()->_pScreenName();
    // Who leaves a screen while the last one is still leaving is told so.
    EXPECT_THAT(messages.problems, testing::Each("[ScreenTransition] Can only cancel transition in IN stage!"));
}
// The upper end does not belong to the range: the seeds are 1, 2, 3 and 4.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomFingersTest, testing::Range(1, 5));

}  // namespace
