// A player who has never been here: from the title into a battle, through it, and home again, with a finger alone.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "actors/eDamageType.h"
#include "analytics/EventList.h"
#include "engine/core/PellowBuildInfo.h"
#include "islands/ControllerIslandHop.h"
#include "islands/TriggerDockForHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "platform/streaming/sdk/VistrelSdkLinuxImpl.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ConeFire.h"
#include "ui/frontend/ScreenLayerGameEventInfo.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"
#include "ui/frontend/ScreenLayerShipSkinSelect.h"
#include "ui/frontend/ScreenLoadoutSelect.h"
#include "ui/frontend/ScreenLoadoutSelect_Card.h"
#include "ui/frontend/ScreenLobbySeaBattle.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"
#include "ui/hud/ScreenResultsSeaBattle.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/TestLandsman.h"

namespace {

// Each test runs in a game of its own: the constructor starts it and the destructor stops it,
// whichever assertion has ended the test. The static helpers hold steps that several tests share.
// Those that assert return void, as a fatal assertion needs, and such a failure leaves the helper
// alone and not the test that called it.
struct JourneyTest : testing::Test {
    JourneyTest() { Game::Start(); }
    ~JourneyTest() override { Game::Stop(); }

    // Steers round and round, and fires whenever it can.
    static void Fight() {
        // The HUD may be up before the play is active, so the helper waits for the play itself
        // before it asks for the ship.
        ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
        ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
        ASSERT_TRUE(ship);
        Input::InjectTouch(1, {300, 300}, TouchPhase::Began);
        const auto steer = [&](Vec2 to) {
            Input::InjectTouch(1, to, TouchPhase::Moved);
            Game::RunFor(4);
            return ship->_pForward();
        };
        // Each call moves the held finger, lets four seconds pass and gives the heading after
        // them. Which argument is evaluated first is left open by the language, but the dot
        // product is the same either way. For unit vectors 0.9 means about 26 degrees, so the two
        // headings must lie farther apart than that.
        EXPECT_LT(Dot(steer({400, 300}), steer({300, 400})), 0.9f) << "the ship goes where the finger goes";
        Input::InjectTouch(1, {300, 400}, TouchPhase::Ended);
        // The condition does the work here: whenever it is asked it taps the red button and then
        // looks whether the battle is over. The result of the tap is ignored, since a tap that
        // misses is no failure, and victory and defeat both end the wait.
        ASSERT_TRUE(Hand::Wait(600, [] {
            Hand::Tap("Button");  // the red one
            return !ControllerNetworkGame::_pGamePlayActive();
        }));
    }

    // From the home port through a battle and back to it.
    static void SailOnce() {
        ASSERT_TRUE(Hand::Tap("Battle"));
        ASSERT_TRUE(Hand::WaitFor<ScreenHUD>(20));
        Fight();
        ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>(20));
        // Continue is tapped once and not tried again, so the results get eight seconds first to
        // reach the state in which it can be pressed.
        Game::RunFor(8);
        ASSERT_TRUE(Hand::Tap("Continue"));
        // Loot is not shown after every battle. Either screen ends the wait, and the branch below
        // taps Continue a second time if it was the loot.
        ASSERT_TRUE(Hand::Wait(20, [] { return Hand::IsUp<ScreenLootCollected>() || Hand::IsUp<ScreenPlayerHome>(); }));
        if (Hand::IsUp<ScreenLootCollected>()) {
            Game::RunFor(12);
            ASSERT_TRUE(Hand::Tap("Continue"));
        }
        ASSERT_TRUE(Hand::ComeHome(15)) << "a new sea may open on the way";
    }

    // Changes the profile at the platform layer and has it reported, as if another player had
    // signed in while the game runs. The game has to answer by going back to the title, and the
    // result tells whether it did.
    static bool TakeOver(const char* player) {
        Vistrel::VistrelSdkLinuxImpl::SetProfile(player);
        Vistrel::VistrelSdkLinuxImpl::ReportProfile();
        return Hand::WaitFor<ScreenTitleLogin>();
    }
    // Being at the helm is not enough after a change of player: the title must have gone too, or a
    // wait could end while it still shows.
    static bool Sails() { return !ScreenTitleLogin::_pInstance()->_pIsShowing() && Beginner::IsAtHelm(); }

