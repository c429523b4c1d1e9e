// The game as it starts, with its line to others: what happens when that is lost, and play without one.
#include "../runtime/rooms/PartyLink.h"
#include "Hand.h"
#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "net/pools/PoolHubNetwork.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/eLoadOutObject.h"
#include "runtime/core/Application.h"
#include "runtime/rooms/LocalLink.h"
#include "runtime/rooms/RoomClient.h"
#include "runtime/services/ReachabilityChecker.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"

using testing::Contains;
using testing::HasSubstr;

namespace {

// A server that can fall silent.
class FrailLink : public LocalLink {
public:
    // The flag is kept by reference, not copied, so a test can silence or revive a link that the
    // game already holds.
    FrailLink(const CallRules& calls, const bool& isLost) : LocalLink(calls), _isLost(isLost) {}
    // Asked anew each time: the link counts as timed out for as long as the flag is set, and
    // otherwise answers as a LocalLink does.
    std::optional<RoomCause> Ended() const override { return _isLost ? RoomCause::Timeout : LocalLink::Ended(); }

private:
    const bool& _isLost;
};

// Starts the whole game anew for each test, with a line that isLost can cut. Tests that need other
// players or no server put in another link maker before they enter a room.
struct LineTest : testing::Test {
    LineTest() {
        // The call rules are fetched when a link is made, not here, where the game has not started
        // yet.
        Rooms::SetLinkMaker([this] { return std::make_unique<FrailLink>(*RoomClient::Get().calls, isLost); });
        Game::Start();
        Game::RunFor(1.5f);
    }
    // The body runs before the members are destroyed, so the game is stopped while isLost, which
    // its link refers to, still exists.
    ~LineTest() override { Game::Stop(); }

    // ASSERT_TRUE needs a function without a result. When it fails it leaves this function alone,
    // and the calling test goes on.
    static void EnterRoom() {
        NetworkConnectionManager::_pInstance()->RequestConnectToServer();
        Game::RunFor(0.5f);
        ASSERT_TRUE(NetworkConnectionManager::_pIsInRoom());
    }
    // With fifteen bots.
    static ControllerNetworkGame& BeginBattle() {
        EnterRoom();
        NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
        while (!PoolHubNetwork::_pExists() || !PoolHubNetwork::_pInstance()->_pFinishedInit()) Game::Step();
        // The full game is asked for after the pools are ready, since the ships of the bots come
        // out of them. Then at most 1000 steps are granted for the battle to begin.
        ControllerNetworkGame::_pInstance()->HostRequestedFullGame();
        for (int i = 0; i < 1000 && !ControllerNetworkGame::_pGamePlayActive(); ++i) Game::Step();
        return *ControllerNetworkGame::_pInstance();
    }
    static void Pause(bool on) {
        Application::SetPaused(on);
        // One step lets the game act on the change before the test looks or pauses the other way.
        Game::Step();
    }
    static bool IsTold() { return ScreenConnectionLostPopup::_pInstance()->_pIsShowing(); }

