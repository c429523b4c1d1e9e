// The lessons of the first battle, each as the player does what he is told.
#include "Hand.h"
#include "TestSaves.h"
#include "engine/core/ViewExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

#include <gtest/gtest.h>

namespace {

// The saves and the pupil are members, so they exist before the constructor starts the game as a
// newcomer's, and they outlive the stop in the destructor.
struct FirstBattleTest : testing::Test {
    FirstBattleTest() { Game::Start(); }
    ~FirstBattleTest() override { Game::Stop(); }

    // The popup may not exist yet, hence the first check. The text is compared in localised form,
    // so two keys with the same wording could not be told apart.
    static bool IsTold(const char* key) {
        const auto& popup = ScreenLayerCharacterPopup::_pInstance();
        return popup && popup->_pIsSpeaking() && popup->_pText() == LocalisationFacade::Instance().GetString(key);
    }
    // And has tapped it away.
    void Hear(const char* key) {
        // A failed assertion leaves just this function, which is why callers wrap it in
        // ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(pupil.Learn(90, [&] { return IsTold(key); })) << key << Pupil::WhereHeIs();
        Input::InjectTouch(1, {}, TouchPhase::Ended);
        Game::RunFor(1);
        // Closes the popup directly after the tap, so the next lesson starts without it in either
        // case.
        ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
        Game::RunFor(0.5f);
    }
    static void Steer(float seconds) {
        // The finger goes down in the middle of the pad and is dragged 40 to the right, and that
        // is held for the time given. Lifting it gets 0.1 s of its own so that the release is
        // noticed.
        const Vec2 pad = Extensions::GetScreenSpacePos(DPadSea::_pInstance()->transform());
        Input::InjectTouch(7, pad, TouchPhase::Began);
        Input::InjectTouch(7, pad + Vec2{40, 0}, TouchPhase::Moved);
        Game::RunFor(seconds);
        Input::InjectTouch(7, pad, TouchPhase::Ended);
        Game::RunFor(0.1f);
    }
    // Nine metres off and at right angles to the line between them, so the foe lies before the
    // guns of one side.
    static void LieBesideFoe() { Ship().Teleport(Foe()._pPosition() + Vec3{0, 0, -9}, Vec3::Right()); }
    // Once, and lies beside the foe for what comes next.
    void LearnToFire() {
        // The second message is waited for beside the foe. The ship may move while the talk and
        // the shot go on, so it is put back at the end.
        ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_03BR"));
        LieBesideFoe();
        ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_06BR"));
        ScreenHUD::_pInstance()->_pOnFirePressed();
        LieBesideFoe();
    }
    // A hidden button keeps its object and is merely transparent, so the alpha has to be asked.
    static bool IsSeen(const Transform& button) { return button.Object().Get<CanvasGroup>()->Alpha() > 0; }
    static ActorLogicBoat& Ship() { return *ActorDataBoat::FindLocalPlayerBoat(); }
    // The result is dereferenced at once, so a foe must be in play when this is called. Pooled
    // ships that are not in use are passed over.
    static ActorLogicBoat& Foe() {
        const auto& ships = ActorDataBoat::_pListBoats();
        return **std::ranges::find_if(ships, [](const auto& ship) { return ship->_pIsInUse() && !ship->_pIsPlayer(); });
    }