    // Members are built before the constructor's body and destroyed after the destructor's. So the
    // saves and the listener for messages are there before Game::Start and outlast Game::Stop.
    TestSaves saves;
    Messages messages;
};

TEST_F(JourneyTest, ABattleBeginsWithinTenSeconds) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("Battle"));
    // The clock starts after the tap, so the way from the title to the port does not count. The
    // wait below allows 20, which is more than the 10 demanded, so that a slow start is reported
    // with its measured time and not as a bare timeout.
    const double begin = Time::Now();
    ASSERT_TRUE(Hand::WaitFor<ScreenLobbySeaBattle>());
    ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    EXPECT_LT(Time::Now() - begin, 10);
}

TEST_F(JourneyTest, TheWeeksEventBeginsByItsButtonAndIsExplainedByTheOneOnIt) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("EventInfo"));
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerGameEventInfo>());
    Hand::GoBack();
    // The tap is tried again until it lands, because the button may be out of reach while the
    // explanation is still closing.
    ASSERT_TRUE(Hand::Wait(5, [] { return Hand::Tap("Event"); }));
    ASSERT_TRUE(Hand::WaitFor<ScreenLobbySeaBattle>());
    EXPECT_EQ(ControllerGameRules::_pInstance()->_pCurrentGameMode(), eGameModes::EVENTS);
}

TEST_F(JourneyTest, WhoWinsSeesHimself) {
    ASSERT_TRUE(Hand::GoHome());
    // Goes on by tapping Battle until the player has a living ship in an active battle; the lookup
    // below relies on that ship.
    ASSERT_TRUE(Hand::GoOn({"Battle"}, 30, &Beginner::IsAtHelm));
    ActorLogicBoat& own = *ActorDataBoat::FindLocalPlayerBoat();
    // The range of 1000 takes in the opponents and the player's own id is left out. The list is
    // made once, before anybody sinks, so its last entry can still serve as the shooter below.
    const auto others = ActorDataBoat::GetAllBoatsWithinRange(own._pPosition(), 1000, true, {own._pIdActor()});
    // The opponents get the message of their death directly, with the player's id in it, so the
    // victory needs no shooting and comes at a known moment.
    for (const ActorBoatInRange& other : others)
        other._actorLogicBoat->_pActorMessages()->MessageSend_AllInstances_OnDeath(own._pIdActor());
    // The damage equals the ship's full health and would sink it in an undecided battle. It comes
    // from an opponent who has sunk already, like a ball fired before his end.
    own.TakeDamage(own._pHealthMax(), own._pTargetPos(), Vec3::Up(), others.back()._idActor, false,
                   int(eDamageTypeProject::CANNON_BALL));
    EXPECT_TRUE(own._pIsAlive()) << "a ball that was still in the air takes no victory away";
    ASSERT_TRUE(Hand::Wait(1.5f, [] { return ControllerCamera::_pCurrentModType() == eCameraMods::PAN; }));
    EXPECT_TRUE(ControllerCamera::IsInView(own._pTargetPos()));
    // The fill is read from the cones anywhere below the ship's object, so one that still shows
    // its reach fails the test.
    for (const ConeFire* const cone : own.Object().GetAllBelow<ConeFire>())
        EXPECT_EQ(cone->_pFillAmount(), 0) << "without the reach of his guns";
}

TEST_F(JourneyTest, WhoSetsSailAtOnceHasOpponentsToo) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("Battle"));
    // Start cuts the wait in the lobby short. The limit of 5 below would hardly tell the two ways
    // apart if the lobby were left to run down by itself.
    ASSERT_TRUE(Hand::WaitFor<ScreenLobbySeaBattle>() && Hand::Tap("Start"));
    ASSERT_TRUE(Hand::Wait(5, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    // Counted as soon as the play is active, so the places must have been filled by the early
    // start itself and not by time spent in the lobby.
    EXPECT_EQ(ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned(), 16);
}

TEST_F(JourneyTest, TheBattleIsNotHiddenByWhatOneReadsOfAnOpponentInTheLobby) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("Battle"));
    ASSERT_TRUE(Hand::WaitFor<ScreenLobbySeaBattle>());
    // Opens the layer by a direct call with the local user. Whose ship is shown does not matter
    // here, for the test asks whether the layer goes away when the battle begins.
    ScreenLayerLoadoutView::ShowFor(ControllerNetworkUsers::_pLocalPlayerUser());
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerLoadoutView>());
    // Nobody taps Start, so the lobby has to lead to the battle by itself while the layer is open.
    ASSERT_TRUE(Hand::WaitFor<ScreenHUD>(20));
    Game::RunFor(1);
    EXPECT_FALSE(Hand::IsUp<ScreenLayerLoadoutView>());
}