    bool isLost = false;
    TestSaves saves;
    Messages messages;
};

TEST_F(LineTest, TheLineIsThereInEveryScene) {
    const Ref<NetworkConnectionManager> connection = NetworkConnectionManager::_pInstance();
    const Ref<ControllerNetworkUsers> roster = ControllerNetworkUsers::_pInstance();
    ASSERT_TRUE(connection && roster);
    EnterRoom();
    connection->LoadLevelOverNetwork("Empty");
    Game::RunFor(0.5f);
    // These are the references taken before the scene changed. They still hold, so both objects
    // have outlived it and were not made anew.
    ASSERT_TRUE(connection && roster);
    for (const NetBehaviourTovak* part :
         {static_cast<NetBehaviourTovak*>(connection.Get()), roster.As<NetBehaviourTovak>().Get()}) {
        ASSERT_TRUE(part->_pNetView());
        // Numbers from FirstSceneView on belong to the views of scenes. What stays through all
        // scenes has to keep below them, or the two could clash.
        EXPECT_TRUE(part->_pIdNetwork() > 0 && part->_pIdNetwork() < FirstSceneView);
    }
    EXPECT_EQ(ControllerNetworkUsers::_pNumberUsersInRoom(), 1);
}

TEST_F(LineTest, ThePlayerHearsThatTheLineIsLost) {
    EnterRoom();
    isLost = true;
    Game::RunFor(1);
    ASSERT_TRUE(IsTold());
    EXPECT_EQ(NetworkConnectionManager::_pInstance()->_pState(),
              NetworkConnectionManager::eState::WAIT_FOR_CONNECT_REQUEST);
    // The line has to be well again before the popup is closed, as the way home goes on from
    // there.
    isLost = false;
    ScreenConnectionLostPopup::_pInstance()->OnBtnOk();
    Game::RunFor(1);
    // The misspelt word is part of the text that the game logs and has to stay as it is.
    EXPECT_THAT(messages.texts, Contains(HasSubstr("Load Scene Recieved: TitleScreen3D")));

    EnterRoom();
    // The same end of the connection, but by request: no popup may appear.
    NetworkConnectionManager::_pInstance()->DisconnectFromServer();
    Game::RunFor(1);
    EXPECT_FALSE(IsTold()) << "that was asked for";
}

TEST_F(LineTest, WhoPutsTheGameAsideAsHeSetsSailStaysInPort) {
    ASSERT_TRUE(Hand::GoHome());
    ASSERT_TRUE(Hand::Tap("Battle"));
    // No step lies between the tap and the pause, so the game is put aside while it is still
    // looking for a match.
    Pause(true);
    Pause(false);
    Game::RunFor(5);
    EXPECT_TRUE(IsTold());
    EXPECT_FALSE(Rooms::IsInRoom());
}

TEST_F(LineTest, WhoseHostLeavesBeforeTheArenaSailsThereAlone) {
    constexpr int HostLine = 2;
    RoomParty party;
    Rooms::SetLinkMaker([&] { return std::make_unique<PartyLink>(party, 0); });
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("Battle"));
    // The other host's room gets the very properties that the game itself would use for its mode.
    // That way the search started by the tap on Battle can find it.
    const RoomOptions options =
        NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>()->CreateOptionsForCurrentGameMode(
            true);
    party.Meet(HostLine);
    party.Say(HostLine,
              ToService::Create{
                  .lobby = "zorivedSkillBased", .properties = options.properties, .lobbyKeys = options.lobbyKeys});
    ASSERT_TRUE(Hand::Wait(10, &Rooms::IsInRoom));
    Game::RunFor(2);
    // The game is a guest and no arena has been loaded. The host leaves at just this point, and
    // the game has to get to an arena without him.
    EXPECT_FALSE(Rooms::IsHost() || ControllerNetworkGame::_pExists());
    party.Say(HostLine, ToService::Leave{});
    EXPECT_TRUE(Hand::Wait(20, &ControllerNetworkGame::_pExists));
    Game::Stop();  // before the party ends
}

TEST_F(LineTest, WhomAHostHasLedHomeSetsSailAgain) {
    ASSERT_TRUE(Hand::GoHome());
    EnterRoom();
    // Loading the title over the network leads the game home with its room still there, and the
    // next Battle has to cope with that.
    NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("TitleScreen3D");
    Game::RunFor(3);
    ASSERT_TRUE(Hand::Tap("Battle"));
    EXPECT_TRUE(Hand::Wait(20, &ControllerNetworkGame::_pExists));
}

