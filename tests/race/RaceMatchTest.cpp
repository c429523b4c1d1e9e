// The whole race with fingers alone: from the grid over the results to sea.
#include "Hand.h"
#include "Messages.h"
#include "SmallRace.h"
#include "TestSaves.h"
#include "debug/screens/DevScreens.h"
#include "debug/screens/ScreenDevFrontEnd.h"
#include "debug/screens/ScreenDevSettings.h"
#include "islands/hopper/CharacterController.h"
#include "islands/hopper/CharacterController_Human.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/GameData.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/props/ObstacleInteractable.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/Application.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/rooms/LocalLink.h"
#include "runtime/rooms/RoomClient.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/race/RacerPlayerEntry.h"
#include "ui/race/ScreenIslandInGame.h"
#include "ui/race/ScreenIslandPreStart.h"
#include "ui/race/ScreenIslandResults.h"
#include "ui/race/ScreenIslandSpectator.h"
#include "ui/race/ScreenLobbyDev.h"

namespace {

// Starts each test with saves, messages and the assets of a small race. The game is stopped before
// the messages are looked at, so problems reported while it shuts down count as well.
struct RaceMatchTest : testing::Test {
    ~RaceMatchTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }

    static ControllerNetworkGameIsland& Race() { return *ControllerNetworkGameIsland::_pInstance(); }
    // Null while the player has no runner, as when he only watches; callers that read through it
    // must wait for the race first.
    static ActorLogicCharacter* Runner() { return ActorDataCharacter::FindLocalPlayerCharacterLogic(); }
    // Reads from whichever screen is up now, so a test has to wait for the right screen before it
    // asks; the path has to lead to a label.
    static std::string TextOf(const std::string& path) {
        const Ref<ScreenBase>& screen = Facades<ScreenFacade>::Instance()->_pCurrentScreen();
        return screen->transform().FindChild(path)->Object().Get<Label>()->Text();
    }
    // What a label of a screen shows, one after the other.
    template <class Screen>
    static std::string Watch(const std::string& path) {
        // Looks at the label once per step and adds its text only when it differs from the last,
        // so a countdown comes out as "4 3 2 1 GO! " however many steps each number stays. It
        // returns when the screen goes.
        std::string seen, last;
        EXPECT_TRUE(Hand::WaitFor<Screen>(30));
        for (; Hand::IsUp<Screen>(); Game::Step())
            if (const std::string text = TextOf(path); text != last) seen += (last = text) + " ";
        return seen;
    }

    TestSaves saves;
    Messages messages;
    SmallRace assets;
};

TEST_F(RaceMatchTest, AgainstFifteenBotsFromTheGridToTheNextBattle) {
    Game::Start("TropicalSands_Run");
    EXPECT_EQ(Watch<ScreenIslandPreStart>("Count"), "4 3 2 1 GO! ");
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(2));
    EXPECT_EQ(TextOf("Place/All"), "16") << "at once";
    Game::RunFor(2);
    EXPECT_EQ(Race()._pCharacterPositions().size(), 16u);
    ASSERT_EQ(KeptInView::All().size(), 1u) << "props thin out before the player's runner only";
    EXPECT_EQ(&KeptInView::All().front()->Object(), &Runner()->Object());

    // A second start message must not set the clock back; it still shows more than 5 afterwards.
    Race().MessageReceive_GameManagerHost_StartMatch();
    EXPECT_GT(Race()._pGameTime(), 5) << "it starts once";

    const Vec3 from = Runner()->_pPosition();
    // A finger goes down and is dragged 200 up, which works as a stick pushed forward. Forward is
    // z, and more than three metres are asked for in the second that follows.
    Input::InjectTouch(1, {300, 200}, TouchPhase::Began);
    Game::Step();
    Input::InjectTouch(1, {300, 400}, TouchPhase::Moved);
    Game::RunFor(1);
    EXPECT_GT(Runner()->_pPosition().z, from.z + 3);
    Input::InjectTouch(1, {300, 400}, TouchPhase::Ended);
    Game::RunFor(0.1f);
    EXPECT_FALSE(CharacterController_Human::_pInstance()->_pIsDragging());

    ASSERT_TRUE(
        Hand::Wait(60, [] { return Race()._pStateCurrent() == ControllerNetworkGameIsland::eState::GAME_OVER; }));
    // Kept before the results appear, so that their text is compared with what the race itself
    // decided.
    const std::string winner = Race()._pWinner()->_pNickName();
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandResults>());
    EXPECT_EQ(TextOf("Winner"), winner);
    // Nobody touches the results: they lead to the next battle by themselves, and all 16 users
    // have a boat there.
    ASSERT_TRUE(Hand::Wait(30, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    EXPECT_EQ(ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned(), 16);
}

TEST_F(RaceMatchTest, AThumbThatWaitsForTheStartRunsAtOnce) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandPreStart>(30));
    // The finger goes down before the race screen exists and gets no further event. The new screen
    // has to take over a touch that is already held.
    Input::InjectTouch(1, {300, 200}, TouchPhase::Began);
    Game::Step();
    Input::InjectTouch(1, {300, 400}, TouchPhase::Moved);
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(10));
    const Vec3 from = Runner()->_pPosition();
    Game::RunFor(1);
    EXPECT_GT(Runner()->_pPosition().z, from.z + 3);
}

