// The HUD in a real battle, with fingers and keys.
#include "ui/hud/ScreenHUD.h"

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "actors/MatchDisplay.h"
#include "actors/eDamageType.h"
#include "engine/core/ViewExtensions.h"
#include "hazards/HazardTools.h"
#include "match/ControllerNetworkGame.h"
#include "match/CountdownTimer.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
#include "progression/Harm.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/interface/CanvasGroup.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/TurnSign.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "tutorial/ModularFTUEBase.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/HUDFate.h"
#include "ui/hud/HUDPointer.h"
#include "ui/hud/HUDPointers.h"
#include "ui/hud/ScreenIslandHop.h"
#include "weather/ControllerBattleArea.h"

namespace {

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
    static void Hold(std::initializer_list<Key> keys, float seconds) {
        for (const Key key : keys) Input::InjectKey(key, true);
        Game::RunFor(seconds);
        for (const Key key : keys) Input::InjectKey(key, false);
        Game::RunFor(0.1f);
    }
    static int CountLines() {
        int lines = 0;
        for (const GameEvent* line : Hud().Object().GetAllBelow<GameEvent>()) lines += line->Object().IsActive();
        return lines;
    }

    const Ref<ActorLogicBoat>& AnyOther() const {
        return *std::ranges::find_if(ActorDataBoat::_pListBoats(),
                                     [&](const auto& boat) { return boat != ship && boat->_pIsAlive(); });
    }

    TestSaves saves;
    Messages messages;
    Ref<ActorLogicBoat> ship;
};

TEST_F(ScreenHudTest, KeysStandInForFingers) {
    Hold({Key::D}, 2);
    const Vec3 right = ship->_pForward();
    Hold({Key::W}, 2);
    EXPECT_LT(Dot(ship->_pForward(), right), 0.9f);

    int shots = 0;
    Hud()._pOnFirePressed.Add([&] { ++shots; });
    Hold({Key::Space}, 0.2f);
    EXPECT_EQ(shots, 1);
    Hold({Key::W, Key::Space}, 0.2f);  // both at once
    EXPECT_EQ(shots, 2);
    EXPECT_EQ(Input::TouchCount(), 0);

    const CanvasGroup& pad = *DPadSea::_pInstance()->Object().Get<CanvasGroup>();
    EXPECT_GT(pad.Alpha(), 0);
    GameData::_pInstance()->_virtualJoystickVisible = false;
    Game::RunFor(0.3f);
    EXPECT_EQ(pad.Alpha(), 0) << "who makes the game can do without it";
}

TEST_F(ScreenHudTest, AnAbilityRunsCoolsDownAndRingsOnce) {
    AbilityInterface& row = *Hud()._pAbilityInterfaces().front();
    AbilityButtonActive& button = *row._pBtnsActive().front();
    for (int i = 0; i < 3; ++i) row.RegisterAbilitiesForBoat(*ship);  // again and again
    AbilityActive& ability = *ship->_pAbilitiesActive().front();
    int uses = 0;
    button._pOnButtonPressed.Add([&] { ++uses; });
    Hold({Key::Digit1}, 0.1f);
    EXPECT_EQ(uses, 1);
    EXPECT_TRUE(ability._pIsActive() || ability._pIsCoolingDown());
    Hold({Key::Digit1}, 0.1f);
    EXPECT_EQ(uses, 1) << "the button takes no finger meanwhile";
    row.UnRegisterAllAbilities();
    button.OnBtnUseAbility();
    EXPECT_EQ(uses, 1);
}

TEST_F(ScreenHudTest, AReadyTrickCallsUntilThePlayerKnowsWhatItIs) {
    GameData::_pInstance()->_noAttack = true;
    const Ref<AbilityButtonActive> button = Hud()._pAbilityInterfaces().front()->_pBtnsActive().front();
    const auto calls = [&] { return button->transform().FindChild("Call")->Object().IsActive(); };
    const auto sailOn = [&](float away, float seconds) {
        for (; seconds > 0; seconds -= 0.1f) {
            for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats())
                if (other != ship) other->Teleport(ship->_pPosition() + Vec3{0, 0, away}, Quat());
            Game::RunFor(0.1f);
        }
    };
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    sailOn(80, 0.3f);
    EXPECT_FALSE(calls()) << "there is nobody";
    sailOn(6, 0.3f);
    EXPECT_TRUE(calls());
    EXPECT_FALSE(finger->_pIsShowing());
    sailOn(6, 8.5f);
    EXPECT_TRUE(finger->_pIsShowing());
    for (int use = 0; use < 5; ++use) ControllerPlayerStats::RegisterAbilityUsed();
    sailOn(6, 0.5f);
    EXPECT_FALSE(calls());
    EXPECT_FALSE(finger->_pIsShowing());
}