TEST_F(LineTest, InTheBackgroundTheLineIsGivenUp) {
    EnterRoom();
    Pause(true);
    EXPECT_FALSE(Rooms::IsConnected());
    Pause(false);
    Game::RunFor(0.5f);
    EXPECT_FALSE(IsTold()) << "no match, no search for one";

    // An offline room has no line that a pause could cost, so the player keeps it.
    static_cast<NetworkConnectionManagerProject&>(*NetworkConnectionManager::_pInstance()).CreateOfflineRoom();
    Pause(true);
    Pause(false);
    EXPECT_TRUE(Rooms::IsInRoom()) << "alone there is nothing to lose";
    // Back to playing online, or the next EnterRoom would not test a real line.
    Rooms::SetOffline(false);

    EnterRoom();
    // A match controller on a bare object is enough here; no arena is loaded. It is first brought
    // to its results, where a pause does no harm, and then set back to its start, where the same
    // pause ends the connection.
    auto& match = SceneObject::Create("match").Add<ControllerNetworkGame>();
    match.OnStartInitialising();
    match.MessageReceive_GameManagerHost_EndMatch(-1);
    while (match._pCurrentGameState() != ControllerNetworkGame::eState::RESULTS) Game::Step();
    Pause(true);
    Pause(false);
    EXPECT_TRUE(Rooms::IsInRoom()) << "the results stay";
    match.OnStartInitialising();
    // Both overlays are opened so that the popup has something to clear away when the line is
    // lost.
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(ScreenSettings::_pInstance());
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(ScreenLayerDeathAtSea::_pInstance());
    Game::RunFor(0.5f);
    Pause(true);
    EXPECT_FALSE(Rooms::IsConnected());
    Pause(false);
    Game::RunFor(0.5f);
    EXPECT_TRUE(IsTold());
    EXPECT_FALSE(ScreenSettings::_pInstance()->_pIsShowing() || ScreenLayerDeathAtSea::_pInstance()->_pIsShowing())
        << "they would lie over the way home";
}

TEST_F(LineTest, WithoutAServerThereIsNoLineToGiveUp) {
    // With no link maker there is no server, yet EnterRoom still succeeds and the player is alone
    // in his room.
    Rooms::SetLinkMaker(nullptr);
    EnterRoom();
    Pause(true);
    Pause(false);
    EXPECT_TRUE(Rooms::IsInRoom());
}

TEST_F(LineTest, OnlyWhereOthersCanComeBotsWaitForThem) {
    // The first round has a server and the second has none. After the same 2.5 seconds the first
    // must have no bots yet, the second some.
    for (const bool isAlone : {false, true}) {
        if (isAlone) Rooms::SetLinkMaker(nullptr);
        EnterRoom();
        NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
        while (!PoolHubNetwork::_pExists() || !PoolHubNetwork::_pInstance()->_pFinishedInit()) Game::Step();
        Game::RunFor(2.5f);
        EXPECT_EQ(ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom().empty(), !isAlone);
        // Leaves the room and the arena, so that the second round doesn't find the pools of the
        // first and take them for its own.
        NetworkConnectionManager::_pInstance()->DisconnectFromServer();
        Scenes::Load("TitleScreen3D");
        Game::RunFor(1);
    }
}

TEST_F(LineTest, WhoLosesTheInternetInABattleIsToldSo) {
    EnterRoom();
    SceneObject::Create("match").Add<ControllerNetworkGame>();
    // Here the link itself stays whole; it is the check of the internet that reports the loss.
    ReachabilityChecker::Instance()->SetStatus(ReachabilityChecker::State::OFFLINE);
    Game::RunFor(0.5f);
    EXPECT_TRUE(IsTold());
}

TEST_F(LineTest, WhoLosesItWhileOthersGatherLosesNoBattle) {
    EnterRoom();
    const Ref<ControllerNetworkGame> match = SceneObject::Create("match").Add<ControllerNetworkGame>();
    match->OnStartInitialising();
    isLost = true;
    Game::RunFor(1);
    ASSERT_TRUE(IsTold());
    isLost = false;
    ScreenConnectionLostPopup::_pInstance()->OnBtnOk();
    // Twenty steps of 0.05 cover one second, in which the title is loaded. The reference turns
    // false when the match goes with its scene; until then the match must not move on from
    // waiting.
    for (int step = 0; step < 20; ++step) {
        if (match) ASSERT_EQ(match->_pCurrentGameState(), ControllerNetworkGame::eState::WAITING_TO_START);
        Game::RunFor(0.05f);  // it goes with its scene
    }
    EXPECT_THAT(messages.texts, Contains(HasSubstr("Load Scene Recieved: TitleScreen3D")));
}