TEST_F(RaceMatchTest, HeRunsOnWhenAnotherFingerTapsOrTakesOver) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(30));
    // Lets a tenth of a second pass, so that the input arrives, and returns how far the stick
    // points forward: 1 is full, 0 is none.
    const auto ahead = [] {
        Game::RunFor(0.1f);
        return CharacterController_Human::_pInstance()->_pScreenSpaceJoystick().y;
    };
    Input::InjectKey(Key::W, true);
    EXPECT_FLOAT_EQ(ahead(), 1);
    // A short tap elsewhere by another finger must not reset the stick that the key holds.
    Input::InjectTap({600, 400});
    EXPECT_FLOAT_EQ(ahead(), 1);
    // Now key and finger push together. The key goes first and the finger still holds; only when
    // the finger lifts as well does the stick return to 0.
    Input::InjectTouch(1, {300, 200}, TouchPhase::Began);
    Input::InjectTouch(1, {300, 400}, TouchPhase::Moved);
    EXPECT_FLOAT_EQ(ahead(), 1);
    Input::InjectKey(Key::W, false);
    EXPECT_FLOAT_EQ(ahead(), 1);
    Input::InjectTouch(1, {300, 400}, TouchPhase::Ended);
    EXPECT_EQ(ahead(), 0);
}

TEST_F(RaceMatchTest, ThePlayerCanWin) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(30));
    // First let the others get ahead, so that the "1" at the end is won and not left over from the
    // start.
    ASSERT_TRUE(Hand::Wait(5, [] { return TextOf("Place/Own") != "1"; }));  // the others run on
    // Puts him beyond the finish, which ends the race within a second.
    Runner()->Teleport({0, 0, 60}, Quat());
    ASSERT_TRUE(Hand::Wait(1, [] { return !ControllerNetworkGameIsland::_pGamePlayActive(); }));
    EXPECT_TRUE(Runner()->_pHasFinished());
    EXPECT_TRUE(Race()._pWinner()->_pIsUserLocalPlayer());
    EXPECT_EQ(TextOf("Place/Own"), "1");
    EXPECT_EQ(Watch<ScreenIslandResults>("Time/Text"), "5 4 3 2 1 0 ");
}

// With the screen about to change by itself: to the results, and from them to sea.
TEST_F(RaceMatchTest, WhoLeavesAtTheLastMomentComesHome) {
    // Both moments lie shortly before a change of screen. The results count down from 5, which is
    // also the distance between the two.
    for (const float secondsAfterEnd : {2.8f, 7.8f}) {
        Game::Start("TropicalSands_Run");
        ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(30));
        Runner()->Teleport({0, 0, 60}, Quat());
        ASSERT_TRUE(Hand::Wait(1, [] { return !ControllerNetworkGameIsland::_pGamePlayActive(); }));
        Game::RunFor(secondsAfterEnd);
        ASSERT_TRUE(Hand::Tap("Leave"));
        EXPECT_TRUE(Hand::WaitFor<ScreenPlayerHome>(20)) << secondsAfterEnd;
        // Each round begins with a fresh start, so the game is ended here and not only by the
        // fixture.
        Game::Stop();
    }
}