TEST_F(ScreenHudTest, WhoHasForgottenHisTricksIsRemindedOnceHeIsSunk) {
    HUDFate& fate = *Hud().Object().GetBelow<HUDFate>(true);
    const std::string tricks = LocalisationFacade::Instance().GetString("LOADING_TIP.4");
    const int foe = ActorDataBoat::GetNearestBoatToPos(ship->_pPosition(), {ship->_pIdActor()})->_idActor;
    const auto advice = [&] {
        ship->TakeDamage(1, ship->_pPosition(), Vec3::Up(), foe, false, int(eDamageTypeProject::CANNON_BALL));
        fate.Tell({}, eHarm::GUNS, eHarm::GUNS);
        return fate.transform().FindChild("Advice")->Object().Get<Label>()->Text();
    };
    EXPECT_EQ(advice(), tricks);
    EXPECT_NE(advice(), tricks) << "not twice";
    EXPECT_TRUE(ship->_pAbilitiesActive().front()->Activate());
    for (int i = 0; i < 3; ++i) EXPECT_NE(advice(), tricks);
}

TEST_F(ScreenHudTest, TheSunkAreAdvisedAboutWhatSankThem) {
    GameData::_pInstance()->_noAttack = true;
    HUDFate& fate = *Hud().Object().GetBelow<HUDFate>(true);
    const int foe = ActorDataBoat::GetNearestBoatToPos(ship->_pPosition(), {ship->_pIdActor()})->_idActor;
    constexpr int Ghost = 987654;
    float amount = 1;  // each outweighs all before it
    const auto hit = [&](int by, eDamageTypeProject type) {
        ship->_pHealth(ship->_pHealthMax());
        ship->TakeDamage(amount *= 2.2f, {}, Vec3::Up(), by, false, int(type));
    };
    const auto strike = [&](eHarm by) {
        ship->_pHealth(ship->_pHealthMax());
        Hazards::Strike(*ship, by, amount *= 2.2f, {});
    };
    const struct {
        const char* what;
        std::function<void()> harm;
        std::vector<std::string> keys;
    } deaths[] = {
        {"a storm", [&] { hit(ship->_pIdActor(), eDamageTypeProject::STORM); }, {"LOADING_TIP.3", "ADVICE.STORM"}},
        {"a ghost", [&] { hit(Ghost, eDamageTypeProject::CANNON_BALL); }, {"ADVICE.GHOST"}},
        {"a blunderbuss", [&] { hit(foe, eDamageTypeProject::BLUNDERBUSS); }, {"ADVICE.CONE"}},
        {"guns, asleep",
         [&] {
             ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::ASLEEP, true);
             hit(foe, eDamageTypeProject::CANNON_BALL);
         },
         {"ADVICE.HELD"}},
        {"the kraken, asleep", [&] { strike(eHarm::KRAKEN); }, {"ADVICE.HAZARD"}},
        {"guns, frozen by a third one",
         [&] {
             ship->OnFrozenByPowerUp();
             hit(foe, eDamageTypeProject::CANNON_BALL);
         },
         {"ADVICE.FROZEN"}}};
    for (const auto& death : deaths) {
        death.harm();
        for (int time = 0; time < 3; ++time) {
            fate.Tell({}, eHarm::GUNS, ship->_pWounds()._pLast());
            const std::string advice = fate.transform().FindChild("Advice")->Object().Get<Label>()->Text();
            const auto tells = [&](const std::string& key) {
                const std::string text = LocalisationFacade::Instance().GetString(key);
                return advice.ends_with(text.substr(text.find("}") + 1));  // what follows the culprit's name
            };
            EXPECT_TRUE(std::ranges::any_of(death.keys, tells)) << death.what << ": " << advice;
        }
    }
}

