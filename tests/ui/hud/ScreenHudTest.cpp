// The HUD in a real battle, with fingers and keys.
#include "ui/hud/ScreenHUD.h"

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "actors/MatchDisplay.h"
#include "actors/eDamageType.h"
#include "engine/core/ViewExtensions.h"
#include "hazards/HazardTools.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/CountdownTimer.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/interface/CanvasGroup.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "tutorial/ModularFTUEBase.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/hud/CountDown.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/HUDPointer.h"
#include "ui/hud/HUDPointers.h"
#include "ui/hud/HudPain.h"
#include "ui/hud/ScreenIslandHop.h"
#include "ui/hud/ScreenLayerRespawn.h"
#include "weather/ControllerBattleArea.h"

namespace {

// Plays the HUD within a battle reached the way a player gets there, from home through the Battle
// button. The tests press keys, tap, or call the HUD directly, let the game run, and look at the
// ship, the touches or the parts of the screen. Keys held for steering turn up as touches, which
// is why several tests count those. When a test is over the game stops and no problem may have
// been reported, so a test can also fail by what its own lines don't look at.
struct ScreenHudTest : testing::Test {
    ScreenHudTest() {
        Game::Start();
        EXPECT_TRUE(Hand::GoHome() && Hand::Tap("Battle"));
        EXPECT_TRUE(Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
        Game::RunFor(0.2f);
        ship = ActorDataBoat::FindLocalPlayerBoat();
    }
    ~ScreenHudTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }
    static ScreenHUD& Hud() { return *ScreenHUD::_pInstance(); }
    // Only the keys given here are released, so one pressed before stays down. The tenth of a
    // second at the end lets the release be noticed before the next press.
    static void Hold(std::initializer_list<Key> keys, float seconds) {
        for (const Key key : keys) Input::InjectKey(key, true);
        Game::RunFor(seconds);
        for (const Key key : keys) Input::InjectKey(key, false);
        Game::RunFor(0.1f);
    }
    static int CountLines() {
        int lines = 0;
        // A line that is switched off adds 0, so only those in use count.
        for (const GameEvent* line : Hud().Object().GetAllBelow<GameEvent>()) lines += line->Object().IsActive();
        return lines;
    }