// With whom the next battle goes on as well.
TEST_F(RaceMatchTest, WhoWasSunkAtSeaWatchesAndSetsThingsOff) {
    Game::Start("TropicalSands_Run");
    // All 16 have to be in the room, and the race not yet begun, when the mark is set, since it
    // decides who gets a runner.
    ASSERT_TRUE(Hand::Wait(20, [] { return ControllerNetworkUsers::_pNumberUsersInRoom() == 16; }));
    ControllerNetworkUsers::_pLocalPlayerUser()->_pWasKilledAtSea(true);
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandSpectator>(30));
    EXPECT_FALSE(Runner());
    // Fifteen entries for sixteen users: the one who watches has none.
    EXPECT_EQ(SceneObject::FindAll<RacerPlayerEntry>().size(), 15u);
    Game::RunFor(8);
    const IslandRaceSpecterCam& camera = *IslandRaceSpecterCam::_pInstance();
    EXPECT_EQ(camera._pTrackedActorId(), -1);
    // Brings the order up to date, so that the first entry of the list and the front of the
    // positions mean the same runner.
    Race().UpdateCharacterPositions();
    SceneObject::Find<RacerPlayerEntry>()->OnBtnLookAt();
    EXPECT_EQ(camera._pTrackedActorId(), Race()._pCharacterPositions().front()._actor->_pIdActor());

    const ObstacleInteractable& spinner = *SceneObject::Find<ObstacleInteractable>();
    // The mark hangs in the world, so its place on the screen is worked out from the camera as it
    // stands now and used for the tap straight away.
    const Vec3 sign = camera._pCamera()->WorldToScreen(spinner.transform().FindChild("TapMark")->Position());
    // Another finger rests on the screen meanwhile, so the tap has to be recognised as that of a
    // second finger.
    Input::InjectTouch(7, {700, 300}, TouchPhase::Began);  // the other thumb
    Input::InjectTap({sign.x, sign.y});
    Game::RunFor(0.1f);
    Input::InjectTouch(7, {700, 300}, TouchPhase::Canceled);
    EXPECT_TRUE(spinner._pIsControlled());
    // The obstacle belongs to the user who tapped it, and its progress is still near 1 a tenth of
    // a second later.
    EXPECT_EQ(spinner._pNetworkUserIdInControl(), ControllerNetworkUsers::_pLocalPlayerUser()->_pUserId());
    EXPECT_NEAR(spinner._pProgressParametric(), 1, 0.05f);
    // Moving along the track by button lets go of the runner. He is chosen again below, so that
    // the key has something to let go of too.
    ASSERT_TRUE(Hand::Tap("Left"));
    EXPECT_EQ(camera._pTrackedActorId(), -1);
    SceneObject::Find<RacerPlayerEntry>()->OnBtnLookAt();
    Input::InjectKey(Key::D, true);
    Game::RunFor(0.1f);
    Input::InjectKey(Key::D, false);
    EXPECT_EQ(camera._pTrackedActorId(), -1) << "keys do the same";

    ASSERT_TRUE(Hand::Wait(90, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    // Being sunk counts for one race only; the mark is gone once the next battle runs.
    EXPECT_FALSE(ControllerNetworkUsers::_pLocalPlayerUser()->_pWasKilledAtSea());
}

TEST_F(RaceMatchTest, TapsOfOthersMeanNothingToWhoRuns) {
    Game::Start("TropicalSands_Run");
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(30));
    const ObstacleInteractable& spinner = *SceneObject::Find<ObstacleInteractable>();
    // Hands over the message as if a watcher with the id -10 had tapped. On the device of somebody
    // who runs, the obstacle stays uncontrolled and its mark hidden.
    Race().MessageReceive_GameManagerTapper_SpecterTap(-10, spinner._pIdUniqueOverNetwork());
    EXPECT_FALSE(spinner._pIsControlled());
    EXPECT_FALSE(spinner.transform().FindChild("TapMark")->Object().IsActive());
}