TEST_F(ScreenHudTest, WhoStruckLastIsNamedAndSeenWhoeverDidMore) {
    GameData::_pInstance()->_noAttack = true;
    std::vector<ActorLogicBoat*> foes;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (other == ship || !other->_pIsInUse()) continue;
        other->SetEnabled(false);
        other->Teleport(Vec3{0, 0, 300 + 20 * float(foes.size())}, Quat());
        foes.push_back(other.Get());
    }
    ActorLogicBoat &worst = *foes[0], &last = *foes[1];
    worst.Teleport(ship->_pPosition() + Vec3{-14, 0, 0}, Quat());
    last.Teleport(ship->_pPosition() + Vec3{14, 0, 0}, Quat());
    const auto nameOf = [](const ActorLogicBoat& foe) { return foe._pActorDataBoat()->_pUserData()->_pNickName(); };
    const auto hit = [&](const ActorLogicBoat& by, float share, eDamageTypeProject type) {
        ship->TakeDamage(share * ship->_pHealthMax(), ship->_pPosition(), Vec3::Up(), by._pIdActor(), false, int(type));
    };
    hit(worst, 0.8f, eDamageTypeProject::METEOR);
    Game::RunFor(0.2f);
    const float middle = ship->_pPosition().x;
    hit(last, 1, eDamageTypeProject::CANNON_BALL);
    ASSERT_TRUE(ship->_pIsDead());
    const auto reads = [](const SceneObject& place, const std::string& text) {
        return std::ranges::any_of(place.GetAllBelow<Label>(), [&](const Label* label) {
            return label->Object().IsActive() && label->Text().find(text) != std::string::npos;
        });
    };
    const SceneObject& headline = *SceneObject::FindByName("Banner");
    EXPECT_TRUE(reads(headline, nameOf(last)));
    EXPECT_FALSE(reads(headline, HarmCatalogue::Of(eHarm::METEOR_SHOWER)._pNameLocalised()));
    ASSERT_TRUE(Hand::Wait(4, [] { return SceneObject::Find<HUDFate>(); }));
    const SceneObject& card = SceneObject::Find<HUDFate>()->Object();
    EXPECT_TRUE(reads(card, nameOf(last)));
    EXPECT_FALSE(reads(card, nameOf(worst)));
    EXPECT_GT(ControllerCamera::_pPosLookAt().x, middle + 2);
    const auto alphaOver = [&](const ActorLogicBoat& foe) {
        const auto marker = Hud()._pEntrantMarkerManager().GetActiveMarker(foe._pIdActor());
        return marker ? marker->transform().FindChild("Health")->Object().Get<CanvasGroup>()->Alpha() : 0;
    };
    EXPECT_GT(alphaOver(last), 0.5f);
    EXPECT_EQ(alphaOver(worst), 0);
}

TEST_F(ScreenHudTest, NothingOfTheBattleIsLeftForTheSunk) {
    GameData::_pInstance()->_noAttack = true;
    const TurnSign& sign = *ship->Object().GetBelow<TurnSign>(true);
    ASSERT_TRUE(Hand::Wait(3, [&] {
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats())
            if (other != ship) other->Teleport(ship->_pPosition() + ship->_pForward() * 14, ship->_pForward());
        return sign._pSide() != 0;
    }));
    ModularFTUEBase::SayInPassing("FTUE_MSG_BR_HEALTH");
    DamageIndicator::Say("too far", ship->_pPosition());
    Game::RunFor(0.1f);
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    ASSERT_TRUE(speaker->_pIsSpeaking() && !SceneObject::FindAll<DamageIndicator>().empty() && sign._pSide() != 0);
    ship->TakeDamage(2 * ship->_pHealthMax(), {}, Vec3::Up(), -1, false, int(eDamageTypeProject::CANNON_BALL));
    ASSERT_TRUE(ship->_pIsDead());
    Game::RunFor(0.3f);
    EXPECT_FALSE(speaker->_pIsShowing());
    EXPECT_TRUE(SceneObject::FindAll<DamageIndicator>().empty());
    EXPECT_EQ(sign._pSide(), 0);
}

TEST_F(ScreenHudTest, EachHandRingsOnceWhenTheBattleBegins) {
    const auto isRing = [](const AudioSource* source) {
        return source->PlayingClip() && source->PlayingClip()->Name() == "interface/GUI_ABILITY_READY";
    };
    EXPECT_EQ(std::ranges::count_if(AudioSource::Playing(), isRing), 2);
}

TEST_F(ScreenHudTest, NewsComeAndGo) {
    GameEventPanel& news = Hud()._pGameEventPanel();
    news.Object().SetActive(false);
    news.Object().SetActive(true);
    news.AddEvent("too early", GameEvent::eIcon::NONE);
    EXPECT_EQ(CountLines(), 0);
    Game::RunFor(3.1f);
    const int others = CountLines();  // the battle goes on
    for (int i = 0; i < 12; ++i) news.AddEvent("a line", GameEvent::eIcon::SKULL);
    EXPECT_EQ(CountLines(), others + 12);
    Game::RunFor(0.1f);
    EXPECT_LE(CountLines(), GameEventPanel::MOST_LINES) << "they would lie over the buttons";
    Game::RunFor(3.5f);
    EXPECT_LT(CountLines(), 12);
}