TEST_F(LineTest, WhoIsSunkKeepsHisPlaceWithoutTheLine) {
    const ControllerNetworkGame& match = BeginBattle();
    ActorDataBoat::FindLocalPlayerBoat()->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Game::RunFor(0.5f);
    // Places count from 0, so the first of sixteen to sink is at 15. Losing the line must not move
    // him up.
    EXPECT_EQ(match._pCurrentGameRules()->GetPlayersPosition(-1), 15);
    isLost = true;
    Game::RunFor(0.5f);
    ASSERT_TRUE(IsTold());
    EXPECT_EQ(match._pCurrentGameRules()->GetPlayersPosition(-1), 15);
}

TEST_F(LineTest, WhoHasWonStaysFirstThoughHeSinksAfterTheEnd) {
    ControllerNetworkGame& match = BeginBattle();
    // The order is copied before anybody sinks, so the loop is not disturbed when the match ranks
    // the users anew.
    const auto users = match._pCurrentGameRules()->GetResultsOrder(-1);
    const auto sink = [&](const Ref<UserData>& user) { match.OnBoatDeath(user->_pAssignedActorId(), -1, false); };
    // All but the last are sunk, which leaves him as the winner. He is sunk as well, but after the
    // end has been declared, and must still be first.
    std::for_each(users.begin(), users.end() - 1, sink);
    match.MessageReceive_GameManagerHost_EndMatch(users.back()->_pUserId());
    sink(users.back());
    EXPECT_EQ(match._pCurrentGameRules()->GetResultsOrder(-1).front(), users.back());
}

TEST_F(LineTest, WhatAnotherSailsWithDoesNotLieOverTheLoot) {
    const ControllerNetworkGame& match = BeginBattle();
    // The view is opened for the last in the order and stands open when the line goes. The popup
    // must find it closed.
    ScreenLayerLoadoutView::ShowFor(match._pCurrentGameRules()->GetResultsOrder(-1).back());
    Game::RunFor(1);
    ASSERT_TRUE(ScreenLayerLoadoutView::_pInstance()->_pIsShowing());
    isLost = true;
    Game::RunFor(1);
    ASSERT_TRUE(IsTold());
    EXPECT_FALSE(ScreenLayerLoadoutView::_pInstance()->_pIsShowing());
}

// Runs the same test once under each set of rules named below.
struct PlugTest : LineTest, testing::WithParamInterface<const char*> {};

TEST_P(PlugTest, WhoPullsItLosesAsWhoLeaves) {
    // The rules must be chosen before the battle begins.
    ControllerGameRules::_pInstance()->SetRules(GetParam());
    BeginBattle();
    // Without trophies of his own he would have none to lose, and the test could not tell a loss
    // from nothing.
    ControllerPlayerProfile::_pInstance()->AddTrophies(50);
    isLost = true;
    Game::RunFor(0.5f);
    ASSERT_TRUE(IsTold());
    ScreenConnectionLostPopup::_pInstance()->OnBtnOk();
    Game::RunFor(1);
    EXPECT_LT(ControllerPlayerProfile::_pTrophyCount(), 50);
}
INSTANTIATE_TEST_SUITE_P(Rules, PlugTest, testing::Values("BattleRoyale", "SkullHunt"));