// With fingers alone: to a chest and to the prize of the treasure island, to a shop, and home when one likes.
TEST_F(JourneyTest, FreeSailBeginsWithinTenSecondsAndKeepsWhatWasEarned) {
    ASSERT_TRUE(Hand::GoHome());
    const double gold = ControllerInventory::_pCurrencySoft();
    ASSERT_TRUE(Hand::Tap("FreeSail"));
    const double begin = Time::Now();
    // No finger has touched the sea yet, so a speed above 2 shows that the ship gets under way by
    // itself. This is part of the ten seconds.
    ASSERT_TRUE(Hand::Wait(20, [] { return Landsman::IsAtHelm() && Landsman::Ship()._pSpeed() > 2; }));
    EXPECT_LT(Time::Now() - begin, 10);
    EXPECT_EQ(ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned(), 6);

    GameData::_pInstance()->_noMove = true;  // or others might be quicker
    // The landsman calls this for the frames that he plays himself, and it refills the ship's
    // health before each step. The frames that pass in Hand::Wait or Game::RunFor do not go
    // through it.
    Landsman player([] {
        Landsman::Ship()._pHealth(Landsman::Ship()._pHealthMax());  // nobody disturbs him
        Game::Step();
    });
    const SceneObject& rock = *SceneObject::FindByName("LookoutRock0");
    // A chest need not lie there from the start. Landsman::Until is used for the wait so that the
    // ship is kept whole meanwhile.
    ASSERT_TRUE(player.Until(200, [&] { return rock.Get<ControllerIslandHop>()->_pHasTreasureChest(); }));
    // The first name finds the written way for this kind of island, the second argument is the one
    // rock in the scene that is meant, LookoutRock0.
    ASSERT_TRUE(player.SailAndFetch("LookoutRock", rock));
    ASSERT_TRUE(player.GoAboard());
    EXPECT_EQ(Landsman::Ship()._pNumChests(), 1);
    EXPECT_EQ(SoundFacade::_pAudioListenerFollowTransform(), ControllerCamera::_pTransformCamera())
        << "what is seen on the left is heard from there again";
    const Vec3 shop = SceneObject::FindByName("Shop0")->transform().Position();
    // Puts the ship 40 metres from the shop, heading for it, and leaves the last stretch to the
    // finger.
    Landsman::Ship().Teleport(shop + Vec3{0, 0, -40}, Vec3::Forward());
    EXPECT_TRUE(player.SailTo(shop, 9, 60));
    // Nothing is tapped at the shop: coming near is enough, and the chest must leave the ship
    // within the limit.
    ASSERT_TRUE(Hand::Wait(10, [] { return Landsman::Ship()._pNumChests() == 0; })) << "it is sold";

    const Ref<FreeSailTreasureIsland> island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    // IsAtHelm asks for the camera that follows the ship, so this also waits until the view has
    // returned from the rising island.
    ASSERT_TRUE(Hand::Wait(60, [&] { return island->_pHasRisen() && Landsman::IsAtHelm(); }));
    EXPECT_TRUE(ScreenHUD::_pInstance()->_pIslandArrowPointerEnabled());
    ASSERT_TRUE(player.SailAndFetch("AnchorIsle", island->Object()));
    // The same landsman has walked on both islands, so these counts cover the rock as well as this
    // one. A single frame seen from too close, too steep or too low fails the test, while being
    // hidden is allowed for up to a tenth of the frames.
    EXPECT_EQ(player._pView().close + player._pView().steep + player._pView().low, 0) << "he is seen from behind";
    EXPECT_LT(player._pView().hidden, 0.1f * player._pView().all);
    // After the prize he does not tap the way back as he did on the rock; the game has to bring
    // him aboard itself.
    ASSERT_TRUE(Hand::Wait(15, &Landsman::IsAtHelm)) << "he comes back";
    ASSERT_TRUE(Hand::Wait(10, [&] { return !island->_pHasRisen(); }));

    ASSERT_TRUE(ControllerNetworkGame::_pGamePlayActive()) << "it has no end";
    ASSERT_TRUE(Hand::Tap("Leave"));
    Game::RunFor(0.5f);
    ASSERT_TRUE(Hand::Tap("Yes") && Hand::WaitFor<ScreenLootCollected>(10));
    // The loot screen need not tell all that was earned, since loose coins are booked when they
    // are picked up. If 300 came in and 250 of it was for chest and treasure, 250 is told, and
    // that must not exceed the 300 gained.
    double told = 0;  // of chest and treasure; each coin from sea and land is his at once
    for (const RewardUI* const tile : ScreenLootCollected::_pInstance()->Object().GetAllBelow<RewardUI>())
        if (tile->_pRewardData()._type == eRewardType::CURRENCY_SOFT_GOLD) told += tile->_pRewardData()._value;
    EXPECT_GT(told, 0);
    EXPECT_LE(told, ControllerInventory::_pCurrencySoft() - gold);
    Game::RunFor(12);
    ASSERT_TRUE(Hand::Tap("Continue") && Hand::ComeHome(10));
    EXPECT_GT(ControllerInventory::_pCurrencySoft(), gold);
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

TEST_F(JourneyTest, TenBattlesFromTheTitleOnAndAllIsThereAfterwards) {
    PellowBuildInfo::Initialize("");  // a developer's build, which logs its events
    ASSERT_TRUE(Hand::GoHome());
    size_t objects = 0;
    int begun = 0, told = 0;
    // One handler counts the battles prepared, the other the places announced. Equal counts at the
    // end show that no battle was announced twice or left out.
    Moments::_OnMatchPrepared.Add([&] { ++begun; });
    Moments::_OnPlace.Add([&](eGameTypes, int) { ++told; });
    for (int battle = 0; battle < 10; ++battle) {
        SailOnce();
        Game::RunFor(2);
        // The baseline is taken after the third battle, so what the first ones create for good is
        // not held against the later ones. The seven that follow may add 50 objects together:
        // seven left behind by each make 49 and pass, eight make 56 and fail.
        if (battle == 2) objects = SceneObject::FindAll<Transform>(true).size();
    }
    EXPECT_EQ(begun, 10);
    EXPECT_EQ(told, 10) << "each place once";
    EXPECT_LE(SceneObject::FindAll<Transform>(true).size(), objects + 50) << "things stay behind";
    EXPECT_THAT(messages.problems, testing::IsEmpty());
    // Remembered before the restart at the end of the test, which has to bring back the same
    // values from the saves.
    const int trophies = ControllerPlayerProfile::_pTrophyCount();
    const double gold = ControllerInventory::_pCurrencySoft();
    EXPECT_GT(gold, 0);

    // What is told of all this: each thing once, and nothing else.
    const std::vector<std::string> events = EventList::In(messages.texts);
    EventList::Check(events);
    const auto count = [&](const std::string& name) {
        // Compares the beginning of the event's text, so whatever follows the name does not
        // matter. A longer name that begins alike would be counted too.
        return std::ranges::count_if(events, [&](const std::string& event) { return event.starts_with(name); });
    };
    EXPECT_EQ(count("BR_COMPLETED"), 10);
    // Ties two separate records together: the ships sunk according to the log of events and
    // according to the player's statistics must agree over all ten battles.
    EXPECT_EQ(count("PLAYER_KILLED_SHIP"), ControllerPlayerStats::GetShipsDestroyed());

    ASSERT_TRUE(Hand::Restart());
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), trophies);
    EXPECT_EQ(ControllerInventory::_pCurrencySoft(), gold);
}

