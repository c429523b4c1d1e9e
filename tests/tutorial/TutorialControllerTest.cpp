// What the tutorial remembers, and that it never keeps anybody from playing.
#include "Hand.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "persistence/ControllerDataReloader.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenLoadoutSelect.h"
#include "ui/frontend/ScreenTrophyRoad.h"

#include <gmock/gmock.h>

namespace {

using eModule = ControllerModularFTUE::eModularFtueIds;
using TovakEngine::SaveSlotFacade;
using TovakEngine::UIInputBlocker;

// The saves are a member, so they exist before the constructor's body starts the game and outlive
// the Game::Stop in the destructor. What the game writes at its end therefore still lands in them.
struct TutorialControllerTest : testing::Test {
    TutorialControllerTest() {
        Game::Start();
        Hand::GoHome();
    }
    ~TutorialControllerTest() override { Game::Stop(); }

    static ControllerModularFTUE& Tutorial() { return *ControllerModularFTUE::_pInstance(); }
    static std::string Finished() { return SaveSlotFacade::GetString("FINISHED_FTUES").value_or(""); }
    // As if these had been learnt in an earlier run.
    static void Begin(const char* finished, const char* next = "") {
        SaveSlotFacade::SetString("FINISHED_FTUES", finished);
        SaveSlotFacade::SetString("NEXT_FTUES", next);
        SaveSlotFacade::SetInt("FTUES_VERSION", 1);
        // The game is already running, so the lists written above take effect when the controllers
        // read the slot again.
        ControllerDataReloader::_pInstance().ReloadAllObjs();
    }
    // The second afterwards lets the screen arrive and the lesson that belongs to it begin.
    static void Show(const Ref<ScreenBase>& screen) {
        Facades<ScreenFacade>::Instance()->ShowScreen(screen);
        Game::RunFor(1);
    }