TEST_F(ScreenHudTest, WhoFiresAtNobodyIsToldWhenHeWouldHit) {
    Game::RunFor(3);  // what the battle is about
    const std::string tip = LocalisationFacade::Instance().GetString("ADVICE.LANE");
    const auto isTold = [&] {
        const SceneObject* const aside = SceneObject::FindByName("Aside");
        return aside && aside->GetBelow<Label>()->Text() == tip;
    };
    bool wasTold = false;  // other news may follow
    for (int volley = 0; volley < HUDButtons::MOST_VOLLEYS_IN_VAIN; ++volley) {
        EXPECT_FALSE(wasTold) << volley;
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats())
            if (other != ship) other->Teleport(ship->_pPosition() + Vec3{0, 0, 60}, Quat());
        Game::RunFor(0.1f);
        ASSERT_EQ(ship->_pActorVisBoat()->_pFireConeFillPort(), 1);
        Hud().OnBtnManualFire();
        wasTold = Hand::Wait(3, isTold);
    }
    EXPECT_TRUE(wasTold);
}

TEST_F(ScreenHudTest, WhoFiresAtSomebodyFarAwayReadsItWhereTheBallsFall) {
    Game::RunFor(3);
    const std::string word = LocalisationFacade::Instance().GetString("ADVICE.FAR");
    const auto reads = [&] {
        return std::ranges::any_of(SceneObject::FindAll<DamageIndicator>(), [&](const DamageIndicator* said) {
            return said->Object().GetBelow<Label>()->Text() == word;
        });
    };
    for (const float away : {12.f, 60.f}) {  // ahead: nobody is hit
        float row = away;
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
            if (other == ship) continue;
            other->SetEnabled(false);  // they would come near meanwhile
            other->Teleport(ship->_pPosition() + ship->_pForward() * row, Quat());
            row += 12;
        }
        ASSERT_TRUE(Hand::Wait(5, [&] { return ship->_pActorVisBoat()->_pFireConeFillPort() == 1; }));
        Hud().OnBtnManualFire();
        EXPECT_EQ(Hand::Wait(2, reads), away > 30) << away;
        Game::RunFor(8);
    }
}

TEST_F(ScreenHudTest, LaneAndButtonWarnOfIceBeforeTheShot) {
    Game::RunFor(3);
    Ref<ActorLogicBoat> foe;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats())
        if (other != ship) foe = other, other->Teleport({0, 0, 80}, Quat());
    const auto aim = [&] {
        foe->Teleport(ship->_pPosition() + ship->_pRight() * 10, ship->_pForward());
        Game::RunFor(0.05f);
        ASSERT_TRUE(ship->_pActorVisBoat()->_pHasTargetInSights());
    };
    aim();
    EXPECT_FALSE(SceneObject::FindByName("IceWarning") || SceneObject::FindByName("IceBarrier"));
    foe->RegisterPowerUp(ePowerUp::ICE, false);
    aim();
    EXPECT_FALSE(SceneObject::FindByName("IceWarning")) << "in somebody's first battle";
    foe->_pPowerUps()->InitReset();  // as later on
    foe->RegisterPowerUp(ePowerUp::ICE, false);
    aim();
    EXPECT_TRUE(SceneObject::FindByName("IceWarning") && SceneObject::FindByName("IceBarrier"));
}

TEST_F(ScreenHudTest, AShotAskedForAMomentTooEarlyIsFired) {
    const auto loaded = [&] { return ship->_pActorVisBoat()->_pFireConeFillPort(); };
    ASSERT_TRUE(Hand::Wait(5, [&] { return loaded() == 1; }));
    Hud().OnBtnManualFire();
    ASSERT_TRUE(Hand::Wait(5, [&] { return loaded() > 0.5f && loaded() < 1; }));
    Hud().OnBtnManualFire();
    EXPECT_TRUE(Hand::Wait(5, [&] { return loaded() == 1; })) << "much too early";
    Game::RunFor(0.5f);
    EXPECT_EQ(loaded(), 1);

    Hud().OnBtnManualFire();
    ASSERT_TRUE(Hand::Wait(5, [&] { return loaded() > 0.92f; }));
    Hud().OnBtnManualFire();
    Game::RunFor(0.5f);
    EXPECT_LT(loaded(), 0.5f);
}

