// From the request to the room, and what is asked of it there.
#include "TestNetwork.h"
#include "match/ControllerGameRules.h"
#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerDataCrossover.h"
#include "net/MsgData.h"
#include "net/NetworkInfoTicker.h"
#include "net/RoomProperties.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using eState = NetworkConnectionManager::eState;
using enum NetworkConnectionManager::eState;

namespace {

struct MatchmakingTest : NetworkTest {
    MatchmakingTest() : NetworkTest("NetworkConnectionManagerProject") {
        // Collects each change of state in order, so that a test can check the whole way and not
        // just its end.
        NetworkConnectionManager::_OnInternalStateChange.Add([this](eState state) { states.push_back(state); });
    }
    // The listener holds a pointer to this fixture and has to go with it, or the next test would
    // call into a destroyed object.
    ~MatchmakingTest() override { NetworkConnectionManager::_OnInternalStateChange.Clear(); }

    static NetworkConnectionManagerProject& Connection() {
        // The cast holds because the constructor asks for the manager by the name of this class.
        return static_cast<NetworkConnectionManagerProject&>(NetworkTest::Connection());
    }

    std::vector<eState> states;
    Messages messages;
};

TEST_F(MatchmakingTest, ARequestEndsInARoomOfTheOwnKind) {
    Connection().RequestConnectToServer();
    Sail(0.3f);
    // The exact list also shows that no state is entered twice or left out.
    EXPECT_THAT(states, ElementsAre(CONNECTING_TO_SERVER, CONNECTED_TO_SERVER, LOBBY, IN_ROOM));
    // There was no room to join, so the game has made its own and is its host.
    EXPECT_TRUE(NetworkConnectionManager::_pIsMaster());
    EXPECT_EQ(Rooms::MaxPlayers(), 16);
    // The keys say what is wanted and the values are filled in. C3 is the skill cut to a whole
    // number: 301.3333 is stored as 301.
    RoomTable wanted{{"C0", {}}, {"C2", {}}, {"C3", {}}};
    EXPECT_TRUE(NetworkConnectionManager::ReadRoomProperties(wanted));
    EXPECT_EQ(wanted, (RoomTable{{"C0", 0}, {"C2", std::string("Smuggler's Cove")}, {"C3", 301}}));

    // A request while in a room must change nothing but leave a message.
    Connection().RequestConnectToServer();
    EXPECT_THAT(messages.texts, Contains(HasSubstr("Already Connected, request Ignored")));
    EXPECT_EQ(Connection()._pState(), IN_ROOM);
}

// The player's ship and crew are worth 301.3333 in the mean.
TEST_F(MatchmakingTest, OthersAreFoundByModeSeaAndSkill) {
    struct Case {
        const char* what;
        std::vector<std::pair<int, int>> rooms;  // skill, most players
        int found;                               // from 0; -1: a room of one's own
        int inProgress = 0;
        std::string sea = "Smuggler's Cove";
    };
    // Each row is one search. In the first, 324 lies within 25 of 301.3333 and is taken although
    // the room with 160 is older. In the second, 440 is nearer than 900, and in the third both are
    // so far off that age decides. The last three rooms have a fitting skill and are refused for
    // their size, their C0 or their sea; "Smuggler" shows that the whole name must match.
    const Case cases[] = {{"the narrow band counts first", {{160, 16}, {324, 16}}, 1},
                          {"then the wide one", {{900, 16}, {440, 16}}, 1},
                          {"then anybody, the oldest first", {{900, 16}, {800, 16}}, 0},
                          {"a room with a bot is too small", {{300, 15}}, -1},
                          {"the match has begun", {{300, 16}}, -1, 1},
                          {"another sea", {{300, 16}}, -1, 0, "Smuggler"}};
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        int line = 1;
        for (const auto& [skill, maximum] : test.rooms) {
            party.Meet(++line);
            const std::string rules = ControllerGameRules::_pInstance()->_pCurrentRulesId();
            party.Say(line, ToService::Create{
                                .lobby = "zorivedSkillBased",
                                .name = "Room " + ToText(line - 2),
                                .maximum = uint8_t(maximum),
                                .properties = {{"C0", test.inProgress}, {"C1", rules}, {"C2", test.sea}, {"C3", skill}},
                                .lobbyKeys = {"C0", "C1", "C2", "C3"}});
        }
        Connection().RequestConnectToServer();
        Sail(0.3f);
        ASSERT_TRUE(Rooms::IsInRoom());
        // Being the host means that no room was found and one was made.
        EXPECT_EQ(NetworkConnectionManager::_pIsMaster(), test.found < 0);
        if (test.found >= 0) EXPECT_EQ(Rooms::RoomName(), "Room " + ToText(test.found));
        Connection().DisconnectFromServer();
        // Ends the lines of the made-up players and with them their rooms, which the next case
        // could otherwise find.
        for (; line > 1; --line) party.service.Closed(line);
        Sail(0.1f);
    }
}