TEST_F(JourneyTest, WhoSinksOnTheFreeSeaAndTapsTwiceToLeaveSeesHisLoot) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("FreeSail") && Hand::Wait(20, &Landsman::IsAtHelm));
    // Gives him something to lose or keep without sailing for it; with no loot there would be
    // nothing to see on the last screen.
    ControllerNetworkGame::_pInstance()->AwardIslandChests(1, 1);
    ActorLogicBoat& own = Landsman::Ship();
    own.TakeDamage(own._pHealthMax(), own._pTargetPos(), Vec3::Up(), -1, false, 0);
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerDeathAtSea>());
    // The button is looked up once and both taps go to it, so the second still means the same
    // button when the first has begun to close the layer.
    const Component& leave = *ScreenLayerDeathAtSea::_pInstance()->transform().FindChild("Panel/Leave");
    for (int i = 0; i < 2; ++i) Hand::Tap(leave);
    Game::RunFor(10);
    EXPECT_TRUE(Hand::IsUp<ScreenLootCollected>());
}

TEST_F(JourneyTest, WhoFallsOffTheIslandAgainBeforeHeSeesItComesBackAllTheSame) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("FreeSail") && Hand::Wait(20, &Landsman::IsAtHelm));
    GameData::_pInstance()->_noAttack = true;
    GameData::_pInstance()->_autoSail = false;
    const Ref<FreeSailTreasureIsland> island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    // Puts the island straight into its risen state, so the test need not wait for its time to
    // come.
    island->SetState(RisingIsland::eIslandState::RISEN, 0);
    const Transform& dock = island->Object().GetBelow<TriggerDockForHop>()->transform();
    Landsman::Ship().Teleport(dock.PointToWorld({0, 0, 8}), dock.Forward());
    // A plain step is enough for this landsman: attacks are switched off above, so his ship needs
    // no refilling.
    ASSERT_TRUE(Landsman([] { Game::Step(); }).GoAshore());
    // The second fall follows in the moment when he is above the water again, without a pause.
    // That is the case in question: he falls once more before his return has come to rest.
    for (const char* fall : {"first", "second"}) {
        Landsman::Pirate().Teleport(dock.PointToWorld({0, -8, 14}), Vec3::Forward());
        EXPECT_TRUE(Hand::Wait(5, [] { return Landsman::Pirate()._pPosition().y > 0; })) << fall;
    }
}