    TestSaves saves;
};

TEST(TutorialSwitchTest, SwitchedOffNothingOfItIsSeen) {
    const TestSaves saves{TestSaves::Newcomer()};
    // The saves outlive both runs, so the second one starts from whatever the first has left
    // behind.
    for (int run = 0; run < 2; ++run) {
        Game::Start();
        ControllerModularFTUE::_pInstance()->DisableFtues();
        ASSERT_TRUE(Hand::GoHome());
        Game::RunFor(5);
        EXPECT_FALSE(Hand::IsUp<ScreenLayerCharacterPopup>() || Hand::IsUp<ScreenLayerTutorialFinger>());
        // Even when asked for directly, and with false as its second argument, a lesson does not
        // begin.
        EXPECT_FALSE(ControllerModularFTUE::_pInstance()->RunFtue(eModule::MODFTUE_HOME, false));
        Game::Stop();
    }
}

TEST_F(TutorialControllerTest, GoesOnWhereItWasLeft) {
    // The list is untidy on purpose: empty entries, an unknown name and the end mark of the
    // enumeration. Of all these, MODFTUE_BR alone is kept, as the tidy list further down shows
    // once MODFTUE_PLAY_BR has been added.
    Begin(",MODFTUE_BR,,NO_SUCH_MODULE,MODFTUE_COUNT", "MODFTUE_PLAY_BR");
    Game::RunFor(0.1f);
    EXPECT_EQ(Tutorial()._pCurrentFtue(), eModule::MODFTUE_PLAY_BR);
    EXPECT_FALSE(Tutorial().RunFtue(eModule::MODFTUE_FREESAIL_SHOP, true)) << "another one runs";
    Tutorial().ExitCurrentFtue();
    EXPECT_EQ(Finished(), "MODFTUE_BR,MODFTUE_PLAY_BR");
    EXPECT_FALSE(Tutorial().RunFtue(eModule::MODFTUE_FREESAIL_SHOP, true)) << "the free sea is unknown yet";
    // The same lesson was refused with true a line before, so the second argument decides whether
    // its own condition is asked for.
    EXPECT_TRUE(Tutorial().RunFtue(eModule::MODFTUE_FREESAIL_SHOP, false));
    EXPECT_FALSE(Tutorial().RunFtue(eModule::MODFTUE_BR, false)) << "nobody is told twice";
}

TEST_F(TutorialControllerTest, AnotherProfileFindsAnInterfaceThatWorks) {
    Begin("MODFTUE_BR,MODFTUE_HOME");
    Show(ScreenTrophyRoad::_pInstance());
    ASSERT_EQ(Tutorial()._pCurrentFtue(), eModule::MODFTUE_TROPHY);
    ASSERT_TRUE(UIInputBlocker::_pIsInputBlocked());
    // The lesson is cut off while it blocks the input. The block must go with it, or the next
    // profile could press nothing, and the lesson must not count as learnt. As the trophy road is
    // still on show, it begins again within a tenth of a second.
    Tutorial().ReloadData();
    EXPECT_FALSE(UIInputBlocker::_pIsInputBlocked());
    EXPECT_FALSE(Tutorial().HasCompletedFtue(eModule::MODFTUE_TROPHY));
    Game::RunFor(0.1f);
    EXPECT_EQ(Tutorial()._pCurrentFtue(), eModule::MODFTUE_TROPHY) << "from its beginning";
}

TEST_F(TutorialControllerTest, TheEndOfTheProgramOrTheLineEndsALesson) {
    Begin("MODFTUE_BR");
    Game::RunFor(2);
    ASSERT_EQ(Tutorial()._pCurrentFtue(), eModule::MODFTUE_HOME);
    // A lost line counts the running lesson as completed at once, without a further frame.
    ScreenConnectionLostPopup::Tell(ScreenConnectionLostPopup::KEY_ON_CONNECTION_LOST, nullptr);
    EXPECT_TRUE(Tutorial().HasCompletedFtue(eModule::MODFTUE_HOME));
    Game::RunFor(1);
    // By the list checked below, the lesson that has begun meanwhile is MODFTUE_PLAY_BR. It is
    // ended by hand, since no other can begin while one runs.
    Tutorial().ExitCurrentFtue();
    Show(ScreenTrophyRoad::_pInstance());
    ASSERT_EQ(Tutorial()._pCurrentFtue(), eModule::MODFTUE_TROPHY);
    // The game stops in the middle of the trophy lesson, which must be on the list after the next
    // start.
    Game::Stop();
    Game::Start();
    // The slot is read from the disk, which does not keep to the game's clock, so the waiting
    // below must not run ahead of it.
    const auto realTime = Game::RealTime();  // as the disk has it
    ASSERT_TRUE(Hand::Wait(10, [] { return !Finished().empty(); }));
    EXPECT_EQ(Finished(), "MODFTUE_BR,MODFTUE_HOME,MODFTUE_PLAY_BR,MODFTUE_TROPHY");
    EXPECT_FALSE(UIInputBlocker::_pIsInputBlocked());
}

// The first lesson can end without a battle won.
TEST_F(TutorialControllerTest, OnlyWhoHasTrophiesHearsThatHeHasWonThem) {
    const std::string news = ScreenBase::Localise("FTUE_MSG_16BR_TrophyNEW");
    // The order matters, because both rounds add to the same profile: 0 + 0 leaves him with none,
    // then 0 + 5 gives him five. The other way round, the round with 0 would find five already
    // there.
    for (const int trophies : {0, 5}) {
        ControllerPlayerProfile::_pInstance()->AddTrophies(trophies);
        Begin("MODFTUE_BR");
        // Each look taps the talk onwards and gives it 0.3 seconds to change. Without trophies the
        // news must stay away for the whole 15 seconds, so that round takes its full time.
        const bool isTold = Hand::Wait(15, [&] {
            Input::InjectTap({300, 300});
            Game::RunFor(0.3f);
            const auto labels = ScreenLayerCharacterPopup::_pInstance()->Object().GetAllBelow<Label>();
            return std::ranges::any_of(labels, [&](const Label* label) { return label->Text() == news; });
        });
        EXPECT_EQ(isTold, trophies > 0);
        EXPECT_TRUE(Hand::Wait(5, [] { return Hand::IsUp<ScreenLayerTutorialFinger>(); }))
            << "the road is shown all the same";
    }
}

// As soon as it can be paid for; a tap that was meant for the port comes too early.
TEST_F(TutorialControllerTest, ASailorsUpgradeIsPointedAtAfterASecondWithoutTaps) {
    // Coins and shards come before Begin, so that the upgrade can be paid for when the lessons are
    // read again.
    ControllerInventory::_pCurrencySoft(100);
    ControllerPlayerProfile::_pInstance()->AddLoadoutObjectShards("Crew08_Sparky", 10);
    Begin("MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY");
    // At 0.9 seconds the lesson runs and holds back the input, but no finger is seen. At 0.9 + 0.3
    // = 1.2 seconds the block is gone and the finger points the way.
    Game::RunFor(0.9f);
    ASSERT_EQ(Tutorial()._pCurrentFtue(), eModule::MODFTUE_UPGRADE);
    EXPECT_TRUE(UIInputBlocker::_pIsInputBlocked());
    EXPECT_FALSE(Hand::IsUp<ScreenLayerTutorialFinger>());
    Game::RunFor(0.3f);
    EXPECT_FALSE(UIInputBlocker::_pIsInputBlocked());
    EXPECT_TRUE(
        ScreenLayerTutorialFinger::_pInstance()->_pIsAt(*ScreenPlayerHome::_pInstance()->_pTransLoadoutSelect()));
}

TEST_F(TutorialControllerTest, WhoeverGoesElsewhereIsShownTheUpgradeWhenHeLooksAtHisCards) {
    ControllerInventory::_pCurrencySoft(100);
    ControllerPlayerProfile::_pInstance()->AddLoadoutObjectShards("Crew08_Sparky", 10);
    Begin("MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY,MODFTUE_PLAY_BR");
    // Closes each message as it comes up, and is content when none is left and the finger lies on
    // the place.
    const auto isShown = [](const Transform& place) {
        return Hand::Wait(10, [&] {
            const auto& popup = ScreenLayerCharacterPopup::_pInstance();
            if (Hand::IsUp<ScreenLayerCharacterPopup>()) popup->CloseScreen(true);
            return !popup->_pIsShowing() && ScreenLayerTutorialFinger::_pInstance()->_pIsAt(place);
        });
    };
    const auto isShownSparky = [&] {
        return Hand::Tap("Loadout") && Hand::WaitFor<ScreenLoadoutSelect>() &&
               isShown(ScreenLoadoutSelect::_pInstance()->FindLoadoutCard("Crew08_Sparky")->transform());
    };
    // He is pointed to his cards but goes into battle instead, which leaves the lesson unfinished.
    ASSERT_TRUE(isShown(*ScreenPlayerHome::_pInstance()->_pTransLoadoutSelect()) && Hand::Tap("Battle") &&
                Hand::Wait(20, &ControllerNetworkGame::_pGamePlayActive));
    ScreenLayerFrontEndCommon::LeaveGame();
    ASSERT_TRUE(Hand::GoOn({"Continue", "Back"}, 30, [] { return Hand::IsUp<ScreenPlayerHome>(); }));
    // On the tab of the ships the sailor's card is out of reach, so the finger must move to the
    // tab of the crew.
    ASSERT_TRUE(isShownSparky() && Hand::Tap("Ship"));
    EXPECT_TRUE(isShown(ScreenLoadoutSelect::_pInstance()->_pCrewLoadoutSelectTab()->_pTransCenter()));
    Hand::GoBack();
    ASSERT_TRUE(Hand::WaitFor<ScreenPlayerHome>());
    Game::RunFor(1);
    // Going back has not ended the lesson either: at the next look at the cards it points to the
    // same sailor.
    EXPECT_TRUE(isShownSparky());
}

// From the first battle on, news of the road comes first.
TEST_F(TutorialControllerTest, NewTrophiesAreShownBeforeThePort) {
    Begin("MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY");
    // Each call wins five more trophies and loads the title's scene again, then names the screen
    // that stands there four seconds later.
    const auto comeHome = [] {
        ControllerPlayerProfile::_pInstance()->AddTrophies(5);
        ScreenHelper::ShowLoadingScreenAndLoadScene(GameData::_pInstance()->GetTitleSceneToLoad());
        Game::RunFor(4);
        return Facades<ScreenFacade>::Instance()->_pMainScreenFlow()->_pCurrentScreen()->_pScreenName();
    };
    EXPECT_EQ(comeHome(), "ScreenPlayerHome");
    // Both times there are new trophies to tell of, so the difference lies in this call alone:
    // before it the port comes first, after it the road.
    Tutorial().CompleteProgress();
    EXPECT_EQ(comeHome(), "ScreenTrophyRoad");
}

}  // namespace
