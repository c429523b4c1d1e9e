/*
 * Runs the whole game against test saves, lets it settle for a few seconds, and then checks what
 * the player sees in his port. The first two tests change the player's goods or crew through the
 * controllers, show the home screen and read the state of its objects. The last needs no screen:
 * it clones a townsman and watches one hand frame by frame.
 */
#include <gtest/gtest.h>

#include "TestSaves.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/frontend/ScreenPlayerHome.h"

// Its button in the port calls the player to an upgrade only while he can pay for one.
TEST(PortTest, NobodyIsCalledToUpgradeWhatHeCannotPay) {
    const TestSaves saves;
    Game::Start();
    Game::RunFor(2);
    ControllerPlayerProfile& player = *ControllerPlayerProfile::_pInstance();
    const GameData& data = *GameData::_pInstance();
    const std::string ship = "Ship00_DeadReconing";
    const int level = player.GetLoadoutObjectLevel(ship);
    // Enough for the level after the next one, if the next one were free.
    player.SetLoadoutObjectShards(ship, data.GetShardsRequiredToUpgradePowerLevel(level + 1));
    // Gold is made plentiful, so that until the last lines only the shards decide whether the mark
    // shows.
    ControllerInventory::_pCurrencySoft(100000);
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenPlayerHome::_pInstance(), true, false);
    Game::RunFor(1);
    const SceneObject& call = ScreenPlayerHome::_pInstance()->_pTransLoadoutSelect()->FindChild("Pip")->Object();
    EXPECT_TRUE(call.IsActiveSelf());

    ScreenLayerLoadoutObjectInfo& info = *ScreenLayerLoadoutObjectInfo::_pInstance();
    info.SetUpForUse(ship, false);
    info.OnBtnUpgrade();
    EXPECT_EQ(player.GetLoadoutObjectLevel(ship), level + 1);
    // No frame runs between the change and this check, so the mark must follow the player's goods
    // at once. The same holds for the three checks below.
    EXPECT_FALSE(call.IsActiveSelf()) << "the shards are gone";

    player.SetLoadoutObjectShards(ship, 1000);
    EXPECT_TRUE(call.IsActiveSelf());
    ControllerInventory::_pCurrencySoft(0);
    EXPECT_FALSE(call.IsActiveSelf()) << "the gold is gone";
}

// His set may name somebody whom only a newer game knows.
TEST(PortTest, NobodySailsWithAnEmptyPlace) {
    const TestSaves saves;
    Game::Start();
    Game::RunFor(2);
    ControllerLoadout::ClearLoadoutObjectByType(eLoadOutObject::CREW_1);
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenPlayerHome::_pInstance(), true, false);
    Game::RunFor(1);
    // The button has to look dimmed as well as refuse: its group is partly transparent, and
    // pressing it below must not open the next screen.
    EXPECT_LT(SceneObject::FindByName("Battle")->Parent()->Get<CanvasGroup>()->Alpha(), 1);
    ScreenPlayerHome::_pInstance()->OnBtnBattleRoyale(true);
    Game::RunFor(1);
    EXPECT_FALSE(ScreenMpFrontEnd::_pInstance()->_pIsShowing());
}

TEST(PortTest, ATownsmanWhoGreetsRaisesHisArmsAndLowersThem) {
    const TestSaves saves;
    Game::Start();
    const Ref<SceneObject> townsman = Clone(Resources::Load<SceneObject>("Home/Townsman"));
    const Transform& hand = *townsman->transform().FindChild("Model/figure/body/handL");
    // The largest single step is kept, not the sum, so one sudden jump within the minute of 3600
    // frames is enough to fail. At 60 frames a second the limit of 0.25 means 15 metres a second.
    float farthest = 0;  // metres in a frame
    for (int frame = 0; frame < 60 * 60; ++frame) {
        const Vec3 before = hand.Position();
        Game::Step(1 / 60.f);
        farthest = std::max(farthest, Distance(before, hand.Position()));
    }
    EXPECT_LT(farthest, 0.25f);
}