TEST_F(ScreenHudTest, AWarningIsReadToItsEnd) {
    Game::RunFor(3);  // what the battle is about
    const auto says = [](const char* text) {
        const SceneObject* const aside = SceneObject::FindByName("Aside");
        return aside && aside->Get<ClipPlayer>()->IsPlaying() &&
               aside->GetBelow<Label>()->Text().find(text) != std::string::npos;
    };
    Hud().ShowPowerUp(ePowerUp::SPEED, 1, "SPEED", "");
    Game::RunFor(0.5f);
    EXPECT_TRUE(says("SPEED"));
    Hud().ShowWarning("The storm", "");
    Hud().ShowPowerUp(ePowerUp::ICE, 2, "ICE", "");
    Game::RunFor(2.3f);
    EXPECT_TRUE(says("The storm"));
    Game::RunFor(0.3f);
    EXPECT_TRUE(says("ICE"));
    Hud().ShowPowerUp(ePowerUp::DAMAGE, 1, "DAMAGE", "");
    Hud().ShowPowerUp(ePowerUp::SHIELD, 1, "SHIELD", "");
    for (const char* each : {"ICE", "DAMAGE", "SHIELD"}) {
        Game::RunFor(0.8f);
        EXPECT_TRUE(says(each)) << "none takes the place of another that nobody has read";
        Game::RunFor(0.7f);
    }
    Game::RunFor(2);

    Hud().ShowShipSunk("somebody");
    Hud().ShowWarning("The storm", "");
    Game::RunFor(0.5f);
    EXPECT_FALSE(says("The storm")) << "both would be too much";
    Game::RunFor(2.5f);
    EXPECT_TRUE(says("The storm"));
}

TEST_F(ScreenHudTest, WhoeverIsInTheStormReadsItAndWhereToGo) {
    Game::RunFor(3);  // what the battle is about
    const auto isShown = [](const char* name) { return bool(SceneObject::FindByName(name)); };
    const auto aside = [] {
        const SceneObject* const words = SceneObject::FindByName("Aside");
        return words ? words->GetBelow<Label>()->Text() : "";
    };
    EXPECT_FALSE(isShown("Safety") || isShown("Shelter"));
    ship->Teleport({0, 0, ControllerBattleArea::_pRadiusCurrent() + 20}, Vec3::Forward());
    Hud().ShowBannerMessage("The storm rests", "");
    Game::RunFor(0.5f);
    EXPECT_TRUE(isShown("Safety") && isShown("Shelter"));
    EXPECT_THAT(aside(), testing::HasSubstr(ScreenBase::Localise("IN_GAME_MESSAGING.SHELTER")));
    ship->Teleport({}, Vec3::Forward());
    Game::RunFor(0.5f);
    EXPECT_FALSE(isShown("Safety") || isShown("Shelter")) << "once he is safe";

    ship->Teleport({0, 0, ControllerBattleArea::_pRadiusCurrent() + 20}, Vec3::Forward());
    Game::RunFor(0.5f);
    Hud().Object().GetBelow<HUDPointers>(true)->Begin({ship, false, nullptr}, false);
    EXPECT_FALSE(isShown("Safety")) << "left over from the battle before";
}

TEST_F(ScreenHudTest, NobodyIsSoothedWhileTheStormIsNear) {
    GameData::_pInstance()->_noAttack = true;
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    area.SetUp(100, 20, 8, 0.1f);
    ScreenLayerCharacterPopup& speaker = *ScreenLayerCharacterPopup::_pInstance();
    const std::string calm = ScreenBase::Localise("IN_GAME_MESSAGING.CIRCLESHRINK_END.TITLE");
    const auto isSoothedAt = [&](float fromEdge, float seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end;) {
            ship->Teleport({0, 0, std::max(area._pSizeCurrent() - fromEdge, 0.f)}, Vec3::Forward());
            Game::RunFor(0.1f);
            if (speaker._pIsSpeaking()) speaker.OnBtnTap();  // about the storm
            const SceneObject* const words = SceneObject::FindByName("Aside");
            if (words && words->GetBelow<Label>()->Text().find(calm) != std::string::npos) return true;
        }
        return false;
    };
    EXPECT_TRUE(isSoothedAt(100, 30));
    EXPECT_FALSE(isSoothedAt(5, 0.1f)) << "no longer, when it is near";
    EXPECT_FALSE(isSoothedAt(5, 10));
    EXPECT_TRUE(isSoothedAt(100, 20));
    EXPECT_FALSE(isSoothedAt(-5, 0.1f)) << "in it";
}

TEST_F(ScreenHudTest, OfTheStormReadsWhomItWillReach) {
    Game::RunFor(3);  // what the battle is about
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    area.SetUp(100, 20, 1000, 0.2f);
    area.SetCurrentStep(1);
    const auto reads = [&](float away) {
        ship->Teleport({0, 0, away}, Vec3::Forward());
        Hud().ShowStormMoves("It moves", "");
        Game::RunFor(0.2f);
        const SceneObject* const words = SceneObject::FindByName("Aside");
        return words && words->GetBelow<Label>()->Text().find("It moves") != std::string::npos;
    };
    EXPECT_FALSE(reads(10));
    EXPECT_TRUE(reads(75));
}

