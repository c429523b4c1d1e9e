// The first hour of a stranger, by fingers that know only what the screen points at.
#include <random>

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/ControllerModularFTUE.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenTrophyRoad.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

using eModule = ControllerModularFTUE::eModularFtueIds;
using TovakEngine::SaveSlotFacade;

struct FirstHourTest : testing::Test {
    FirstHourTest() {
        Game::Start();
        Tutorial().EnableFtues();
    }
    ~FirstHourTest() override { Game::Stop(); }

    static ControllerModularFTUE& Tutorial() { return *ControllerModularFTUE::_pInstance(); }
    static bool Knows(eModule module) { return Tutorial().HasCompletedFtue(module); }
    static bool TapTitle() {
        return Hand::WaitFor<ScreenTitleLogin>(20) && Hand::Wait(30, [] {
                   if (Hand::IsUp<ScreenTitleLogin>()) Input::InjectTap({300, 300});
                   Game::RunFor(0.3f);
                   return !Hand::IsUp<ScreenTitleLogin>();
               });
    }
    bool GoToBattle() {
        return TapTitle() && Hand::Wait(20, [] { return ControllerNetworkGame::_pGamePlayActive(); });
    }
    static ActorLogicBoat* Foe() {
        for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
            if (ship->_pIsInUse() && !ship->_pIsPlayer()) return ship.Get();
        return nullptr;
    }
    static std::string WhereHeIs() {
        return "at " + Facades<ScreenFacade>::Instance()->_pCurrentLocation() + ", learning " +
               ToText(Tutorial()._pCurrentFtue());
    }

    TestSaves saves;
    Messages messages;
    Pupil pupil;
};

TEST_F(FirstHourTest, LeadsFromTheFirstTapToTheFirstRealBattle) {
    ASSERT_TRUE(GoToBattle());
    const double begin = Time::Now();
    ASSERT_TRUE(pupil.Learn(180, [] { return !Foe() || Foe()->_pIsDead(); })) << WhereHeIs();
    std::cout << "sunk after " << Time::Now() - begin << " s\n";
    ASSERT_TRUE(pupil.Learn(60, [] { return Hand::IsUp<ScreenPlayerHome>(); })) << WhereHeIs();
    EXPECT_GE(ControllerPlayerProfile::_pTrophyCount(), 30) << "he has won";
    EXPECT_TRUE(Knows(eModule::MODFTUE_BR));
    EXPECT_FALSE(GameData::_pInstance()->_noMove || GameData::_pInstance()->_noAttack);
    for (const eModule module : {eModule::MODFTUE_HOME, eModule::MODFTUE_TROPHY, eModule::MODFTUE_UPGRADE}) {
        ASSERT_TRUE(pupil.Learn(60, [&] { return Knows(module); })) << ToText(module) << ": " << WhereHeIs();
        std::cout << ToText(module) << " at " << Time::Now() - begin << " s\n";
    }
    ASSERT_TRUE(pupil.Learn(60, [] { return ControllerNetworkGame::_pGamePlayActive(); })) << WhereHeIs();
    EXPECT_TRUE(Knows(eModule::MODFTUE_PLAY_BR));
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

// Whatever else he taps, and however often he goes back.
struct ClumsyFingersTest : FirstHourTest, testing::WithParamInterface<int> {};

TEST_P(ClumsyFingersTest, FindTheirWayAllTheSame) {
    std::mt19937 source(static_cast<uint32_t>(GetParam()));
    const auto chance = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(source); };
    double nextSlip = 0;
    bool isBack = false;
    const auto isAtSea = [] {
        return ControllerNetworkGame::_pGamePlayActive() &&
               ControllerGameRules::_pInstance()->_pCurrentGameMode() != eGameModes::FTUE;
    };
    ASSERT_TRUE(pupil.Learn(400, [&] {
        if (!Facades<ScreenFacade>::Instance()) {  // a finger has ended the game
            Game::Stop();
            Game::Start();
            Tutorial().EnableFtues();
            nextSlip = 0;
        }
        if (Time::Now() < nextSlip) return isAtSea();
        nextSlip = Time::Now() + (isBack ? 0.6 : chance(1, 5));
        if (isBack || chance(0, 1) < 0.3) {  // what a step back has opened, another one closes
            isBack = !isBack;
            Input::InjectKey(Key::Escape, true);
            Input::InjectKey(Key::Escape, false);
        } else Input::InjectTap({chance(0, 1) * float(Screen::Width()), chance(0, 1) * float(Screen::Height())});
        return isAtSea();
    })) << WhereHeIs();
    EXPECT_FALSE(GameData::_pInstance()->_noMove || GameData::_pInstance()->_noAttack);
    EXPECT_FALSE(TovakEngine::UIInputBlocker::_pIsInputBlocked());
}
INSTANTIATE_TEST_SUITE_P(Seeds, ClumsyFingersTest, testing::Range(1, 5));

