// Players and bots of the room, as every machine knows them.
#include "TestNetwork.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Has to be the _id of the NetView beside ControllerNetworkUsers in the scene of NetworkTest, or
// the calls do not reach the roster.
constexpr int RosterView = 2;

struct RosterTest : NetworkTest {
    RosterTest() {
        ControllerNetworkUsers::_OnBotAddedToRoom.Add([this](UserData& bot) { added.push_back(bot._pUserId()); });
        ControllerNetworkUsers::_OnBotRemovedFromRoom.Add([this](UserData& bot) { removed.push_back(bot._pUserId()); });
    }
    static std::vector<int> Ids(const ControllerNetworkUsers::Users& users) {
        std::vector<int> ids;
        for (const Ref<UserData>& user : users) ids.push_back(user->_pUserId());
        return ids;
    }
    void AddBot(int host, int id, const std::string& ship = "Ship01_Huntmaster") {
        Say(host, RosterView, "MessageReceive_Master_BotCreated",
            {id, "Bot" + ToText(id), ship, std::string("Crew01_FinnOFish"), std::string("Crew02_Splinters")});
    }
    void RemoveBot(int sender, int id) {
        Say(sender, RosterView, "MessageReceive_Master_BotDestroyed", {id, "Bot" + ToText(id)});
    }

    std::vector<int> added, removed;
    Messages messages;
};

// ---- records ----

TEST_F(RosterTest, ResultsHaveAnOrder) {
    struct Result {
        int id;
        bool wasKilled;
        float timeAlive;
        int kills;
    };
    // Best first, and each of the first four loses to the one before by a single rule: 9 lived
    // longer than 8, 8 has more kills than -10, and -10 is a lower number than 1. User 2 was
    // killed at sea and so comes last, in spite of 100 seconds and 9 kills.
    const Result best[] = {
        {9, false, 20, 0}, {8, false, 10, 2}, {-10, false, 10, 1}, {1, false, 10, 1}, {2, true, 100, 9}};
    std::vector<std::unique_ptr<UserDataBot>> users;
    for (const Result& result : best) {
        UserDataBot& user = *users.emplace_back(std::make_unique<UserDataBot>(result.id, "x"));
        user._pWasKilledAtSea(result.wasKilled);
        user._pTimeAlive(result.timeAlive);
        user._pNumKills(result.kills);
    }
    // Each pair is compared both ways, so the order must be strict: nobody is less than himself,
    // and no two of them are equal.
    for (size_t i = 0; i < users.size(); ++i)
        for (size_t j = 0; j < users.size(); ++j) {
            EXPECT_EQ(*users[i] < *users[j], i < j) << i << " " << j;
            EXPECT_EQ(*users[i] == *users[j], i == j);
        }
    EXPECT_EQ(users[0]->CompareTo(UserDataBot(9, "y")), 0) << "the same user, whatever else";
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds; the hour is not printed.
    users[0]->_pTimeAlive(3725);
    EXPECT_EQ(users[0]->_pTimeAlivePrint(), "02:05");
}