TEST_F(RaceMatchTest, WhoHasNoRunnerWatches) {
    // Replaces the scene before the game starts, with the setting that makes all players watchers.
    assets.WriteScene("TropicalSands_Run", SceneOfSmallRace(R"("_debugForceAllPlayersSpecter": true)"));
    Game::Start("TropicalSands_Run");
    EXPECT_TRUE(Hand::WaitFor<ScreenIslandSpectator>(30));
}

// With a server, which is given up meanwhile.
TEST_F(RaceMatchTest, WhoComesBackFromElsewhereIsToldThatItIsOver) {
    // A link within the process takes the place of a server, so the race goes through a connection
    // that can be lost.
    Rooms::SetLinkMaker([] { return std::make_unique<LocalLink>(*RoomClient::Get().calls); });
    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    NetworkConnectionManager::_pInstance()->RequestConnectToServer();
    ASSERT_TRUE(Hand::Wait(5, [] { return NetworkConnectionManager::_pIsInRoom(); }));
    NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("TropicalSands_Run");
    ASSERT_TRUE(Hand::WaitFor<ScreenIslandInGame>(30));
    // One step in pause is enough for the connection to be given up; back again, the player is
    // told so and taken home by the button.
    Application::SetPaused(true);
    Game::Step();
    Application::SetPaused(false);
    ASSERT_TRUE(Hand::WaitFor<ScreenConnectionLostPopup>(2));
    ScreenConnectionLostPopup::_pInstance()->OnBtnOk();
    EXPECT_TRUE(Hand::WaitFor<ScreenPlayerHome>(20));
    // The link maker belongs to no fixture, so it is taken back by hand, or later tests would go
    // through the link as well.
    Rooms::SetLinkMaker(nullptr);
}

TEST_F(RaceMatchTest, ThroughTheDevelopersLobbyAndHomeFromTheMiddle) {
    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    DevScreens::Show("ScreenDevFrontEnd");
    ASSERT_TRUE(Hand::WaitFor<ScreenDevFrontEnd>());
    Game::RunFor(1);
    ASSERT_TRUE(Hand::Tap("Switches") && Hand::WaitFor<ScreenDevSettings>());
    // The value is remembered and compared, so the test does not depend on how the switch is set
    // at first.
    const bool sailsOn = GameData::_pInstance()->_autoSail;
    ASSERT_TRUE(Hand::Tap("AutoSail"));
    EXPECT_NE(GameData::_pInstance()->_autoSail, sailsOn);
    ASSERT_TRUE(Hand::Tap("Close"));
    Game::RunFor(1);
    // Rules are chosen beforehand on purpose: the empty property after entering the lobby then
    // shows that they were cleared.
    ControllerGameRules::_pInstance()->SetFreeSailRules();
    ASSERT_TRUE(Hand::Tap("Island") && Hand::WaitFor<ScreenLobbyDev>(20));
    EXPECT_EQ(*Rooms::Properties().Find<std::string>("C1"), "") << "whatever he sailed by before";
    // More taps than there are places: the count stays at 16 with the player included, and the
    // surplus taps do nothing.
    for (int bot = 0; bot < 20; ++bot) ASSERT_TRUE(Hand::Tap("Bot"));
    EXPECT_EQ(TextOf("Count/Text"), "16 / 16");
    ASSERT_TRUE(Hand::Tap("Start") && Hand::WaitFor<ScreenIslandInGame>(30));
    ASSERT_TRUE(Hand::Tap("Leave") && Hand::WaitFor<ScreenPlayerHome>(20));
    // Leaving from the middle of the race also leaves the room, not only the screen.
    EXPECT_FALSE(NetworkConnectionManager::_pIsInRoom());
}

}  // namespace