TEST_F(ScreenHudTest, TheAnchorStaysClearUntilThePlayerIsWellOutOfTheStorm) {
    GameData::_pInstance()->_noAttack = true;
    ControllerBattleArea::_pInstance()->SetUp(30, 30, 1000, 1);
    const Ref<ActorLogicBoat>& other = AnyOther();
    // With another ship under it.
    const auto alphaAt = [&](float away) {
        const SceneObject* anchor = nullptr;
        for (int i = 0; i < 10; ++i) {
            ship->Teleport({0, 0, away}, Vec3::Forward());
            Game::RunFor(0.1f);
            anchor = SceneObject::FindByName("Safety");
            if (anchor) other->Teleport(anchor->Get<HUDPointer>()->_pWorldPositionToPointAt(), Vec3::Forward());
        }
        return anchor ? anchor->transform().FindChild("Arrow")->Object().Get<CanvasGroup>()->Alpha() : 0;
    };
    EXPECT_EQ(alphaAt(26), 0) << "nobody has to be led";
    EXPECT_EQ(alphaAt(34), 1);
    EXPECT_EQ(alphaAt(26), 1) << "just over the edge";
    EXPECT_EQ(alphaAt(18), 0);
}

TEST_F(ScreenHudTest, NobodyIsToldToTurnWhileHeIsLedOutOfTheStorm) {
    GameData::_pInstance()->_noAttack = true;
    ControllerBattleArea::_pInstance()->SetUp(50, 50, 1000, 1);
    const Ref<ActorLogicBoat>& other = AnyOther();
    // With somebody ahead, so that no gun bears.
    const auto isToldToTurn = [&](float away) {
        for (int i = 0; i < 10; ++i) {
            ship->Teleport({0, 0, away}, -Vec3::Forward());
            other->Teleport({1, 0, away - 14}, -Vec3::Forward());
            Game::RunFor(0.1f);
        }
        return ship->_pActorVisBoat()->_pTurnSign()->_pSide() != 0;
    };
    EXPECT_TRUE(isToldToTurn(10));
    EXPECT_FALSE(isToldToTurn(56)) << "the anchor leads him";
}

TEST_F(ScreenHudTest, SpoilsComeInTurnAndAreNamed) {
    Game::RunFor(3);  // what the battle is about
    const std::vector spoils{ePowerUp::HEALTH, ePowerUp::SPEED, ePowerUp::DAMAGE, ePowerUp::SHIELD};
    const UIControllerPowerUpIcons& row = Hud()._pControllerPowerUps();
    const SceneObject& name = row.transform().FindChild("News")->Object();
    for (const ePowerUp type : spoils) ship->RegisterPowerUp(type, false);
    for (size_t i = 0; i < spoils.size(); ++i) {
        Game::RunFor(UIControllerPowerUpIcons::TIME_OF_NEWS / 2);
        EXPECT_EQ(name.Get<Label>()->Text(), ControllerPowerUps::GetPowerupName(spoils[i]));
        for (size_t other = 0; other < spoils.size(); ++other)
            EXPECT_EQ(row.GetTile(spoils[other])->Object().IsActive(), other <= i);
        Game::RunFor(UIControllerPowerUpIcons::TIME_OF_NEWS / 2);
    }
    Game::RunFor(0.1f);
    EXPECT_FALSE(name.IsActive());
    EXPECT_FALSE(SceneObject::FindByName("Aside")) << "once is enough";
}

TEST_F(ScreenHudTest, LowHealthAlarmsOnceAndTheLastOfItAgainAndAgain) {
    const CanvasGroup& red = *Hud().transform().FindChild("LastHealth")->Object().Get<CanvasGroup>();
    const auto strongest = [&](float share, float seconds) {  // while the ship keeps that much
        float most = 0;
        for (; seconds > 0; seconds -= 0.1f) {
            ship->_pHealth(ship->_pHealthMax() * share);
            Game::RunFor(0.1f);
            most = std::max(most, red.Alpha());
        }
        return most;
    };
    EXPECT_EQ(strongest(0.5f, 0.3f), 0);
    EXPECT_GT(strongest(0.25f, 0.5f), 0.8f);
    strongest(0.25f, 1.5f);
    EXPECT_LT(strongest(0.25f, 2), 0.2f);
    strongest(0.08f, 2);
    EXPECT_GT(strongest(0.08f, 1.5f), 0.5f);

    strongest(1, 2);
    ship->Teleport({0, 0, ControllerBattleArea::_pRadiusCurrent() + 20}, Vec3::Forward());
    EXPECT_EQ(strongest(0.1f, 1.5f), 0) << "there the edge of the screen is the storm's";
    EXPECT_TRUE(Hud().transform().FindChild("Pain")->Object().Get<ClipPlayer>()->IsPlaying());
}

