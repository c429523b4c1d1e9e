// A player who has never been here: from the title into a battle, through it, and home again, with a finger alone.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "progression/ControllerPlayerProfile.h"
#include "presentation/screens/ScreenFacade.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/frontend/ScreenLobbySeaBattle.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

struct JourneyTest : testing::Test {
    JourneyTest() { Game::Start(); }
    ~JourneyTest() override { Game::Stop(); }

    static void GoHome() {
        ASSERT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
        ASSERT_TRUE(Hand::Wait(30, [] {
            if (!Hand::IsUp<ScreenPlayerHome>()) Input::InjectTap({300, 300});
            Game::RunFor(0.3f);
            return Hand::IsUp<ScreenPlayerHome>();
        })) << Facades<ScreenFacade>::Instance()->_pCurrentScreen()->_pScreenName();
    }
    // Steers round and round, and fires whenever it can.
    static void Fight() {
        ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
        ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
        ASSERT_TRUE(ship);
        Input::InjectTouch(1, {300, 300}, TouchPhase::Began);
        const auto steer = [&](Vec2 to) {
            Input::InjectTouch(1, to, TouchPhase::Moved);
            Game::RunFor(2);
            return ship->_pForward();
        };
        EXPECT_LT(Dot(steer({400, 300}), steer({300, 400})), 0.9f) << "the ship goes where the finger goes";
        Input::InjectTouch(1, {300, 400}, TouchPhase::Ended);
        ASSERT_TRUE(Hand::Wait(600, [] {
            Hand::Tap("Button");  // the red one
            return !ControllerNetworkGame::_pGamePlayActive();
        }));
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(JourneyTest, FromTheTitleThroughABattleHomeAgain) {
    GoHome();
    ASSERT_TRUE(Hand::Tap("Battle"));
    const double begin = Time::Now();
    ASSERT_TRUE(Hand::WaitFor<ScreenLobbySeaBattle>());
    ASSERT_TRUE(Hand::WaitFor<ScreenHUD>(20));
    ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    EXPECT_LT(Time::Now() - begin, 10);
    Fight();
    ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>(20));
    Game::RunFor(8);
    ASSERT_TRUE(Hand::Tap("Continue"));
    ASSERT_TRUE(Hand::Wait(20, [] { return Hand::IsUp<ScreenLootCollected>() || Hand::IsUp<ScreenPlayerHome>(); }));
    if (Hand::IsUp<ScreenLootCollected>()) {
        Game::RunFor(12);
        ASSERT_TRUE(Hand::Tap("Continue"));
    }
    EXPECT_TRUE(Hand::WaitFor<ScreenPlayerHome>(20));
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

}  // namespace
