// The first hour of a stranger, by fingers that know only what the screen points at.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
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
    ASSERT_TRUE(pupil.Learn(180, [] { return !Foe() || Foe()->_pIsDead(); }))
        << WhereHeIs();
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

}  // namespace