TEST_F(ScreenHudTest, ButtonsAreDimWhileTheyDoNothing) {
    const auto expectShade = [&](float alpha) {
        for (const char* const button : {"Fire/Button", "Abilities/Lower/Ability"}) {
            const Transform* const shade =
                Hud().transform().FindChild(Format("ButtonsWithFire/{0}/Unavailable", button));
            EXPECT_EQ(shade->Object().Get<CanvasGroup>()->Alpha(), alpha) << button;
        }
    };
    expectShade(0);
    ship->OnFrozenByPowerUp();
    Game::RunFor(0.3f);
    expectShade(1);
    Game::RunFor(3.1f);
    expectShade(0);
}

TEST_F(ScreenHudTest, ShipsSunkSoonAfterEachOtherAreCounted) {
    const auto says = [](const char* text) {
        return SceneObject::FindByName("Banner")->GetBelow<Label>()->Text().ends_with(text);
    };
    Hud().ShowShipSunk("one");
    Game::RunFor(3);
    Hud().ShowShipSunk("two");
    EXPECT_TRUE(says("×2"));
    Game::RunFor(15);
    Hud().ShowShipSunk("later");
    EXPECT_FALSE(says("×3"));
    EXPECT_FALSE(says("×1"));
}

TEST_F(ScreenHudTest, AnOwnDeedIsReadBeforeTheNextNews) {
    const auto& text = SceneObject::FindByName("Banner")->GetBelow<Label>()->Text();
    Hud().ShowShipSunk("one");
    Hud().ShowLocalisedBannerMessage("IN_GAME_MESSAGING.SHELTER", "");
    Game::RunFor(0.5f);
    EXPECT_EQ(text, ScreenBase::Localise("IN_GAME_MESSAGING.SHIP_SUNK.TITLE"));
    Game::RunFor(1.5f);
    EXPECT_EQ(text, ScreenBase::Localise("IN_GAME_MESSAGING.SHELTER"));
}

TEST_F(ScreenHudTest, WhoGoesDownWithThePlayerIsNamed) {
    const auto tells = [](const char* name) {
        return std::ranges::any_of(SceneObject::FindByName("Banner")->GetAllBelow<Label>(),
                                   [&](const Label* label) { return label->Text().find(name) != std::string::npos; });
    };
    Hud().ShowShipSunk("just before");
    Hud().ShowOwnShipSunk("the story", {}, eHarm::GUNS, eHarm::GUNS, false);
    EXPECT_TRUE(tells("the story") && tells("just before"));
    Game::RunFor(1);
    Hud().ShowShipSunk("by the last ball");
    EXPECT_TRUE(tells("the story") && tells("by the last ball"));
}

TEST_F(ScreenHudTest, ASinkingIslandInterruptsNoBigMoment) {
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) other->SetEnabled(false);
    ControllerNetworkGame& match = *ControllerNetworkGame::_pInstance();
    ASSERT_TRUE(match.TriggerShowIsland());
    ASSERT_TRUE(Hand::Wait(20, [&] { return match._pTreasureIsland()->_pHasRisen(); }));
    const auto title = [] { return SceneObject::FindByName("Banner")->GetBelow<Label>()->Text(); };
    Hud().ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_BR_2.TITLE", "IN_GAME_MESSAGING.EVENT_BR_2.SUBTITLE");
    const std::string onlyTwo = title();
    Game::RunFor(0.3f);
    match.TriggerSinkIsland();
    EXPECT_FALSE(match._pTreasureIsland()->_pHasRisen());
    EXPECT_EQ(title(), onlyTwo);
    EXPECT_FALSE(SceneObject::FindByName("Aside"));
}

TEST_F(ScreenHudTest, LandIsToldInALullWhileTheStormLeavesTime) {
    const std::string land = LocalisationFacade::Instance().GetString("IN_GAME_MESSAGING.ISLAND_APPEARED.TITLE");
    const auto isTold = [&] {
        const SceneObject* const banner = SceneObject::FindByName("Banner");
        return banner && banner->GetBelow<Label>()->Text() == land;
    };
    const FreeSailTreasureIsland& island = *ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    const auto place = [&](float away) {
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
            other->SetEnabled(false);
            other->_pPosition(other == ship ? Vec3() : Vec3{away, 0, 0});
        }
    };
    place(15);
    ASSERT_TRUE(ControllerNetworkGame::_pInstance()->TriggerShowIsland());
    ASSERT_TRUE(Hand::Wait(20, [&] { return island._pHasRisen(); }));
    Game::RunFor(3);
    EXPECT_FALSE(isTold()) << "a foe is near";
    place(100);
    area.SetUp(170, 5, 20, 1);
    Game::RunFor(3);
    EXPECT_FALSE(isTold()) << "the storm will be there in 20 seconds";
    area.SetUp(170, 5, 60, 1);
    Game::RunFor(3);
    EXPECT_TRUE(isTold());
}