TEST_F(LineTest, WhoSinksWithoutTheLineHasOutlivedNobody) {
    BeginBattle();
    ControllerPlayerProfile::_pInstance()->AddTrophies(50);
    isLost = true;
    Game::RunFor(0.5f);
    ASSERT_TRUE(IsTold());
    // He sinks after the line is gone, when the others can no longer be outlived. That must not
    // earn him a place which spares him the loss.
    ActorDataBoat::FindLocalPlayerBoat()->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Game::RunFor(0.5f);
    ScreenConnectionLostPopup::_pInstance()->OnBtnOk();
    Game::RunFor(1);
    EXPECT_LT(ControllerPlayerProfile::_pTrophyCount(), 50);
}

TEST_F(LineTest, ABattleAgainstBotsAloneNeedsNoInternet) {
    Rooms::SetLinkMaker(nullptr);
    EnterRoom();
    SceneObject::Create("match").Add<ControllerNetworkGame>();
    // The same report as in WhoLosesTheInternetInABattleIsToldSo, but with no server in play it
    // must change nothing.
    ReachabilityChecker::Instance()->SetStatus(ReachabilityChecker::State::OFFLINE);
    Game::RunFor(0.5f);
    EXPECT_TRUE(Rooms::IsInRoom());
    EXPECT_FALSE(IsTold());
}

TEST_F(LineTest, TheLastBotMakesWayForAPlayerWhoWasOnHisWay) {
    RoomParty party;
    Rooms::SetLinkMaker([&] { return std::make_unique<PartyLink>(party, 0); });
    EnterRoom();
    NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
    while (!PoolHubNetwork::_pExists() || !PoolHubNetwork::_pInstance()->_pFinishedInit()) Game::Step();
    const auto join = [&](int line) {
        party.Meet(line);
        party.Say(line, ToService::Join{Rooms::RoomName()});
    };
    for (int line = 2; line < 16; ++line) join(line);
    Game::RunFor(0.1f);
    ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
    // The room is held open for sixteen, so that one more player gets in although the bot has
    // filled it.
    Rooms::SetMaxPlayers(16);  // the server has not heard of the bot yet
    join(16);
    ASSERT_TRUE(Hand::Wait(5, [] { return ControllerNetworkGame::_pInstance()->_pGameStarted(); }));
    // Sixteen boats and no bot mean that the newcomer got the bot's place rather than being left
    // without a boat.
    EXPECT_EQ(ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned(), 16);
    EXPECT_THAT(ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom(), testing::IsEmpty());
    Game::Stop();  // before the party ends
}

// The host alone is the machine for all of them.
TEST_F(LineTest, APlayerAndFifteenBotsAreReadyWithinTwoSeconds) {
    static_cast<NetworkConnectionManagerProject&>(*NetworkConnectionManager::_pInstance()).CreateOfflineRoom();
    NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
    while (!ControllerNetworkGame::_pExists()) Game::Step(0.02f);
    ControllerNetworkUsers& roster = *ControllerNetworkUsers::_pInstance();
    int steps = 0;
    // One bot is asked for in each step. The bound of 1000 ends the loop if the boats never come.
    for (; ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned() < 16 && steps < 1000; ++steps) {
        roster.FabricateBotNetworkUserFromLobby(false, false);
        Game::Step(0.02f);
    }
    // Two seconds are 100 steps of 0.02 for fifteen bots.
    EXPECT_LE(steps * 0.02f, 2);
    const ControllerNetworkUsers::Users users = roster._pFullUserList();
    ASSERT_EQ(users.size(), 16u);
    // A set keeps equal names once, so two users of the same name would leave fewer than sixteen.
    std::set<std::string> names;
    for (const Ref<UserData>& user : users) {
        names.insert(user->_pNickName());
        for (const auto slot : {eLoadOutObject::SHIP, eLoadOutObject::CREW_1, eLoadOutObject::CREW_2})
            EXPECT_TRUE(user->GetLoadoutDataInstance(slot)) << user->_pNickName();
    }
    EXPECT_EQ(names.size(), 16u);
}

}  // namespace
