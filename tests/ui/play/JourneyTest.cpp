// A player who has never been here: from the title into a battle, through it, and home again, with a finger alone.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerProfile.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/frontend/ScreenLobbySeaBattle.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

struct JourneyTest : testing::Test {
    JourneyTest() { Game::Start(); }
    ~JourneyTest() override { Game::Stop(); }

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

    // From the home port through a battle and back to it.
    static void SailOnce() {
        ASSERT_TRUE(Hand::Tap("Battle"));
        ASSERT_TRUE(Hand::WaitFor<ScreenHUD>(20));
        Fight();
        ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>(20));
        Game::RunFor(8);
        ASSERT_TRUE(Hand::Tap("Continue"));
        ASSERT_TRUE(Hand::Wait(20, [] { return Hand::IsUp<ScreenLootCollected>() || Hand::IsUp<ScreenPlayerHome>(); }));
        if (Hand::IsUp<ScreenLootCollected>()) {
            Game::RunFor(12);
            ASSERT_TRUE(Hand::Tap("Continue"));
        }
        ASSERT_TRUE(Hand::WaitFor<ScreenPlayerHome>(20));
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(JourneyTest, ABattleBeginsWithinTenSeconds) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("Battle"));
    const double begin = Time::Now();
    ASSERT_TRUE(Hand::WaitFor<ScreenLobbySeaBattle>());
    ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    EXPECT_LT(Time::Now() - begin, 10);
}

TEST_F(JourneyTest, TenBattlesFromTheTitleOnAndAllIsThereAfterwards) {
    ASSERT_TRUE(Hand::GoHome());
    size_t objects = 0;
    for (int battle = 0; battle < 10; ++battle) {
        SailOnce();
        Game::RunFor(2);
        if (battle == 2) objects = SceneObject::FindAll<Transform>(true).size();
    }
    EXPECT_LE(SceneObject::FindAll<Transform>(true).size(), objects + 50) << "things stay behind";
    EXPECT_THAT(messages.problems, testing::IsEmpty());
    const int trophies = ControllerPlayerProfile::_pTrophyCount();
    const double gold = ControllerInventory::_pCurrencySoft();
    EXPECT_GT(gold, 0);

    Game::Stop();
    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), trophies);
    EXPECT_EQ(ControllerInventory::_pCurrencySoft(), gold);
}

}  // namespace