TEST_F(MatchmakingTest, FreeSailorsJoinSessionsUnderWay) {
    using enum NetworkConnectionManagerProject::eSkillSearchAccuracy;
    // The first argument becomes C0. A quote within the name is doubled, as in SQL, or it would
    // end the text early. HIGH asks for 25 to either side: 301.3333 - 25 = 276.3333 and 301.3333 +
    // 25 = 326.3333.
    EXPECT_EQ(Connection().GenerateFilter(false, true, HIGH),
              "C0 = 0 AND C1 = '' AND C2 = 'Smuggler''s Cove' AND C3 BETWEEN 276.3333 AND 326.3333");
    // LOW has no upper bound and begins at 0, so the skill no longer shuts anybody out.
    EXPECT_EQ(Connection().GenerateFilter(true, true, LOW),
              "C0 = 1 AND C1 = '' AND C2 = 'Smuggler''s Cove' AND C3 >= 0");
    // This room is under way and its skill of 10 is far from 301, so it is found only by a search
    // that goes on to the wider filters and asks for C0 = 1.
    party.Meet(2);
    party.Say(2,
              ToService::Create{
                  .lobby = "zorivedSkillBased",
                  .name = "Open sea",
                  .properties = {{"C0", 1}, {"C1", std::string()}, {"C2", std::string("Smuggler's Cove")}, {"C3", 10}},
                  .lobbyKeys = {"C0", "C1", "C2", "C3"}});
    ControllerGameRules::_pInstance()->_pCurrentGameMode(eGameModes::FREE_MODE);
    Connection().RequestConnectToServer();
    Sail(0.3f);
    EXPECT_EQ(Rooms::RoomName(), "Open sea");
}

TEST_F(MatchmakingTest, FreeSailorsFindAHostWhoStillLoadsTheArena) {
    // Free sailors look for C0 = 1, so their host has to write it when it makes the room and not
    // when the arena is ready. A ranked room begins with 0, since it must be found before its
    // match begins.
    for (const auto& [mode, inProgress] :
         {std::pair(eGameModes::FREE_MODE, 1), std::pair(eGameModes::RANKED_MODE, 0)}) {
        ControllerGameRules::_pInstance()->_pCurrentGameMode(mode);
        Connection().RequestConnectToServer();
        Sail(0.3f);
        RoomTable wanted{{"C0", {}}};
        EXPECT_TRUE(NetworkConnectionManager::ReadRoomProperties(wanted));
        EXPECT_EQ(wanted, (RoomTable{{"C0", inProgress}}));
        Connection().DisconnectFromServer();
        Sail(0.1f);
    }
}

TEST_F(MatchmakingTest, WithoutTheInternetTheRoomIsGivenUp) {
    Connection().RequestConnectToServer();
    Sail(0.3f);
    states.clear();
    // Without the checker the game counts as cut off from the internet, and the manager has to
    // leave by itself.
    Destroy(SceneObject::Find<ReachabilityChecker>());
    Sail(0.04f);
    EXPECT_EQ(Connection()._pState(), WAIT_FOR_CONNECT_REQUEST);
    EXPECT_FALSE(Rooms::IsConnected());
    Sail(0.1f);
    // Cleared after the way out has settled, so only what the second call reports would be seen.
    states.clear();
    Connection().DisconnectFromServer();
    EXPECT_TRUE(states.empty()) << "nothing is left to end";
}

