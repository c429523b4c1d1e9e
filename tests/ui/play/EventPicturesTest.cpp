// Draws each weekly event from the home port to its results, for people to look at: build/<preset>/pictures.
#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "engine/core/Extensions.h"
#include "match/ControllerNetworkGame.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerPlayerProfile.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenLayerGameEventInfo.h"
#include "ui/frontend/ScreenLobbySeaBattle.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

#include <gtest/gtest.h>

// Plays one match for each weekly event, from the title to the loot after the results, and takes
// pictures at fixed moments on the way. The event is the test's parameter: it is set by hand at
// the home port, and its rules id names the test, the pictures and the value printed on a failure.
// Besides reaching each screen, one thing is checked: the trophies shown in the player's row are
// those the profile gains or loses.
static void PrintTo(const EventData& event, std::ostream* out) { *out << event._gameRulesId; }

namespace {

struct EventPicturesTest : testing::TestWithParam<EventData>, Pictures {
    EventPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden(Unseen));
        Game::Start();
    }
    ~EventPicturesTest() override { Game::Stop(); }

    static void Run(float seconds) {
        for (; seconds > 0; seconds -= 0.2f) Game::Step(0.2f);
    }
    // Asks once per second of game time and gives up after the given number, so a screen that
    // never comes fails the test instead of hanging it.
    template <class T>
    static bool WaitFor(int seconds = 40) {
        for (int i = 0; i < seconds && !Hand::IsUp<T>(); ++i) Run(1);
        return Hand::IsUp<T>();
    }
    // Draws the moment in two sizes, then shrinks the screen to Unseen again, since the long
    // stretches between pictures need no detail. The short run lets the layout settle before the
    // next tap.
    void Take(const std::string& moment) {
        Save("event_" + GetParam()._gameRulesId + "_" + moment, {{1024, 768}, {1280, 720}});
        Screen::SetSize(Unseen.width, Unseen.height);
        Run(0.2f);
    }

    // What the results show in the player's row.
    static int Trophies() {
        for (const auto* row : ScreenResultsSeaBattle::_pInstance()->Object().GetAllBelow<LeaderboardEntry>())
            for (const char* name : {"TrophiesWon", "TrophiesLost"}) {
                const auto find = [row](const char* part) -> const SceneObject& {
                    return Extensions::FindChildDeep(row->transform(), part)->Object();
                };
                if (find("LocalPlayer").IsActive() && find(name).IsActive())
                    return std::stoi(find(name).GetBelow<Label>()->Text());
            }
        return 0;
    }

    static constexpr ScreenSize Unseen{320, 180};  // quickly drawn
    static constexpr int TrophiesBefore = 60;

    TestSaves saves;
};

TEST_P(EventPicturesTest, FromHomeToTheResults) {
    ASSERT_TRUE(WaitFor<ScreenTitleLogin>());
    for (int i = 0; i < 60 && !Hand::IsUp<ScreenPlayerHome>(); ++i) {
        Input::InjectTap({300, 300});
        Run(0.4f);
    }
    ASSERT_TRUE(Hand::IsUp<ScreenPlayerHome>());
    // Leaves room for a loss: if the row shows -8, the profile must end at 52.
    ControllerPlayerProfile::_pInstance()->AddTrophies(TrophiesBefore);
    ControllerGameEvent::_pInstance()->_pCurrentEventData(GetParam());
    // Setting the event does not suffice; announcing it lets the home port show it.
    ControllerGameEvent::_pInstance()->_pOnEventUpdated();
    Run(2.5f);
    Take("1_home");
    ASSERT_TRUE(Hand::Tap("EventInfo"));
    ASSERT_TRUE(WaitFor<ScreenLayerGameEventInfo>());
    Run(0.5f);
    Take("2_card");
    ASSERT_TRUE(Hand::Tap("Play"));
    ASSERT_TRUE(WaitFor<ScreenLobbySeaBattle>());
    Run(3);
    Take("3_lobby");
    ASSERT_TRUE(WaitFor<ScreenHUD>());
    Run(1.5f);
    Take("4_countdown");
    Run(2.5f);
    Take("5_start");
    Run(3);
    Take("6_sail");
    Run(50);
    Take("7_battle");
    Run(60);
    Take("8_later");
    // Up to 200 more seconds, as the length of a match differs with its rules and its course.
    for (int i = 0; i < 20 && !Hand::IsUp<ScreenResultsSeaBattle>(); ++i) Run(10);
    Run(3);
    Take("9_results");
    // Read while the results are still up, because Continue leaves them.
    const int trophies = Trophies();
    ASSERT_TRUE(Hand::Tap("Continue"));
    ASSERT_TRUE(WaitFor<ScreenLootCollected>());
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), TrophiesBefore + trophies);
}
INSTANTIATE_TEST_SUITE_P(Events, EventPicturesTest,
                         testing::Values(EventData{eArena::TROPICAL_SANDS, "CaptureTheFlag", {}},
                                         EventData{eArena::VOLCANO_COVE, "SkullHunt", {}},
                                         EventData{eArena::ARCTIC_ICE, "KingOfTheHill", {}},
                                         EventData{eArena::CORAL_LABYRINTH, "CoinDash", {}},
                                         EventData{eArena::SUNKEN_RUINS, "Curse", {}},
                                         EventData{eArena::ZORIVED_PARADISE, "ClassicDeathmatch", {}}),
                         [](const auto& event) { return event.param._gameRulesId; });

}  // namespace