    TestSaves saves{TestSaves::Newcomer()};
    Pupil pupil;
};

TEST_F(FirstBattleTest, HeLearnsToSteerAsLongAsHeSteers) {
    ASSERT_TRUE(pupil.Learn(60, [] { return IsTold("FTUE_MSG_02"); }));
    const Vec3 start = Ship()._pPosition();
    Game::RunFor(2);
    EXPECT_LT(Distance(Ship()._pPosition(), start), 0.5f) << "it waits for him";
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_02"));
    // Three seconds of steering and three idle ones must leave the finger up, while 2.3 more of
    // steering take it away. So the lesson ends somewhere between 3 and 5.3 seconds at the helm.
    Steer(3);
    Game::RunFor(3);
    EXPECT_TRUE(Hand::IsUp<ScreenLayerTutorialFinger>()) << "idle seconds count";
    Steer(2.3f);
    Game::RunFor(0.3f);
    EXPECT_FALSE(Hand::IsUp<ScreenLayerTutorialFinger>());
    EXPECT_TRUE(Hand::Wait(3, [] { return IsTold("FTUE_MSG_03BR"); }));
}

TEST_F(FirstBattleTest, TheKeyThatEndsTheTalkIsNotTheShotThatHeLearns) {
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_03BR"));
    LieBesideFoe();
    ASSERT_TRUE(pupil.Learn(20, [] { return IsTold("FTUE_MSG_06BR"); }));
    Game::RunFor(1);
    // Presses and releases the key, then reports whether the finger has gone, which is the sign
    // that the shot was accepted. The first press only ends the talk, so it must report false.
    const auto fire = [] {
        Input::InjectKey(Key::Space, true);
        Game::RunFor(0.1f);
        Input::InjectKey(Key::Space, false);
        Game::RunFor(1);
        return !Hand::IsUp<ScreenLayerTutorialFinger>();
    };
    EXPECT_FALSE(fire());
    EXPECT_TRUE(fire());
}

TEST_F(FirstBattleTest, WhoeverReadsSlowlyIsStillBesideTheFoe) {
    ASSERT_NO_FATAL_FAILURE(LearnToFire());
    ASSERT_TRUE(pupil.Learn(20, [] { return IsTold("FTUE_MSG_06_BR_ENEMYATTACK"); }));
    // The message is left unanswered for 20 seconds, during which the ships must not drift apart.
    Game::RunFor(20);
    EXPECT_LT(Distance(Ship()._pPosition(), Foe()._pPosition()), 20);
}

TEST_F(FirstBattleTest, TheHandPointsAtTheTrickOnlyWhereItReachesTheFoe) {
    ASSERT_NO_FATAL_FAILURE(LearnToFire());
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_07BR"));
    // Fifty metres off and facing away the trick cannot reach, so the finger must vanish; back
    // beside the foe it returns.
    Ship().Teleport(Foe()._pPosition() + Vec3{0, 0, -50}, Vec3{0, 0, -1});
    Game::RunFor(1);
    EXPECT_FALSE(Hand::IsUp<ScreenLayerTutorialFinger>());
    LieBesideFoe();
    Game::RunFor(1);
    EXPECT_TRUE(Hand::IsUp<ScreenLayerTutorialFinger>());
}

TEST_F(FirstBattleTest, FourShotsInARowTakeTheGunsAwayUntilTheTricksAreLearnt) {
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_03BR"));
    const ScreenHUD& hud = *ScreenHUD::_pInstance();
    LieBesideFoe();
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_06BR"));
    EXPECT_TRUE(IsSeen(hud._pTransFireButton()));
    // All four presses come without a step in between; the button is looked at only after 0.1 s
    // has let the change show.
    for (int shot = 0; shot < 4; ++shot) hud._pOnFirePressed();
    Game::RunFor(0.1f);
    EXPECT_FALSE(IsSeen(hud._pTransFireButton()));

    LieBesideFoe();
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_07BR"));
    // The tricks are handed out one at a time, so the second button must still be hidden.
    EXPECT_TRUE(IsSeen(hud._pTransAbility1Button()) && !IsSeen(hud._pTransAbility2Button()));
    EXPECT_TRUE(ScreenLayerTutorialFinger::_pInstance()->_pIsAt(hud._pTransAbility1Button()));
    // Index 0 is the first trick and index 1, pressed further down, the second. Each press is what
    // lets the lesson go on.
    hud._pAbilityInterfaces().front()->_pBtnsActive()[0]->_pOnButtonPressed();
    ASSERT_NO_FATAL_FAILURE(Hear("FTUE_MSG_08BR"));
    EXPECT_TRUE(ScreenLayerTutorialFinger::_pInstance()->_pIsAt(hud._pTransAbility2Button()));
    EXPECT_TRUE(GameData::_pInstance()->_noMove);
    hud._pAbilityInterfaces().front()->_pBtnsActive()[1]->_pOnButtonPressed();
    Game::RunFor(0.2f);
    // With both tricks used the guns are back. The foe is let loose to sail but still may not
    // attack.
    EXPECT_TRUE(IsSeen(hud._pTransFireButton()));
    EXPECT_TRUE(GameData::_pInstance()->_noAttack && !GameData::_pInstance()->_noMove) << "the foe may sail now";
}

TEST_F(FirstBattleTest, TheHandPointsAtTheWayOnOnlyWhereItCanBeSeen) {
    // Needs the results screen to exist, as its instance is dereferenced without a check.
    const auto isShown = [] {
        return ScreenLayerTutorialFinger::_pInstance()->_pIsAt(
            *ScreenResultsSeaBattle::_pInstance()->_pTransContinueButton());
    };
    // The order matters: the results screen must be up before isShown is first called. The battle
    // gets up to 200 seconds to end, and the finger 10 more to appear.
    ASSERT_TRUE(pupil.Learn(200, [] { return Hand::IsUp<ScreenResultsSeaBattle>(); }) && Hand::Wait(10, isShown));
    // Opening the loadout over the results covers the button, so the finger must go, and come back
    // within two seconds of leaving.
    ScreenLayerLoadoutView::ShowFor(ControllerNetworkUsers::_pLocalPlayerUser());
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerLoadoutView>());
    EXPECT_FALSE(isShown());
    Hand::GoBack();
    EXPECT_TRUE(Hand::Wait(2, isShown));
}

}  // namespace
