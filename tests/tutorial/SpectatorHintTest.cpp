// Who only watches is shown that he can look about, but who has lost his ship reads how he did, and is left in peace.
#include "Hand.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "ships/ActorDataBoat.h"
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

}  // namespace