TEST_F(MatchmakingTest, AnOfflineRoomIsThereAtOnceAndDoesNotBarTheWayToOthers) {
    Connection().CreateOfflineRoom();
    // Checked before any time passes, since the room has to exist when the call returns.
    EXPECT_TRUE(NetworkConnectionManager::_pIsMaster());
    EXPECT_FALSE(Rooms::IsVisible());
    Sail(0.1f);
    // The offline room leaves the manager waiting for a request; in the state IN_ROOM the request
    // below would be ignored.
    EXPECT_EQ(Connection()._pState(), WAIT_FOR_CONNECT_REQUEST);
    ASSERT_TRUE(Roster()._pLocalPlayerUser());
    EXPECT_EQ(Roster()._pLocalPlayerUser()->GetLoadoutInternalId(eLoadOutObject::SHIP), "Ship00_DeadReconing");

    // Gives the first room a scene, so that the empty scene afterwards proves the second call has
    // made a new room.
    Connection().LoadLevelOverNetwork("Start");
    Connection().CreateOfflineRoom();
    EXPECT_TRUE(Rooms::IsInRoom());
    EXPECT_EQ(Rooms::RoomScene(), "") << "each match has a room of its own";

    Connection().RequestConnectToServer();
    Sail(0.3f);
    EXPECT_EQ(Connection()._pState(), IN_ROOM);
    EXPECT_TRUE(NetworkConnectionManager::_pIsInOnlineMode());
}

struct ConnectionTest : NetworkTest {
    Messages messages;
};

// The right to do so is checked by the server; see RoomTest.
TEST_F(ConnectionTest, OnlyTheHostClosesTheRoomOrSendsPlayersAway) {
    // Player 2 is there first and so is the host; the game comes in as a guest.
    party.Join(2);
    Enter();
    Connection().LockAndHideCurrentRoom();
    Connection().KickPlayer("player 2");
    Connection().LoadLevelOverNetwork("Start");
    Sail(0.1f);
    EXPECT_TRUE(Rooms::IsOpen() && Rooms::IsVisible());
    EXPECT_FALSE(party.closed.contains(2));
    // Three calls were made, and two of them have to complain.
    EXPECT_EQ(
        std::ranges::count_if(messages.problems,
                              [](const std::string& text) { return text.find("We are not the host") != text.npos; }),
        2);

    // The host goes, so the game takes over before player 3 comes, and the same calls now have to
    // work.
    party.service.Closed(2);
    party.Join(3);
    Sail(0.1f);
    Connection().LockAndHideCurrentRoom();
    Connection().KickPlayer("player 3");
    Sail(0.1f);
    EXPECT_FALSE(Rooms::IsOpen() || Rooms::IsVisible());
    EXPECT_EQ(party.closed.at(3), RoomCause::Kicked);
}

TEST_F(ConnectionTest, APropertyThatIsMissingLeavesWhatWasThere) {
    // C1 is empty and X holds a value, to show that what is found is filled in and what is missing
    // is left alone.
    RoomTable wanted{{"C1", {}}, {"X", 7}};
    // Not in a room yet, so there is nothing to read.
    EXPECT_FALSE(NetworkConnectionManager::ReadRoomProperties(wanted));
    Enter();
    NetworkConnectionManager::WriteRoomProperty("C1", 5);
    // One missing key makes the answer false, though C1 is still read.
    EXPECT_FALSE(NetworkConnectionManager::ReadRoomProperties(wanted));
    EXPECT_EQ(wanted, (RoomTable{{"C1", 5}, {"X", 7}}));
    EXPECT_TRUE(NetworkConnectionManager::ReadRoomProperty("X").IsNone());
    EXPECT_THAT(messages.problems, Contains(HasSubstr("requested property key not found in room custom props: X")));
}

TEST_F(ConnectionTest, ARoomOfItsDevelopersHasItsName) {
    RoomProperties& properties = DataAsset::Make<RoomProperties>();
    // Refused here, and the same call works below once the lobby is joined. Connecting and joining
    // each need some time to pass before the next step.
    EXPECT_FALSE(NetworkConnectionManager::CreateRoomWithProperties(properties)) << "not in a lobby";
    Rooms::Connect();
    Sail(0.02f);
    Rooms::JoinLobby("elsewhere");
    Sail(0.02f);
    EXPECT_TRUE(NetworkConnectionManager::CreateRoomWithProperties(properties));
    Sail(0.1f);
    EXPECT_EQ(Rooms::RoomName(), "DevRoomTovak");
    EXPECT_EQ(Rooms::MaxPlayers(), 10);
    EXPECT_EQ(Rooms::Properties(), (RoomTable{{"C0", 0}}));
}

// ---- messages in bytes ----

struct Letter : MsgData {
    explicit Letter(int itsText) : text(itsText) {}
    int _pHashId() const override { return 77; }
    // Writes nothing for 0, which gives the test a message without bytes.
    void OnSerialiseToByteArray(MessageWriter& writer) override {
        if (text) writer.Write(text);
    }
    void OnDeSerialiseFromByteArray(MessageReader&) override {}
    int text;
};

