// Who only watches is shown that he can look about, but who has lost his ship reads how he did, and is left in peace.
#include "Hand.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "match/ControllerNetworkGame.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/ScreenHUD.h"

#include <gtest/gtest.h>

namespace {

TEST(SpectatorHintTest, ShowsItselfUntilHeHasLookedAbout) {
    const TestSaves saves;
    const auto isShown = [] {
        return ScreenLayerTutorialFinger::_pInstance()->_pIsAt(DPadSea::_pInstance()->transform());
    };
    const auto isGone = [&] { return !isShown(); };
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::GoOn({"Battle"}, 30, &Beginner::IsAtHelm));
    ControllerCamera::SwitchToMod(eCameraMods::SPECTATE);
    ASSERT_TRUE(Hand::Wait(8, isShown));
    EXPECT_TRUE(Hand::Wait(12, isGone) && Hand::Wait(8, isShown)) << "it comes and goes";
    EXPECT_FALSE(TovakEngine::SaveSlotFacade::GetBool("SpecDone"));
    Pupil pupil;
    EXPECT_TRUE(pupil.Learn(3, isGone));
    EXPECT_TRUE(TovakEngine::SaveSlotFacade::GetBool("SpecDone"));
    EXPECT_FALSE(Hand::Wait(20, isShown));
    Game::Stop();
}

TEST(SpectatorHintTest, NothingCallsACaptainWithoutAShip) {
    const TestSaves saves;
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::GoOn({"Battle"}, 30, &Beginner::IsAtHelm));
    const ScreenHUD& hud = *ScreenHUD::_pInstance();
    const auto isWarned = [] {
        const SceneObject* const aside = SceneObject::FindByName("Aside");
        return aside && aside->GetBelow<Label>()->Text().find("The storm") != std::string::npos;
    };
    ControllerNetworkGame::_pInstance()->TriggerShowIsland();
    ASSERT_TRUE(Hand::Wait(20, [&] { return hud._pIslandArrowPointerEnabled() && Beginner::IsAtHelm(); }));
    MatchDisplay::Get()->ShowWarning("The storm", "");
    ASSERT_TRUE(Hand::Wait(5, isWarned));
    ActorDataBoat::FindLocalPlayerBoat()->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Game::RunFor(0.5f);
    MatchDisplay::Get()->ShowWarning("The storm", "");
    const auto isCalled = [&] {
        return isWarned() || hud._pIslandArrowPointerEnabled() || Hand::IsUp<ScreenLayerTutorialFinger>();
    };
    EXPECT_FALSE(Hand::Wait(15, isCalled));
    EXPECT_TRUE(hud._pWords()._pIsFateTold());
    Game::Stop();
}

}  // namespace