    TestSaves saves;
    Messages messages;
    // Belongs to the battle that the constructor began. A test that sails into another has to look
    // it up again.
    Ref<ActorLogicBoat> ship;
};

TEST_F(ScreenHudTest, KeysStandInForFingers) {
    Hold({Key::D}, 2);
    // A copy, since the ship goes on turning.
    const Vec3 right = ship->_pForward();
    Hold({Key::W}, 2);
    // Below 0.9 the two headings lie more than about 26 degrees apart, so the second key has
    // really turned the ship.
    EXPECT_LT(Dot(ship->_pForward(), right), 0.9f);

    int shots = 0;
    Hud()._pOnFirePressed.Add([&] { ++shots; });
    Hold({Key::Space}, 0.2f);
    EXPECT_EQ(shots, 1);
    // Steering must neither swallow the shot nor add one: the count goes from 1 to 2.
    Hold({Key::W, Key::Space}, 0.2f);  // both at once
    EXPECT_EQ(shots, 2);
    // With all keys up, no touch may be left behind.
    EXPECT_EQ(Input::TouchCount(), 0);

    const CanvasGroup& pad = *DPadSea::_pInstance()->Object().Get<CanvasGroup>();
    EXPECT_GT(pad.Alpha(), 0);
    GameData::_pInstance()->_virtualJoystickVisible = false;
    Game::RunFor(0.3f);
    EXPECT_EQ(pad.Alpha(), 0) << "who makes the game can do without it";
}

TEST_F(ScreenHudTest, AHeldKeySteersTheNextShipAlsoWhenTheMouseHasClicked) {
    Input::InjectKey(Key::W, true);
    Game::RunFor(0.1f);
    Input::InjectTap({600, 400});
    Game::RunFor(0.1f);
    ship->_pController()->EndDrag();  // it has sunk
    Game::RunFor(0.1f);
    // The key has been down all along, with no new press after the drag was ended, so the input
    // must come from its still being held.
    EXPECT_TRUE(ship->_pController()->_pHasActiveInput());
    Input::InjectKey(Key::W, false);
}

TEST_F(ScreenHudTest, AHeldKeyPressesNothingOfAQuestionAndSteersOnceThatIsGone) {
    Hand::GoBack();
    ASSERT_TRUE(Hand::WaitFor<ScreenYesNoPopup>());
    Input::InjectKey(Key::W, true);
    Game::RunFor(1);
    EXPECT_TRUE(Hand::IsUp<ScreenYesNoPopup>());
    // While the question is up the held key makes no touch, so it can't press a button there.
    EXPECT_EQ(Input::TouchCount(), 0);
    ASSERT_TRUE(Hand::Tap("No"));
    Game::RunFor(1);
    // The key was never let go, so its touch comes by itself once the question has gone.
    EXPECT_EQ(Input::TouchCount(), 1);
    Input::InjectKey(Key::W, false);
}

TEST_F(ScreenHudTest, WhoPlaysByKeysAnswersARemarkAndSailsOn) {
    ScreenLayerCharacterPopup::ShowCharacter("FTUE_BUBBLE_BEARD", eCharacterPosition::BETWEEN,
                                             {{ePopupCharacter::BUBBLE_BEARD, "FTUE_MSG_10"}});
    Game::RunFor(1);
    int shots = 0;
    Hud()._pOnFirePressed.Add([&] { ++shots; });
    Input::InjectKey(Key::W, true);
    // Lets go of Space alone. W stays down, and its touch is the one counted below.
    Hold({Key::Space}, 0.5f);
    EXPECT_FALSE(Hand::IsUp<ScreenLayerCharacterPopup>());
    EXPECT_EQ(shots, 0) << "the key that answers is no shot";
    EXPECT_EQ(Input::TouchCount(), 1);
    Input::InjectKey(Key::W, false);
}

TEST_F(ScreenHudTest, WhoMakesARemarkDoesNotHideTheWordsOfTheMatch) {
    ScreenLayerCharacterPopup::ShowCharacter("FTUE_BUBBLE_BEARD", eCharacterPosition::BETWEEN,
                                             {{ePopupCharacter::BUBBLE_BEARD, "FTUE_MSG_BR_POWERUPS"}});
    Hud().ShowLocalisedBannerMessage("POWERUP_INCREASED_HEALTH", "TEXT_LEVELUP");
    Game::RunFor(1);
    const auto place = [](const SceneObject& shown, const char* part) {
        return Extensions::GetScreenSpaceRect(static_cast<RectangleTransform&>(*shown.transform().FindChild(part)));
    };
    // The highest point of the title must lie below the lowest of the ribbon, so the two can't
    // overlap.
    EXPECT_LT(place(*SceneObject::FindByName("Banner"), "Title").Maximum().y,
              place(*SceneObject::FindByName("Waits"), "Ribbon").y);
}

TEST_F(ScreenHudTest, AnAbilityRunsCoolsDownAndRingsOnce) {
    AbilityInterface& row = *Hud()._pAbilityInterfaces().front();
    AbilityButtonActive& button = *row._pBtnsActive().front();
    // Registering three times must not make three listeners, or one press would count as three
    // uses.
    for (int i = 0; i < 3; ++i) row.RegisterAbilitiesForBoat(*ship);  // again and again
    AbilityActive& ability = *ship->_pAbilitiesActive().front();
    int uses = 0;
    button._pOnButtonPressed.Add([&] { ++uses; });
    Hold({Key::Digit1}, 0.1f);
    EXPECT_EQ(uses, 1);
    // Two tenths of a second have gone by, so a short ability may already be cooling down; either
    // state will do.
    EXPECT_TRUE(ability._pIsActive() || ability._pIsCoolingDown());
    Hold({Key::Digit1}, 0.1f);
    Hold({Key::B}, 0.1f);
    EXPECT_EQ(uses, 1) << "the button takes no finger meanwhile, nor a key";
    row.UnRegisterAllAbilities();
    // Called directly, past any check of fingers and keys: once unregistered, the button must
    // report nothing even so.
    button.OnBtnUseAbility();
    EXPECT_EQ(uses, 1);
}

TEST_F(ScreenHudTest, EachHandRingsOnceWhenTheBattleBegins) {
    const auto isRing = [](const AudioSource* source) {
        // Asks for the clip first, as a source may have none.
        return source->PlayingClip() && source->PlayingClip()->Name() == "interface/GUI_ABILITY_READY";
    };
    // One ring for each of the two hands. A third would mean that one of them rang twice.
    EXPECT_EQ(std::ranges::count_if(AudioSource::Playing(), isRing), 2);
}

TEST_F(ScreenHudTest, AButtonPressedAsThePlayerGoesAshoreHasItsSizeAgain) {
    AbilityButtonActive& button = *Hud()._pAbilityInterfaces().front()->_pBtnsActive().front();
    button.OnBtnUseAbility();
    Game::RunFor(0.1f);
    // Makes sure that the press is still changing the size; otherwise the check at the end would
    // prove nothing.
    ASSERT_NE(button.transform().LocalScale().x, 1);
    Hud().Object().SetActive(false);
    Hud().Object().SetActive(true);
    // No step lies between, so the size has to be right at once and not grow back over time.
    EXPECT_EQ(button.transform().LocalScale().x, 1);
}

TEST_F(ScreenHudTest, NewsComeAndGo) {
    GameEventPanel& news = Hud()._pGameEventPanel();
    news.Object().SetActive(false);
    news.Object().SetActive(true);
    // The panel has just been switched on, and at first it drops what it is told. After 3.1
    // seconds it takes lines.
    news.AddEvent("too early", GameEvent::eIcon::NONE);
    EXPECT_EQ(CountLines(), 0);
    Game::RunFor(3.1f);
    // Other ships may add lines of their own, so the twelve are counted on top of these.
    const int others = CountLines();  // the battle goes on
    for (int i = 0; i < 12; ++i) news.AddEvent("a line", GameEvent::eIcon::SKULL);
    EXPECT_EQ(CountLines(), others + 12);
    Game::RunFor(3.5f);
    // Not 0, for the battle may have added lines meanwhile; fewer than 12 is enough to show that
    // the old ones go.
    EXPECT_LT(CountLines(), 12);
}

TEST_F(ScreenHudTest, WordsAreNotSeenBeforeTheyComeIn) {
    Hud().ShowBannerMessage("To the guns!", "");  // after this frame's animations
    // Looked at before any step, for a banner already visible here would flash up for a frame
    // before it comes in.
    EXPECT_EQ(SceneObject::FindByName("Banner")->Get<CanvasGroup>()->Alpha(), 0);
}

TEST_F(ScreenHudTest, InHighWindowsTheButtonsDoNotHideWhoIsCursed) {
    // The size of the screen is shared, so it is kept here and put back at the end.
    const ScreenSize before = Screen::Resolution();
    Screen::SetSize(1024, 768);
    Game::Step();
    Hud().ShowCurseMessage("Hurricane Hetty is cursed!");
    Game::RunFor(0.5f);  // it comes in larger
    const Label& text = *SceneObject::FindByName("CurseBanner")->GetBelow<Label>();
    // Half the size of the text, from its middle, leads to a corner on the right. Only x is
    // compared: the words must end left of the button.
    EXPECT_LT(Extensions::LocalUIToScreenSpace(text.transform(), text.TextSize() / 2).x,
              Extensions::GetScreenSpacePos(Hud()._pTransAbility2Button()).x);
    Screen::SetSize(before.width, before.height);
}

TEST_F(ScreenHudTest, WhoLeavesAsItAppearsTakesNoMarkersAlong) {
    for (const char* next : {"FreeSail", "Battle"}) {
        // In the second round this comes as soon as the free sail is under way, with no time to
        // settle. Apart from the way there and back nothing is asserted; trouble with markers
        // would show in the messages checked at the end.
        ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
        ASSERT_TRUE(Hand::GoOn({"Continue", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }));
        ASSERT_TRUE(Hand::Tap(next));
        ASSERT_TRUE(Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    }
}

TEST_F(ScreenHudTest, WhoClosesTheGameOnceSunkIsPaidAndLosesTrophiesAsIfHeLeft) {
    // Gives him something to lose, since the check below asks for fewer than 500.
    ControllerTrophyRoad::_pInstance()->AwardTrophies(500);
    // A hit as large as the full health, so that the ship sinks whatever it has left.
    ship->TakeDamage(ship->_pHealthMax(), ship->_pTargetPos(), Vec3::Up(), -1, false, 0);
    ASSERT_TRUE(Hand::Wait(10, [this] { return !ship->_pIsAlive(); }));
    ASSERT_TRUE(Hand::Restart());
    EXPECT_LT(ControllerPlayerProfile::_pTrophyCount(), 500);
    EXPECT_GT(ControllerInventory::_pCurrencySoft(), 0);
}

TEST_F(ScreenHudTest, AVisitAshoreTakesNoKills) {
    const auto doesSay = [](const char* text) {
        return std::ranges::any_of(Hud().Object().GetAllBelow<Label>(),
                                   [&](const Label* label) { return label->Text() == text; });
    };
    // Set by hand to a number easily told from others, and looked for again after the visit.
    Hud()._pPlayerKills("77");
    EXPECT_TRUE(doesSay("77"));
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenIslandHop::_pInstance());
    Game::RunFor(1);
    EXPECT_FALSE(Hud()._pIsShowing());
    Hud().ReturnFromIsland();
    Game::RunFor(1);
    EXPECT_TRUE(Hud()._pIsShowing());
    EXPECT_TRUE(doesSay("77"));
}

TEST_F(ScreenHudTest, PainAndCountdownEndWithTheScreen) {
    const CanvasGroup& red = *HudPain::_pInstance()->Object().Get<CanvasGroup>();
    CountDown& countDown = *Hud().Object().GetBelow<CountDown>(true);
    ship->Teleport({2000, 0, 0}, Vec3::Forward());
    countDown.StartCounting();
    Game::RunFor(0.3f);
    EXPECT_GT(red.Alpha(), 0);
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenIslandHop::_pInstance());
    Game::RunFor(1);
    EXPECT_FALSE(countDown._pActive());
    // Back in the middle before the HUD returns, so nothing hurts any more, and red still on the
    // screen could only be left over.
    ship->Teleport({}, Vec3::Forward());
    Game::RunFor(0.1f);
    Hud().ReturnFromIsland();
    Game::RunFor(0.5f);
    EXPECT_EQ(red.Alpha(), 0);
}