TEST_F(RosterTest, PlayersTellWhatTheySailWith) {
    party.Meet(2, {{"SHIP", std::string("Ship01_Huntmaster")},
                   {"CREW_1", std::string("Nobody")},
                   {"SHIP_SKIN", 1},
                   {"enviro", 1},
                   {"lvlShip", 4},
                   {"_pt", uint8_t(3)}});
    party.Say(2, ToService::Create{.name = "Cove"});
    Enter();
    const Ref<UserData> user = Roster().GetUserDataFromNetworkId(1);
    ASSERT_TRUE(user);
    EXPECT_EQ(user->GetLoadoutInternalId(eLoadOutObject::SHIP), "Ship01_Huntmaster");
    EXPECT_EQ(user->GetLoadoutInternalId(eLoadOutObject::CREW_1), "INVALID");
    EXPECT_EQ(user->GetLoadoutLevel(eLoadOutObject::SHIP), 4);
    EXPECT_FLOAT_EQ(user->_pStatHealth(), 1.331f) << "his ship is as good here as on his own machine";
    EXPECT_EQ(user->_pTeamId(), 3);

    // Values of a wrong kind change nothing.
    party.Say(2, ToService::Me{"x",
                               {{"SHIP", 7},
                                {"SHIP_SKIN", std::string("gold")},
                                {"AVATAR_ID", 2.f},
                                {"enviro", true},
                                {"lvlShip", std::string()},
                                {"_pt", 9}}});
    Sail(0.1f);
    // What he told at first still stands. Even a plain int is refused for the team: _pt has to be
    // a uint8_t, so 3 stays and 9 is dropped.
    EXPECT_EQ(user->GetLoadoutInternalId(eLoadOutObject::SHIP), "Ship01_Huntmaster");
    EXPECT_EQ(user->_pShipSkin(), 1);
    EXPECT_EQ(user->_pCurrentGameEnvironment(), eGameEnvironment::SEA);
    EXPECT_EQ(user->GetLoadoutLevel(eLoadOutObject::SHIP), 4);
    EXPECT_EQ(user->_pTeamId(), 3);
    EXPECT_THAT(messages.problems, Contains(HasSubstr("Custom property SHIP_SKIN (gold) is not of type int!")));
}

TEST_F(RosterTest, TheOwnTeamAndLevelsReachTheOthers) {
    party.Join(2);
    Enter();
    UserData& user = *Roster()._pLocalPlayerUser();
    EXPECT_TRUE(Rooms::LocalPlayer()->Properties().Find("lvlShip")) << "before he gets his ship";
    user.SetTeam(1);
    user.SetCurrentLoadoutLevels(2, 3, 4);
    // The answer to the first call arrives after this one is made, and it must not set the team
    // back to 1.
    user.SetTeam(2);  // before the first is confirmed
    user.SetCurrentEnvironment(eGameEnvironment::SEA);
    Sail(0.2f);
    EXPECT_EQ(user._pTeamId(), 2);
    RoomTable told;
    while (const auto change = party.Next<FromService::PlayerChanged>(2)) told.Merge(change->player.properties);
    // Enter has emptied the inboxes, so this is the sum of the changes since then. Later values
    // overwrite earlier ones, so team 2 has to be told last.
    EXPECT_EQ(told, (RoomTable{{"_pt", uint8_t(2)}, {"lvlCrew1", 2}, {"lvlCrew2", 3}, {"lvlShip", 4}, {"enviro", 1}}));
}

// ---- coming and going ----

TEST_F(RosterTest, TheHostFillsTheRoomWithBots) {
    Enter();
    party.Join(2);
    Sail(0.1f);
    for (int i = 0; i < 14; ++i) EXPECT_TRUE(Roster().FabricateBotNetworkUserFromLobby(false, false));
    EXPECT_TRUE(ControllerNetworkUsers::_pRoomFull());
    EXPECT_FALSE(Roster().FabricateBotNetworkUserFromLobby(false, false));
    // Bots take seats away from the room's maximum: 16 - 14 leaves 2, and both are taken by
    // players.
    EXPECT_EQ(Rooms::MaxPlayers(), 2);
    Sail(0.1f);
    EXPECT_EQ(added.size(), 14u);
    // Two players and 14 bots. Counting a bot when it is made and again when its call returns
    // would give 30.
    EXPECT_EQ(ControllerNetworkUsers::_pNumberUsersInRoom(), 16) << "its own calls have come back";
    const std::vector<int> ids = Ids(Roster()._pFullUserList());
    EXPECT_EQ((std::vector(ids.begin(), ids.begin() + 4)), (std::vector{1, 2, -10, -11}));
    EXPECT_EQ((Ids(Roster().GetOrderedUsersByID())[0]), 2);
    for (const Ref<UserData>& bot : Roster()._pUsersBotInRoom())
        EXPECT_NE(bot->GetLoadoutInternalId(eLoadOutObject::SHIP), "INVALID");

    // A bot that is removed twice must free one seat: the event comes once, and the maximum goes
    // from 2 to 3, not to 4.
    Roster().MessageSend_AllBuffered_BotDestroyed(-12, "x");
    Roster().MessageSend_AllBuffered_BotDestroyed(-12, "x");
    Sail(0.1f);
    EXPECT_THAT(removed, ElementsAre(-12));
    EXPECT_EQ(Rooms::MaxPlayers(), 3);
}

