// The first drag and the first tap of all, made while the box still asks for them, and a player who loses his way.
#include "Hand.h"
#include "TestSaves.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/TestSea.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenLayerUpgrade.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

#include <gtest/gtest.h>

namespace {

// Looks closely at single moments of the first battle and at the way from its end to the next one.
// A Pupil plays a newcomer's game up to a given text; then the test itself places the ship,
// touches stick and buttons with injected fingers, and checks what ship, foe and tutorial finger
// do. Texts are recognised by their localisation key, so the order of the lessons matters: a test
// can only wait for a text that is still to come.
struct FirstTouchesTest : testing::Test {
    FirstTouchesTest() { Game::Start(); }
    ~FirstTouchesTest() override { Game::Stop(); }

    // And has had time to read it.
    void LearnUntilTold(const char* key) {
        ASSERT_TRUE(pupil.Learn(90, [&] { return IsTold(key); })) << key << Pupil::WhereHeIs();
        // Learning can stop while finger 1 is still down. It is lifted here so that it does not go
        // on acting beside the test's own finger 7.
        Input::InjectTouch(1, {}, TouchPhase::Ended);
        Game::RunFor(1);
    }
    // Compares the text on show with the localised string, and only while somebody speaks. Before
    // the popup exists the answer is simply no.
    static bool IsTold(const char* key) {
        const auto& popup = ScreenLayerCharacterPopup::_pInstance();
        return popup && popup->_pIsSpeaking() && popup->_pText() == LocalisationFacade::Instance().GetString(key);
    }
    static ActorLogicBoat& Ship() { return *ActorDataBoat::FindLocalPlayerBoat(); }
    // Needs a foe in use: the search result is used at once, without a look whether anything was
    // found.
    static ActorLogicBoat& Foe() {
        const auto& ships = ActorDataBoat::_pListBoats();
        return **std::ranges::find_if(ships, [](const auto& ship) { return ship->_pIsInUse() && !ship->_pIsPlayer(); });
    }