TEST_F(ScreenHudTest, WhoWatchesDoesNotLeaveByAButtonThatAFilmHides) {
    Hud()._pSpectatorMode(true);
    // Hidden comes first, because the tap on the visible button ends the battle. The result of the
    // tap is not checked, as there may be nothing to hit while the button is hidden.
    for (const bool isHidden : {true, false}) {
        Hud().ShowOnlyBanners(isHidden);
        Game::RunFor(0.1f);
        Hand::Tap("Continue");
        EXPECT_EQ(ControllerNetworkGame::_pGamePlayActive(), isHidden);
    }
}

TEST_F(ScreenHudTest, TheRespawnCountsDown) {
    const auto text = [] {
        const SceneObject* const shown = SceneObject::FindByName("Respawn");
        // Once the message has gone there is nothing to find, and the empty text stands for that.
        return shown ? shown->GetBelow<Label>()->Text() : "";
    };
    Hud().ShowRespawnMessage(2);
    EXPECT_THAT(text(), testing::HasSubstr("2"));
    // A little over a second each time, to be past the change of number: 2 at first, 1 after 1.1
    // seconds, gone after 2.2.
    Game::RunFor(1.1f);
    EXPECT_THAT(text(), testing::HasSubstr("1"));
    Game::RunFor(1.1f);
    EXPECT_EQ(text(), "");
}