TEST_F(RosterTest, WhoComesLateHearsTheWholeStory) {
    party.Join(2);
    AddBot(2, -10);
    AddBot(2, -11);
    AddBot(2, -12);
    RemoveBot(2, -11);
    party.Say(2, ToService::SetRoom{.which = SETS_MAXIMUM, .maximum = 14});
    Enter();
    EXPECT_THAT(Ids(Roster()._pFullUserList()), ElementsAre(1, 2, -10, -12));
    EXPECT_EQ(Roster().GetUserDataFromNetworkId(-10)->GetLoadoutInternalId(eLoadOutObject::SHIP), "Ship01_Huntmaster");
    EXPECT_FALSE(Roster().FabricateBotNetworkUserFromLobby(false, false)) << "not the host";
    RemoveBot(2, -10);
    Sail(0.1f);
    // Changing the maximum is left to the host, which this machine is not; otherwise several
    // machines would give back the same seat.
    EXPECT_EQ(Rooms::MaxPlayers(), 14) << "the host gives the seat back";

    party.service.Closed(2);
    Sail(0.1f);
    EXPECT_THAT(Ids(Roster()._pFullUserList()), ElementsAre(2, -12));
    const Ref<UserData> bot = Roster().FabricateBotNetworkUserFromLobby(false, false);
    ASSERT_TRUE(bot) << "the new host goes on";
    // The numbers go on below -12, the lowest one here. The freed -10 and -11 are not used again.
    EXPECT_EQ(bot->_pUserId(), -13);
    Rooms::LeaveRoom();
    Sail(0.1f);
    EXPECT_TRUE(Roster()._pUsersBotInRoom().empty());
    EXPECT_FALSE(Roster()._pLocalPlayerUser());
}

TEST_F(RosterTest, StrangersNeitherMakeNorRemoveBots) {
    Enter();
    party.Join(2);
    Roster().FabricateBotNetworkUserFromLobby(false, false);
    Sail(0.1f);
    AddBot(2, -50);
    RemoveBot(2, Roster()._pUsersBotInRoom()[0]->_pUserId());
    Say(2, RosterView, "MessageReceive_Master_BoatAssigment", {2, 300, 0});
    Sail(0.1f);
    // Two players and the host's own bot: the one that player 2 announced was refused, and the one
    // he tried to remove is still there.
    EXPECT_EQ(ControllerNetworkUsers::_pNumberUsersInRoom(), 3);
    EXPECT_FALSE(Roster().GetUserDataFromNetworkId(-50));
}

TEST_F(RosterTest, AFoulHostMakesNoMoreBotsThanARoomHolds) {
    party.Join(2);
    Enter();
    // These are 30 bots, from -10 to -39, of which 16 are kept, so the list stays bounded whatever
    // the host says.
    for (int id = -10; id > -40; --id) AddBot(2, id);
    Sail(0.1f);
    EXPECT_EQ(Roster()._pUsersBotInRoom().size(), 16u);
}

TEST_F(RosterTest, ArrivalsHaveAnOrder) {
    Enter();
    for (int line : {2, 3}) party.Join(line);
    Sail(0.1f);
    // The first time counts: user 2 keeps 7 and stands behind user 3 with 5. If the later 1
    // replaced it, he would come first. User 1 was given no time and goes last.
    Roster().AddUserArrivalTime(3, 5);
    Roster().AddUserArrivalTime(2, 7);
    Roster().AddUserArrivalTime(2, 1);
    EXPECT_THAT(Ids(Roster().GetUsersOrderedByArrival()), ElementsAre(3, 2, 1));
}

TEST_F(RosterTest, NobodyIsKnownByAShipThatHeDoesNotHave) {
    Enter();
    // The local player has no ship yet, and asking for -1 must not find him.
    EXPECT_FALSE(Roster().GetUserDataFromActorId(-1));
    EXPECT_EQ(Roster().GetNextUserWaitingForBoat(), Roster()._pLocalPlayerUser());
}

}  // namespace
