// Who only watches is shown that he can look about.
#include "Hand.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"

#include <gtest/gtest.h>

namespace {

TEST(SpectatorHintTest, ShowsItselfUntilHeHasLookedAbout) {
    const TestSaves saves;
    const auto isShown = [] { return Hand::IsUp<ScreenLayerTutorialFinger>(); };
    const auto isGone = [&] { return !isShown(); };
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::GoOn({"Battle"}, 30, &Beginner::IsAtHelm));
    ActorDataBoat::FindLocalPlayerBoat()->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    ASSERT_TRUE(Hand::Wait(10, [] { return ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE; }));
    ASSERT_TRUE(Hand::Wait(8, isShown));
    EXPECT_TRUE(Hand::Wait(12, isGone) && Hand::Wait(8, isShown)) << "it comes and goes";
    EXPECT_FALSE(TovakEngine::SaveSlotFacade::GetBool("SpecDone"));
    Pupil pupil;
    EXPECT_TRUE(pupil.Learn(3, isGone));
    EXPECT_TRUE(TovakEngine::SaveSlotFacade::GetBool("SpecDone"));
    EXPECT_FALSE(Hand::Wait(20, isShown));
    Game::Stop();
}

}  // namespace