TEST_F(JourneyTest, ASecondTapOnTheWayBackLeadsNoFurther) {
    ASSERT_TRUE(Hand::GoHome());
    Game::RunFor(2);
    ASSERT_TRUE(Hand::Tap("Loadout") && Hand::WaitFor<ScreenLoadoutSelect>());
    Game::RunFor(2);
    // The place is taken before the first tap, because the second has to hit the same point of the
    // screen whatever lies there by then. Hand::Tap would look for the button anew.
    const Vec2 back =
        Extensions::GetScreenSpaceRect(*SceneObject::FindByName("Back")->Get<RectangleTransform>()).Centre();
    for (int tap = 0; tap < 2; ++tap) {
        Input::InjectTap(back);
        Game::RunFor(0.8f);
    }
    EXPECT_TRUE(Hand::IsUp<ScreenPlayerHome>());
}

TEST_F(JourneyTest, AnEmptySetTappedOnTheWayBackStaysBehind) {
    ASSERT_TRUE(Hand::GoHome());
    Game::RunFor(2);
    ASSERT_TRUE(Hand::Tap("Loadout") && Hand::WaitFor<ScreenLoadoutSelect>());
    Game::RunFor(2);
    // Both taps follow each other without a pause, so the set is chosen while the screen is
    // already on its way out. The full loadout at the end shows that the choice was not taken.
    ASSERT_TRUE(Hand::Tap("Back") && Hand::Tap("Preset2"));
    ASSERT_TRUE(Hand::WaitFor<ScreenPlayerHome>());
    EXPECT_TRUE(ControllerLoadout::_pHasFullLoadout());
}

TEST_F(JourneyTest, WhoClosesTheGameOverAnEmptySetCanSailAllTheSame) {
    ASSERT_TRUE(Hand::GoHome());
    Game::RunFor(2);
    ASSERT_TRUE(Hand::Tap("Loadout") && Hand::WaitFor<ScreenLoadoutSelect>());
    Game::RunFor(2);
    ASSERT_TRUE(Hand::Tap("Preset2"));
    // Makes sure that the empty set really is the chosen one before the restart; otherwise the
    // last check would prove nothing.
    EXPECT_FALSE(ControllerLoadout::_pHasFullLoadout());
    ASSERT_TRUE(Hand::Restart());
    EXPECT_TRUE(ControllerLoadout::_pHasFullLoadout());
}