    TestSaves saves{TestSaves::Newcomer()};
    Pupil pupil;
};

TEST_F(FirstTouchesTest, DoWhatTheyAreAskedForAndTheFoeIsNeverFar) {
    ASSERT_TRUE(pupil.Learn(60, &Pupil::IsInBattle));
    Input::InjectTap(Extensions::GetScreenSpacePos(ScreenHUD::_pInstance()->_pTransFireButton()));
    Game::RunFor(0.5f);
    EXPECT_EQ(TestSea::BallsInTheAir(), 0) << "he has no guns yet";

    ASSERT_NO_FATAL_FAILURE(LearnUntilTold("FTUE_MSG_02"));
    const Vec3 start = Ship()._pPosition();
    // No finger is down for these two seconds, so any way the ship made would be its own doing.
    Game::RunFor(2);
    EXPECT_LT(Distance(Ship()._pPosition(), start), 0.5f) << "it waits for him";
    const Vec2 pad = Extensions::GetScreenSpacePos(DPadSea::_pInstance()->transform());
    Input::InjectTouch(7, pad, TouchPhase::Began);
    // The finger goes down on the middle of the stick and is then dragged 40 to the right, which
    // must carry the ship along x.
    Input::InjectTouch(7, pad + Vec2{40, 0}, TouchPhase::Moved);
    Game::RunFor(2);
    EXPECT_GT(Ship()._pPosition().x, start.x + 4);
    Input::InjectTouch(7, pad, TouchPhase::Ended);

    // The last two places are about 262 apart, so a foe that stayed put could not be within 95 of
    // both. It has one second each time to turn up near him.
    for (const Vec3 place : {Vec3{-120, 0, 60}, Vec3{20, 0, 150}, Vec3{100, 0, -100}}) {
        Ship().Teleport(place, Vec3::Forward());
        Game::RunFor(1);
        EXPECT_LT(Distance(Foe()._pPosition(), place), 95) << "he is lost at " << ToText(place);
    }

    ASSERT_NO_FATAL_FAILURE(LearnUntilTold("FTUE_MSG_06BR"));
    const float health = Foe()._pHealth();
    // The foe lies 6 away along z while the ship heads along x, so it is abeam, where the guns can
    // reach it.
    Ship().Teleport(Foe()._pPosition() + Vec3{0, 0, -6}, Vec3::Right());
    Game::RunFor(0.1f);
    Input::InjectTap(Extensions::GetScreenSpacePos(ScreenHUD::_pInstance()->_pTransFireButton()));
    Game::RunFor(1.5f);
    EXPECT_LT(Foe()._pHealth(), health);

    ASSERT_NO_FATAL_FAILURE(LearnUntilTold("FTUE_MSG_07BR"));
    const float before = Foe()._pHealth();
    Input::InjectTap(Extensions::GetScreenSpacePos(ScreenHUD::_pInstance()->_pTransAbility2Button()));
    Game::RunFor(1);
    EXPECT_FALSE(Hand::IsUp<ScreenLayerTutorialFinger>()) << "the trick is refused";
    // The first second only shows that the tap was accepted, as the finger is gone. The damage
    // gets three more, and must take over a fifth without sinking him: from 50 to below 40, but
    // not to nothing.
    Game::RunFor(3);
    EXPECT_TRUE(Foe()._pIsAlive() && Foe()._pHealth() < before * 0.8f) << "his bar tells nothing of the trick";
}

// The finger calls for a shot only when one can hit; until then it shows the stick.
TEST_F(FirstTouchesTest, TeachToTurnTheSideToTheFoe) {
    ASSERT_NO_FATAL_FAILURE(LearnUntilTold("FTUE_MSG_06BR"));
    const Transform& pad = DPadSea::_pInstance()->transform();
    const Transform& guns = ScreenHUD::_pInstance()->_pTransFireButton();
    const auto isShown = [](const Transform& button) {
        return ScreenLayerTutorialFinger::_pInstance()->_pIsAt(button);
    };
    // Always puts the ship 9 from the foe on the same side, so the heading alone decides: forward
    // has the foe ahead, right has it abeam, and backward has it astern. The half second gives the
    // finger time to move.
    const auto sailAt = [](Vec3 forward) {
        Ship().Teleport(Foe()._pPosition() + Vec3{0, 0, -9}, forward);
        Game::RunFor(0.5f);
    };
    sailAt(Vec3::Forward());
    EXPECT_TRUE(isShown(pad));
    Game::RunFor(3);
    // Above 0.95 means less than about 18 degrees off the old course. The turn below must then
    // bring it within about 37 degrees of the x axis, which is what 0.8 stands for.
    EXPECT_GT(Ship()._pForward().z, 0.95f) << "it turns alone while he reads";

    const Vec2 stick = Extensions::GetScreenSpacePos(pad);
    Input::InjectTouch(7, stick, TouchPhase::Began);
    Input::InjectTouch(7, stick + Vec2{40, 0}, TouchPhase::Moved);
    Game::RunFor(2);
    EXPECT_GT(Ship()._pForward().x, 0.8f) << "he cannot turn it while he is told to";
    // The stick is still held to the right, which keeps the ship on this heading while the finger
    // is looked at.
    sailAt(Vec3::Right());
    EXPECT_TRUE(isShown(guns));
    Input::InjectTouch(7, stick, TouchPhase::Ended);

    sailAt(Vec3::Forward() * -1);
    EXPECT_FALSE(isShown(guns));
    // No touch is down during these nine seconds, so the game itself must bring the foe before the
    // guns.
    Game::RunFor(9);
    EXPECT_TRUE(isShown(guns)) << "nobody helps him";
}

// The crew sees nobody there, and the finger shows its button all the same.
TEST_F(FirstTouchesTest, TheFirstTrickIsLearntAlsoWithTheFoeRightAhead) {
    ASSERT_NO_FATAL_FAILURE(LearnUntilTold("FTUE_MSG_07BR"));
    ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
    // Foe dead ahead is the case where no gun bears. Only the next text, within 30 seconds, proves
    // that he got past the trick.
    Ship().Teleport(Foe()._pPosition() + Vec3{0, 0, -10}, Vec3::Forward());
    EXPECT_TRUE(pupil.Learn(30, [] { return IsTold("FTUE_MSG_08BR"); })) << Pupil::WhereHeIs();
}

// He taps what the finger shows, whoever speaks.
TEST_F(FirstTouchesTest, LeadFromTheFirstVictoryToTheNextBattleWithoutDetours) {
    // The pupil plays only up to the results. From there the loop taps for itself, so that each
    // tap can be counted.
    ASSERT_TRUE(pupil.Learn(150, [] { return Hand::IsUp<ScreenResultsSeaBattle>(); })) << Pupil::WhereHeIs();
    int taps = 0;
    const double end = Time::Now() + 150;
    while (!Pupil::IsInRealBattle() && Time::Now() < end) {
        Game::RunFor(1);
        const auto& popup = ScreenLayerCharacterPopup::_pInstance();
        const bool isShown = Hand::IsUp<ScreenLayerTutorialFinger>();
        if (popup->_pIsInputBlocked()) continue;
        const bool isFeast = Hand::IsUp<ScreenLayerUpgrade>();
        if (isFeast) Game::RunFor(4);
        else if (!isShown && !popup->_pIsSpeaking()) {
            // A tap that finds no such button adds nothing, and the loop looks again a second
            // later.
            taps += Hand::Tap("Continue");
            continue;
        }
        // While a text has more to come, the middle of the screen is tapped to move it on, even if
        // the finger is up already. The finger's place is tapped at the last text or when nobody
        // speaks.
        const bool isAsked = isShown && (!popup->_pIsSpeaking() || popup->_pIsAtLastText());
        Input::InjectTap(isAsked ? Extensions::GetScreenSpacePos(SceneObject::FindByName("FingerPlace")->transform())
                                 : Vec2{float(Screen::Width()), float(Screen::Height())} / 2);
        ++taps;
    }
    EXPECT_TRUE(Pupil::IsInRealBattle()) << Pupil::WhereHeIs();
    EXPECT_LE(taps, 18);
}

}  // namespace