TEST_F(ScreenHudTest, AdviceHidesNoShipSunk) {
    Game::RunFor(3);  // what the battle is about
    ScreenLayerCharacterPopup::ShowCharacter("FTUE_BUBBLE_BEARD", eCharacterPosition::BETWEEN,
                                             {{ePopupCharacter::BUBBLE_BEARD, "ADVICE.STORM"}});
    ScreenLayerCharacterPopup::_pInstance()->LetPlayOn();
    Game::RunFor(0.5f);
    Hud().ShowShipSunk("somebody");
    Game::RunFor(0.5f);
    const auto placeOf = [](const SceneObject& element) {
        return Extensions::GetScreenSpaceRect(static_cast<const RectangleTransform&>(element.transform()));
    };
    const SceneObject* const remark = SceneObject::FindByName("Remark");
    const SceneObject* const banner = SceneObject::FindByName("Banner");
    ASSERT_TRUE(remark && banner);
    const Rect words = placeOf(banner->transform().FindChild("Title")->Object());
    EXPECT_LE(words.y + words.height, placeOf(*remark).y + 1);
}

TEST_F(ScreenHudTest, NothingIsToldAfterTheEnd) {
    Hud().ShowShipSunk("now");
    EXPECT_TRUE(SceneObject::FindByName("Banner"));
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(-1);
    const auto isTold = [] { return SceneObject::FindByName("Aside") || SceneObject::FindByName("Banner"); };
    EXPECT_FALSE(isTold());
    Hud().ShowBannerMessage("too late", "");
    Hud().ShowShipSunk("too late");
    EXPECT_FALSE(isTold());
}

TEST_F(ScreenHudTest, WhoLeavesAsItAppearsTakesNoMarkersAlong) {
    for (const char* next : {"FreeSail", "Battle"}) {
        ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
        ASSERT_TRUE(Hand::GoOn({"Continue", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }));
        ASSERT_TRUE(Hand::Tap(next));
        ASSERT_TRUE(Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    }
}

TEST_F(ScreenHudTest, AVisitAshoreTakesNoKills) {
    const auto doesSay = [](const char* text) {
        return std::ranges::any_of(Hud().Object().GetAllBelow<Label>(),
                                   [&](const Label* label) { return label->Text() == text; });
    };
    Hud()._pPlayerKills("77");
    EXPECT_TRUE(doesSay("77"));
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenIslandHop::_pInstance(), false, true);
    Game::RunFor(1);
    EXPECT_FALSE(Hud()._pIsShowing());
    Hud().ReturnFromIsland();
    Game::RunFor(1);
    EXPECT_TRUE(Hud()._pIsShowing());
    EXPECT_TRUE(doesSay("77"));
}

TEST_F(ScreenHudTest, TheRespawnCountsDown) {
    const auto text = [] {
        const SceneObject* const shown = SceneObject::FindByName("Respawn");
        return shown ? shown->GetBelow<Label>()->Text() : "";
    };
    Hud().ShowRespawnMessage(2);
    EXPECT_THAT(text(), testing::HasSubstr("2"));
    Game::RunFor(1.1f);
    EXPECT_THAT(text(), testing::HasSubstr("1"));
    Game::RunFor(1.1f);
    EXPECT_EQ(text(), "");
}

TEST_F(ScreenHudTest, AStormThatStaysHasNoClock) {
    const SceneObject& clock = Hud().transform().FindChild("Storm")->Object();
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    area.SetUp(60, 20, 30, 1);  // it closes in once
    Game::RunFor(0.1f);
    EXPECT_TRUE(clock.IsActive());
    area.SetCurrentStep(1);
    Game::RunFor(0.1f);
    EXPECT_FALSE(clock.IsActive());
}

TEST_F(ScreenHudTest, CountdownsTickEachSecondAndEndOnce) {
    CountdownTimer timer;
    int ticks = 0, ends = 0;
    timer._pOnCountdownTick.Add([&](float) { ++ticks; });
    timer.StartCountdown(5, [&] { ends += 100; });
    timer.StartCountdown(3, [&] { ++ends; });
    for (int i = 0; i < 300; ++i) {
        Game::Step();
        timer.Update();
    }
    EXPECT_EQ(ticks, 3);
    EXPECT_EQ(ends, 1);
}

}  // namespace