TEST_F(ScreenHudTest, ItIsToldWhenTheShipIsBackThoughTheGameStoodStillAsItSank) {
    ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
    ASSERT_TRUE(Hand::GoOn({"Continue", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }));
    ControllerGameRules::_pInstance()->SetRules("ClassicDeathmatch");
    ScreenMpFrontEnd::SetSail();
    ASSERT_TRUE(Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    Game::RunFor(1);
    // The ship from the constructor went with the battle that was left.
    ship = ActorDataBoat::FindLocalPlayerBoat();
    ship->TakeDamage(ship->_pHealthMax(), ship->_pTargetPos(), Vec3::Up(), -1, false, 0);
    ASSERT_TRUE(Hand::Wait(10, [] { return ScreenLayerRespawn::_pInstance()->_pIsShowing(); }));
    // One single step of two seconds, like a game that stood still. The message must outlast it
    // and not be used up within that one step.
    Game::Step(2);
    EXPECT_TRUE(SceneObject::FindByName("Respawn"));
}

TEST_F(ScreenHudTest, TheClocksOfWindAndStormRun) {
    const auto texts = [] {
        std::vector<std::string> both;
        for (const char* clock : {"Wind", "Storm"})
            both.push_back(Hud().transform().FindChild(clock)->Object().GetBelow<Label>()->Text());
        return both;
    };
    const auto before = texts();
    // Longer than a second, so that a clock that counts seconds must have changed.
    Game::RunFor(1.1f);
    const auto after = texts();
    EXPECT_NE(after[0], before[0]);
    EXPECT_NE(after[1], before[1]);

    const auto place = [](const char* part) {
        return Extensions::GetScreenSpaceRect(*Hud().transform().FindChild(part)->Object().Get<RectangleTransform>());
    };
    EXPECT_FALSE(place("Leader").Contains(place("Wind").Centre())) << "who leads an event covers the wind's clock";
}

TEST_F(ScreenHudTest, CountdownsTickEachSecondAndEndOnce) {
    CountdownTimer timer;
    int ticks = 0, ends = 0;
    timer._pOnCountdownTick.Add([&](float) { ++ticks; });
    // Replaced by the next line before it can run out. Should it still end, 100 would be added,
    // which tells it from the second.
    timer.StartCountdown(5, [&] { ends += 100; });
    timer.StartCountdown(3, [&] { ++ends; });
    for (int i = 0; i < 300; ++i) {
        Game::Step();
        // The test drives the timer itself, once after each step.
        timer.Update();
    }
    EXPECT_EQ(ticks, 3);
    // Exactly 1: the first countdown was dropped, and the second did not end again in the steps
    // that followed.
    EXPECT_EQ(ends, 1);
}

}  // namespace