TEST_F(JourneyTest, WhoClosesTheGameAtSeaHasSailedAllTheSame) {
    constexpr float Far = 5;  // metres
    ASSERT_TRUE(Hand::GoHome() && Hand::GoOn({"Battle"}, 40, &Beginner::IsAtHelm));
    // This reference belongs to the running battle and is not used after the restart. The distance
    // is then read from the statistics.
    const ActorDataBoat& ship = *ActorDataBoat::FindLocalPlayerBoat()->_pActorDataBoat();
    ASSERT_TRUE(Hand::Wait(20, [&] { return ship._pDistanceTraveled() > Far; }));
    // The battle is broken off here without results or a way home, so the distance must have
    // reached the saves by another way than a finished battle.
    ASSERT_TRUE(Hand::Restart());
    EXPECT_GT(ControllerPlayerStats::GetDistanceSailedMetres(), Far);
}

TEST_F(JourneyTest, ACardTappedOnTheWayBackStaysBehind) {
    ASSERT_TRUE(Hand::GoHome());
    Game::RunFor(2);
    // Three moments of the same transition are tried, since a card may be open to a tap early on
    // and not later. The frames are stepped one by one to hit these moments exactly.
    for (const int frames : {5, 10, 14}) {
        ASSERT_TRUE(Hand::Wait(5, [] { return Hand::Tap("Loadout"); }) && Hand::WaitFor<ScreenLoadoutSelect>());
        Game::RunFor(2);
        const auto cards = SceneObject::FindAll<ScreenLoadoutSelect_Card>();
        // A card is needed whose object the player has, as it is the tap on such a card that could
        // open the layer checked below.
        const auto own = std::ranges::find_if(
            cards, [](const auto* card) { return card->_pLoadoutObject()->GetIsObjectAvailable(); });
        ASSERT_NE(own, cards.end());
        // Worked out while the screen stands still; once Back is tapped the card may move or
        // vanish.
        const Vec2 place = Extensions::GetScreenSpaceRect(*(*own)->Object().Get<RectangleTransform>()).Centre();
        Input::InjectTap(
            Extensions::GetScreenSpaceRect(*SceneObject::FindByName("Back")->Get<RectangleTransform>()).Centre());
        for (int i = 0; i < frames; ++i) Game::Step();
        Input::InjectTap(place);
        Game::RunFor(2);
        EXPECT_TRUE(Hand::IsUp<ScreenPlayerHome>());
        EXPECT_FALSE(Hand::IsUp<ScreenLayerLoadoutObjectInfo>()) << frames;
    }
}

TEST_F(JourneyTest, WhoeverTakesOverInABattleFindsHisOwn) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::GoOn({"Battle"}, 40, &Sails));
    ASSERT_TRUE(TakeOver("anne"));
    // The list of buttons is empty because a newcomer must be led from the title to the helm
    // without choosing anything at the port.
    ASSERT_TRUE(Hand::GoOn({}, 40, &Sails)) << "she has never played: the first lesson begins";
    ASSERT_TRUE(TakeOver("LOCAL"));
    ASSERT_TRUE(Hand::GoHome());
    EXPECT_TRUE(Hand::GoOn({"Battle"}, 40, &Sails));
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

TEST_F(JourneyTest, WhoeverTakesOverHasNothingToDoWithTheQuestionsOfTheOneBefore) {
    ASSERT_TRUE(Hand::GoHome());
    // In the first round the question whether to leave is still open when the player changes. In
    // the second it has been answered, and the leaving is under way.
    for (const bool isAnswered : {false, true}) {
        ASSERT_TRUE(Hand::GoOn({"Battle"}, 40, &Sails) && Hand::Wait(5, [] { return Hand::Tap("Leave"); }));
        if (isAnswered) {
            ASSERT_TRUE(Hand::WaitFor<ScreenYesNoPopup>() && Hand::Tap("Yes"));
        }
        ASSERT_TRUE(TakeOver("anne"));
        // Leaves time for a late effect of the old question. If it still worked, it would lead the
        // new player away from the title.
        Game::RunFor(3);
        EXPECT_EQ(Facades<ScreenFacade>::Instance()->_pCurrentLocation(), "ScreenTitleLogin");
        // Returns to the first profile, since the next round starts from its port with the Battle
        // button.
        ASSERT_TRUE(TakeOver("LOCAL") && Hand::GoHome());
    }
}