TEST_F(FirstHourTest, GoesOnAfterTheProgramHasEndedAtAnyMoment) {
    std::map<eModule, int> told;
    const Event<eModule>::Handler handler = [&](eModule module) { ++told[module]; };
    ControllerModularFTUE::_onCurrentFtueComplete.Add(handler);
    for (const float seconds : {14.f, 30.f, 16.f, 20.f, 23.f, 26.f, 34.f}) {
        pupil.Learn(seconds, [] { return false; });
        Game::Stop();
        Game::Start();
        Tutorial().EnableFtues();
    }
    EXPECT_TRUE(pupil.Learn(120, [] {
        return ControllerNetworkGame::_pGamePlayActive() && Knows(eModule::MODFTUE_PLAY_BR);
    })) << WhereHeIs();
    for (const auto& [module, times] : told) EXPECT_EQ(times, 1) << ToText(module);
    ControllerModularFTUE::_onCurrentFtueComplete.Remove(handler);
}

// What is said on the free sea, each at its moment.
TEST_F(FirstHourTest, TheFreeSeaIsExplainedAsItHappens) {
    Tutorial().DisableFtues();
    ASSERT_TRUE(Hand::GoHome());
    SaveSlotFacade::SetString("FINISHED_FTUES",
                              "MODFTUE_BR,MODFTUE_HOME,MODFTUE_TROPHY,MODFTUE_UPGRADE,MODFTUE_PLAY_BR");
    SaveSlotFacade::SetInt("FTUES_VERSION", 1);
    Tutorial().EnableFtues();
    Tutorial().ReloadData();
    ASSERT_TRUE(Hand::Tap("FreeSail"));
    ASSERT_TRUE(pupil.Learn(40, [] { return Knows(eModule::MODFTUE_FREESAIL_WELCOME); })) << WhereHeIs();
    const std::pair<Event<>*, eModule> moments[] = {
        {&Moments::_OnChestIslandShown, eModule::MODFTUE_FREESAIL_MINI_MAP},
        {&Moments::_OnIslandChestTaken, eModule::MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT},
        {&Moments::_OnChestCarrierSunk, eModule::MODFTUE_FREESAIL_SINK_ENEMY},
        {&Moments::_OnSeaChestTaken, eModule::MODFTUE_FREESAIL_COLLECT_LOOT},
        {&Moments::_OnChestSold, eModule::MODFTUE_FREESAIL_SHOP},
        {&Moments::_OnIslandRisen, eModule::MODFTUE_FREESAIL_ISLAND_RISE},
        {&Moments::_OnTreasureIslandReached, eModule::MODFTUE_FREESAIL_ISLAND_RUN},
        {&Moments::_OnPrizeReached, eModule::MODFTUE_FREESAIL_ISLAND_WIN}};
    for (const auto& [moment, module] : moments) {
        ASSERT_TRUE(pupil.Learn(30, [] { return Tutorial()._pCurrentFtue() == eModule::NONE; })) << WhereHeIs();
        (*moment)();
        EXPECT_TRUE(pupil.Learn(20, [&] { return Knows(module); })) << ToText(module) << ": " << WhereHeIs();
    }
}

}  // namespace