TEST_F(ConnectionTest, AMessageToTheHostNeverLeavesTheHost) {
    Enter();
    party.Join(2);
    Sail(0.1f);
    party.Types(2);
    Letter letter(5), empty(0);
    // Delivered within the call. Nothing handles the number 77, and the complaint about it proves
    // that it has arrived.
    Roster().MessageSend_CustomMessage(letter, CallTarget::HOST, true);
    EXPECT_THAT(messages.problems, Contains("Message unhandled: 77")) << "it is there before the call returns";
    Roster().MessageSend_CustomMessage(empty, CallTarget::OTHERS, true);
    Roster().MessageSend_CustomMessage(letter, CallTarget::OTHERS, true);
    // The first call player 2 hears is already the full letter: the one to the host was not sent
    // out and the empty one was dropped. The arguments are the message's number and its bytes.
    const auto heard = party.Next<FromService::Called>(2);
    ASSERT_TRUE(heard);
    EXPECT_EQ(heard->arguments, (std::vector<Value>{77, letter._pBinaryData()}));
    EXPECT_FALSE(party.Next<FromService::Called>(2));
}

// ---- news for everybody ----

TEST_F(ConnectionTest, NewsOfOthersAreShownForAWhile) {
    using enum NetworkInfoTicker::ELogType;
    party.Join(2);
    Enter();
    // Of these four only KILLED is shown; DEBUG and the numbers 6 and 255, which come from another
    // player and may be anything, leave no line.
    for (const int type : {int(KILLED), int(DEBUG), 6, 255})
        Say(2, 1, "MessageReceive_Any_InfoTickerMessage", {std::string("sunk"), uint8_t(type)}, CallTarget::ALL);
    Sail(0.04f);
    EXPECT_EQ(NetworkInfoTicker::_pInfoTextDebug(), "\n<color=#FFDCDC>sunk</color>");
    // With the one from before this makes nine messages, and eight are kept. The oldest goes
    // first, so the list now begins with "0".
    for (int i = 0; i < 8; ++i) Connection().MessageSend_All_InfoTickerMessage(ToText(i), CHAT);
    ASSERT_EQ(NetworkInfoTicker::_pMessages().size(), 8u);
    EXPECT_EQ(NetworkInfoTicker::_pMessages()[0]._text, "<color=#CCFFFF>0</color>");
    // 4.9 and 0.2 seconds lie on either side of the 5 seconds for which a message is shown.
    Sail(4.9f);
    EXPECT_EQ(NetworkInfoTicker::_pMessages().size(), 8u);
    Sail(0.2f);
    EXPECT_TRUE(NetworkInfoTicker::_pMessages().empty());
}

// ---- seats for play on one machine ----

TEST_F(ConnectionTest, SeatsAreKeptFromSceneToScene) {
    const Ref<ControllerDataCrossover> seats = ControllerDataCrossover::_pInstance();
    ASSERT_EQ(seats->_pUsers().size(), 16u);
    // Seat 0 belongs to the local player, which leaves 15 of the 16 for bots.
    EXPECT_EQ(seats->_pNumAi(), 15);
    EXPECT_EQ(seats->_pUserLocal(), seats->GetUserDataByIndex(0));
    EXPECT_EQ(seats->GetUserDataByIndex(1)->_name, gameData._pPlayerNames()[1]);
    // The seats are 0 to 15, so 16 is the first index without one and gives nothing instead of
    // failing.
    EXPECT_FALSE(seats->GetUserDataByIndex(16));

    UserData1stPlayable result(0);
    result._timeAlive = 12;
    // Setting the local player replaces the entry in its seat; done twice, it would show an entry
    // being added instead.
    for (int twice = 0; twice < 2; ++twice) seats->_pUserLocal(result);
    EXPECT_EQ(seats->_pUsers().size(), 16u);
    EXPECT_EQ(seats->_pUserLocal()->_timeAlive, 12);

    UserData1stPlayable winner(3), second(4);
    winner._battlePlace = 1;
    // Less means better, so sorting puts the winner first.
    EXPECT_LT(winner, second);
    // Having been killed outweighs the better place.
    winner._wasKilled = true;
    EXPECT_GT(winner, second);
    winner._battlePlace = second._battlePlace;
    // With the same place the two are equal, even though only one of them was marked as killed
    // here.
    EXPECT_EQ(winner, second);
}

}  // namespace