TEST_F(JourneyTest, TheLoudMusicOfThePortStaysThereWhoeverTakesOver) {
    const auto volume = [] { return Resources::Load<Mixer>("Mixer")->Parameter("MusicMasterVolume"); };
    ASSERT_TRUE(Hand::GoHome());
    Game::RunFor(2);
    EXPECT_GT(volume(), 0);
    // The newcomer gets to sea without tapping Battle, so the music has to be turned down on this
    // way too.
    ASSERT_TRUE(TakeOver("anne") && Hand::GoOn({}, 40, &Sails));
    EXPECT_EQ(volume(), 0);
}

TEST_F(JourneyTest, WhatWasChangedAtHomeStaysSo) {
    ASSERT_TRUE(Hand::GoHome());
    for (int battle = 0; battle < 5; ++battle) SailOnce();
    const std::string ship = ControllerLoadout::_pShipInternalId(), other = "Ship01_Huntmaster";
    ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    // Sets up what the taps below need: a second ship to change to, shards for an upgrade of the
    // first and gold to pay for the upgrade and the skin.
    profile.UnlockLoadOutObj(other);  // some battles later
    profile.SetLoadoutObjectShards(ship, 100);
    profile.AddTrophies(30);
    ControllerInventory::_pCurrencySoft(5000);

    ASSERT_TRUE(Hand::Tap("Loadout") && Hand::WaitFor<ScreenLoadoutSelect>());
    Game::RunFor(1);
    ASSERT_TRUE(Hand::Tap("Ship"));
    Game::RunFor(2);
    Hand::Tap(*ScreenLoadoutSelect::_pInstance()->FindLoadoutCard(ship));
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerLoadoutObjectInfo>());
    ASSERT_TRUE(Hand::Tap("Upgrade"));
    // The upgrade is shown for a while and is then dismissed by a tap on the screen. Without both,
    // the tap on the skin could go to that show and not to the layer beneath.
    Game::RunFor(7);
    Input::InjectTap({300, 300});
    Game::RunFor(1.5f);

    SceneObject& info = ScreenLayerLoadoutObjectInfo::_pInstance()->Object();
    Hand::Tap(*info.transform().FindChild("Content/Skin"));
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerShipSkinSelect>());
    for (const ShipSkinButton* skin : SceneObject::FindAll<ShipSkinButton>())
        if (skin->_pIndex() == 1) Hand::Tap(*skin);
    ASSERT_TRUE(Hand::Tap("Buy"));
    Game::RunFor(0.5f);
    // Two layers lie over the loadout screen, the skins and the details of the ship. Each Back
    // closes one, and the cards are needed again afterwards.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Hand::Tap("Back"));
        Game::RunFor(1);
    }
    Hand::Tap(*ScreenLoadoutSelect::_pInstance()->FindLoadoutCard(other));
    ASSERT_TRUE(Hand::WaitFor<ScreenLayerLoadoutObjectInfo>());
    ASSERT_TRUE(Hand::Tap("Use"));
    Game::RunFor(1);
    ASSERT_TRUE(Hand::Tap("Back") && Hand::WaitFor<ScreenPlayerHome>());
    ASSERT_TRUE(Hand::Tap("Settings") && Hand::WaitFor<ScreenSettings>());
    ASSERT_TRUE(Hand::Tap("Toggle"));  // vibration
    ASSERT_TRUE(Hand::Tap("Close"));
    Game::RunFor(1);

    // The same expectations are checked twice, first in the running game and then after a restart.
    // A change that was made but not saved fails in the second round alone.
    for (const bool isAgain : {false, true}) {
        if (isAgain) {
            ASSERT_TRUE(Hand::Restart());
        }
        // The profile is fetched anew and the reference from above is not used, because the
        // restart may have put another instance in its place.
        EXPECT_EQ(ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(ship), 2);
        EXPECT_EQ(ControllerLoadout::GetShipSkinIdx(ship), 1);
        EXPECT_EQ(ControllerLoadout::_pShipInternalId(), other);
        EXPECT_FALSE(HapticManager::IsActive());
        EXPECT_GT(ControllerPlayerProfile::_pTrophyCount(), 0);
    }
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

}  // namespace
