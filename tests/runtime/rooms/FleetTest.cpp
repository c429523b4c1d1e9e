// Several room services as one, with the news between them carried by hand.
#include "RoomParty.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/RoamingLink.h"

using namespace ToService;
using namespace FromService;

namespace {

// All news in order, with their times.
struct Board {
    // Only ever appended to: each server keeps its own place in the list, so every one hears all
    // the news, its own included.
    std::vector<std::pair<FleetNews, double>> news;
    // Seconds on the clock that all servers of a test share; Pass moves it on.
    double now = 0;
};

class BoardFleet : public Fleet {
public:
    explicit BoardFleet(Board& board) : _board(board) {}

    // News told while cut off is lost for good, not kept for later.
    void Tell(FleetNews news) override {
        if (!isCutOff) _board.news.emplace_back(std::move(news), _board.now);
    }
    std::vector<Heard> Hear() override {
        std::vector<Heard> heard;
        // A cut-off server leaves its place where it was, so once it is back it hears all that it
        // missed, each with its true age: told at 1.0 and read at 5.5 makes 4.5 seconds.
        for (; !isCutOff && _read < _board.news.size(); ++_read)
            heard.push_back({_board.news[_read].first, _board.now - _board.news[_read].second});
        return heard;
    }
    bool isCutOff = false;

private:
    Board& _board;
    size_t _read = 0;
};

struct Member {
    Member(Board& board, const std::string& address, const RoomLimits& limits) : party(limits), fleet(board) {
        party.service.JoinFleet(fleet, address);
    }
    RoomParty party;
    BoardFleet fleet;
};

class FleetTest : public testing::Test {
protected:
    FleetTest() { Open(3); }

    // Starts afresh with so many servers. The old members go before the board is emptied, because
    // a BoardFleet that stayed would keep its old place in the list and skip the first new
    // entries.
    void Open(int count, const RoomLimits& limits = {}) {
        members.clear();
        board = {};
        for (int i = 0; i < count; ++i)
            members.push_back(std::make_unique<Member>(board, AddressOf(size_t(i)), limits));
        // Four steps of the clock before the first request, so that the servers have had time to
        // hear of each other.
        Pass(1);
    }
    // The digit at index 3 is the server's number, which Begin reads back from the host. That
    // holds for servers 0 to 9.
    static std::string AddressOf(size_t server) { return "sea" + ToText(server) + ".example:47800"; }
    RoomParty& At(size_t server) { return members[server]->party; }

    // Steps of a quarter second, which a double holds exactly, so Pass(0.5) is just two steps.
    // Members that a test has set to null are servers that are gone.
    void Pass(double seconds) {
        for (const double end = board.now + seconds; board.now < end;) {
            board.now += 0.25;
            for (const auto& member : members)
                if (member) member->party.service.SetTime(board.now);
        }
    }
    // Where the request leads from that server, as a client goes: the room, or why there is none.
    template <class Request>
    std::string Ask(size_t server, Request request) {
        // Each request comes from a new client on a line of its own. The line stays open after an
        // answer, so whoever got into a room keeps the seat for the rest of the test.
        const int line = ++lines;
        while (true) {
            RoomParty& party = At(server);
            party.Meet(line);
            party.Say(line, request);
            for (const auto& packet : std::exchange(party.inboxes[line], {})) {
                // The first Entered, Failed or Moved decides and other messages are skipped. An
                // entered room comes back as "far@0", with the server's number as the last
                // character, which several tests read with back().
                if (const auto entered = Unpack<Entered>(*packet)) return entered->room + "@" + ToText(server);
                if (const auto failed = Unpack<Failed>(*packet)) return failed->message;
                if (const auto moved = Unpack<Moved>(*packet)) {
                    // As a client would, it gives up the old line before it goes on. The search
                    // turns the address back into a number, so it must be one that AddressOf
                    // makes.
                    party.service.Closed(line);
                    for (server = 0; AddressOf(server) != moved->server;) ++server;
                    // The request carries its own count to the next server, while the member adds
                    // up the moves of the whole test.
                    ++request.moves;
                    ++moves;
                }
            }
            // Looked at after the messages, so an answer counts before a closed line. The cause is
            // returned as text, such as "Full".
            if (party.closed.contains(line)) return ToText(party.closed[line]);
        }
    }
    // Filters see just the lobby keys: "C2" and "C3" can be searched for, while "own" is a
    // property that no filter finds.
    static Create RoomOf(const std::string& name, int skill, uint8_t maximum = 16) {
        return {.lobby = "Ranked",
                .name = name,
                .maximum = maximum,
                .properties = {{"C2", std::string("Cove")}, {"C3", skill}, {"own", 1}},
                .lobbyKeys = {"C2", "C3"}};
    }
    static Find Wanted(const std::string& filter, uint8_t maximum = 16) { return {"Ranked", maximum, filter}; }

    Board board;
    std::vector<std::unique_ptr<Member>> members;
    // The last line number given out. Ask and Begin both count it up, so right after a link is
    // made this is the link's line.
    int lines = 0, moves = 0;
};

TEST_F(FleetTest, TheFirstFilterThatFitsAnyRoomOfAnyServerDecides) {
    Open(4);
    // Half a second between the rooms gives them a clear order of age: far, old, new. The names
    // have three letters, to be compared with the first three of the answer.
    for (const auto& [name, skill] : {std::pair("far", 300), {"old", 100}, {"new", 110}}) {
        EXPECT_EQ(Ask(0, RoomOf(name, skill)).substr(0, 3), name);
        Pass(0.5);
    }
    // The parts between semicolons are tried in turn. The first case fits old (100) and new (110),
    // and the older wins; in the second the narrow range picks new before the wide part is looked
    // at; in the third nothing has 1, the unreadable part is passed over, and the last fits all,
    // so the oldest is taken.
    const std::pair<const char*, const char*> cases[] = {
        {"C2 = 'Cove' AND C3 BETWEEN 75 AND 125", "old"},
        {"C3 BETWEEN 105 AND 115;C3 >= 0", "new"},
        {"C3 = 1; nonsense; C3 >= 0", "far"},
        {"C2 = 'Reef';C3 = 110", "new"},
        {"own = 1", "No "},
        {"C2 = 'Reef'", "No "},
    };
    for (const auto& [filter, room] : cases) EXPECT_EQ(Ask(3, Wanted(filter)).substr(0, 3), room) << filter;
    EXPECT_EQ(Ask(3, Find{"Other", 16, ""}), "No room matches");
    // The rooms were made for 16, so a search for 12 finds none.
    EXPECT_EQ(Ask(3, Wanted("", 12)), "No room matches");
    // All three rooms fit and far is the oldest, but server 2 holds new itself.
    EXPECT_EQ(Ask(2, Wanted("C2 = 'Cove'")), "new@2") << "its own rooms are nearer";
}

TEST_F(FleetTest, NewRoomsAriseWhereTheFewestSeatsAre) {
    std::map<char, int> rooms;  // by server
    for (int i = 0; i < 30; ++i) {
        // Only servers 0 and 1 are asked, so server 2 gets its share just by being sent rooms.
        ++rooms[Ask(size_t(i) % 2, RoomOf("", i)).back()];
        // News goes round after every fifth room at most, so between times the servers must choose
        // well with old numbers.
        if (i % 5 == 0) Pass(0.5);
    }
    for (const char server : {'0', '1', '2'}) EXPECT_NEAR(rooms[server], 10, 1) << server;
}

// All servers are behind by what happens at the same moment.
TEST_F(FleetTest, WhoComesTooLateFindsTheNextRoomAndNeverAFullOne) {
    // Each maker takes one of four seats, which leaves three and three for the nine who come.
    for (const char* name : {"one", "two"}) Ask(0, RoomOf(name, 1, 4)), Pass(0.5);
    std::map<std::string, int> found;
    for (int i = 0; i < 9; ++i) ++found[Ask(size_t(i) % 3, Wanted("", 4)).substr(0, 3)];
    EXPECT_EQ(found, (std::map<std::string, int>{{"one", 3}, {"two", 3}, {"No ", 3}}));
    // The two makers and nine seekers are eleven requests, so this allows about one move for each:
    // nobody is sent back and forth.
    EXPECT_LT(moves, 12);
}

TEST_F(FleetTest, NamesHoldForAllServers) {
    Ask(0, RoomOf("Cove", 1));
    Pass(0.5);
    for (const size_t server : {0, 1, 2}) {
        EXPECT_EQ(Ask(server, Join{"Cove"}), "Cove@0");
        EXPECT_EQ(Ask(server, RoomOf("Cove", 1)), "There is a room of that name already");
        EXPECT_EQ(Ask(server, Join{"Reef"}), "There is no room of that name");
    }
    std::set<std::string> names;
    // No time passes between these, so the servers must find different names without hearing from
    // each other.
    for (int i = 0; i < 9; ++i) names.insert(Ask(size_t(i) % 3, RoomOf("", 1)));
    EXPECT_EQ(names.size(), 9u);
}

TEST_F(FleetTest, NobodyIsSentToAServerThatIsSilent) {
    Ask(0, RoomOf("lost", 1));
    Pass(0.5);
    // Only the news stops. Clients still reach the server, which is why the next request can end
    // there.
    members[0]->fleet.isCutOff = true;
    Pass(4);
    EXPECT_EQ(Ask(1, Wanted("")), "lost@0") << "a short break does not count";
    // Now six seconds of silence, after four that were still forgiven.
    Pass(2);
    EXPECT_EQ(Ask(1, Wanted("")), "No room matches");
    EXPECT_EQ(Ask(0, Wanted("")), "lost@0") << "it goes on alone";
    EXPECT_EQ(Ask(0, RoomOf("own", 1)), "own@0");
    members[0]->fleet.isCutOff = false;
    Pass(4);
    // This room was made during the silence, so server 1 can know it only from news that came
    // afterwards.
    EXPECT_EQ(Ask(1, Join{"own"}), "own@0") << "it is found again";
}

TEST_F(FleetTest, ADrainingServerTakesNobodyAndSendsEverybodyOn) {
    Ask(0, RoomOf("last", 1));
    At(0).service.Drain();
    Pass(0.5);
    // Server 0 is asked too: it does not offer even its own room any more.
    for (const size_t server : {0, 1, 2}) EXPECT_EQ(Ask(server, Wanted("")), "No room matches");
    for (int i = 0; i < 6; ++i) EXPECT_NE(Ask(size_t(i) % 3, RoomOf("", 1)).back(), '0');
    EXPECT_EQ(Ask(1, Join{"last"}), "last@0") << "whoever knows its name may still come";
    Open(1);
    At(0).service.Drain();
    EXPECT_EQ(Ask(0, RoomOf("", 1)), "ServerClosed") << "there is no other";
}

TEST_F(FleetTest, AFullServerSendsItsNewRoomsOn) {
    RoomLimits limits;
    // Two servers with two rooms each have place for four, all asked for at server 0; the fifth
    // finds none anywhere and its line is closed.
    limits.rooms = 2;
    Open(2, limits);
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(Ask(0, RoomOf("", 1)).starts_with("Room")), Pass(0.5);
    EXPECT_EQ(Ask(0, RoomOf("", 1)), "Full");
}

TEST_F(FleetTest, WhatIsNotSoundInTheNewsIsLeftOut) {
    const std::string longName(65, 'n');
    const FleetRoom sound{"true", FleetRoom::OFFERED, 1, 16, "Ranked", {}};
    // Six equal rooms, of which all but the first are then spoiled, each in one way, so that
    // exactly one may be left.
    FleetNews news{"sea7.example:1", 0, false, true, std::vector(6, sound)};
    news.rooms[1].name = longName;
    news.rooms[2].name = "";
    news.rooms[3] = {"crowd", FleetRoom::OFFERED, 200, 255, "Ranked", {}};
    news.rooms[4].lobby = longName;
    news.rooms[5].state = 3;
    RoomDirectory directory;
    directory.Take(news, 0);
    EXPECT_EQ(directory.RoomCount(), 1u);
    for (const char* address :
         {"", "sea", "sea:0", "sea:65536", "sea:-1", ":1", "a b:1", "sea\n:1", "user:word@sea:1"}) {
        // The same news under an address that is no plain host and port from 1 to 65535 must be
        // dropped whole, so the count of servers stays at one.
        news.server = address;
        directory.Take(news, 0);
        EXPECT_EQ(directory.ServerCount(), 1u) << address;
    }
    EXPECT_EQ(directory.Find("Ranked", 16, RoomFilter::ParseChain("")[0]), "sea7.example:1");
    // The news was taken at time 0, so its server is forgotten and its rooms go with it.
    directory.ForgetSilentSince(1);
    EXPECT_EQ(directory.RoomCount(), 0u);
    EXPECT_EQ(directory.Find("Ranked", 16, RoomFilter::ParseChain("")[0]), "");
}

// ---- the client's way ----

// A line to one of the services; to a server that is gone it stays shut.
class ServiceLink : public RoomLink {
public:
    // A null party stands for a server that is gone: the line never opens and Ended tells
    // NoServer.
    ServiceLink(RoomParty* party, int line) : _party(party), _line(line) {
        if (_party) _party->service.Open(_line);
    }
    bool IsOpen() const override { return _party && !_isClosed; }
    void Send(const RoomPacket& packet, bool isReliable) override {
        if (IsOpen()) _party->service.Receive(_line, *packet, isReliable);
    }
    std::vector<Arrival> Receive() override {
        std::vector<Arrival> arrivals;
        // What was already waiting can still be fetched after Close.
        if (_party)
            for (const auto& packet : std::exchange(_party->inboxes[_line], {})) arrivals.push_back({packet, true});
        return arrivals;
    }
    std::optional<RoomCause> Ended() const override {
        if (_isClosed) return RoomCause::Asked;
        return _party ? std::nullopt : std::optional(RoomCause::NoServer);
    }
    void Close() override {
        if (_party) _party->service.Closed(_line);
        _isClosed = true;
    }

private:
    RoomParty* const _party;
    const int _line;
    bool _isClosed = false;
};

class RoamingLinkTest : public FleetTest {
protected:
    std::unique_ptr<RoamingLink> Begin(const std::string& servers) {
        // The member is chosen by the digit in the host alone, and the port plays no part. The
        // number 47800 is for addresses that name no port.
        return std::make_unique<RoamingLink>(RoomAddress::ParseList(servers, 47800), [this](const RoomAddress& server) {
            const auto& member = members[size_t(server.host[3] - '0')];
            return std::make_unique<ServiceLink>(member ? &member->party : nullptr, ++lines);
        });
    }
    // Gives the link ten rounds, since connecting and moving take several. Whatever comes before
    // the wanted message, or after it in the same round, is lost. When nothing comes, all ten
    // rounds have been run, which the tests use to let the link get ready.
    template <class Message>
    static std::optional<Message> Hear(RoamingLink& link) {
        for (int i = 0; i < 10; ++i)
            for (const auto& arrival : link.Receive())
                if (auto message = Unpack<Message>(*arrival.packet)) return message;
        return std::nullopt;
    }
    static void Say(RoamingLink& link, const auto& message) { link.Send(Pack(message), true); }
};

TEST_F(RoamingLinkTest, ItGoesWhereItIsSentWithAllThatThePlayerSaid) {
    Ask(2, RoomOf("far", 1));
    Pass(0.5);
    const auto link = Begin("sea0.example");
    EXPECT_FALSE(Hear<Ready>(*link));
    Say(*link, Me{"Anne", {{"SHIP", 1}, {"CREW", 2}}});
    // The second Me overrides the first: SHIP becomes 3 and the empty CREW is taken away, so the
    // server it moves to must see SHIP alone.
    Say(*link, Me{"Bonny", {{"SHIP", 3}, {"CREW", {}}}});
    Say(*link, Wanted(""));
    const auto entered = Hear<Entered>(*link);
    ASSERT_TRUE(entered);
    EXPECT_EQ(entered->room, "far");
    EXPECT_EQ(entered->players.back().nick, "Bonny");
    EXPECT_EQ(entered->players.back().properties, (RoomTable{{"SHIP", 3}}));
    EXPECT_EQ(At(0).service.ClientCount(), 0u) << "the old line is closed";
    Say(*link, Leave{});
    Say(*link, Join{"far"});
    EXPECT_TRUE(Hear<Entered>(*link)) << "the next request begins there";
}

TEST_F(RoamingLinkTest, WhoLookAtTheSameTimeMeetOnTheServerToWhichTheyAreSent) {
    Open(2);
    Create creation = RoomOf("", 1);
    // Counted as moved already, so server 0 keeps all three rooms and server 1 is the emptier one.
    creation.moves = 1;  // it stays there
    for (int i = 0; i < 3; ++i) Ask(0, creation);
    const std::unique_ptr<RoamingLink> players[] = {Begin("sea0.example"), Begin("sea0.example")};
    for (const auto& player : players) {
        EXPECT_FALSE(Hear<Ready>(*player));
        Say(*player, Me{});
        // The rooms so far have 1 there, so both searches fail before either player makes a room.
        Say(*player, Wanted("C3 = 5"));
        EXPECT_TRUE(Hear<Failed>(*player));
    }
    std::set<std::string> rooms;
    for (const auto& player : players) {
        // Both ask for a new room and are sent to server 1, where the second must end up in the
        // room of the first.
        Say(*player, RoomOf("", 5));
        const auto entered = Hear<Entered>(*player);
        ASSERT_TRUE(entered);
        rooms.insert(entered->room);
    }
    EXPECT_EQ(At(1).service.ClientCount(), 2u);
    EXPECT_EQ(rooms.size(), 1u);
}

TEST_F(RoamingLinkTest, WhenTheOtherServerIsGoneTheOldOneDecides) {
    Ask(2, RoomOf("lost", 1));
    Pass(0.5);
    // No time passes after this, so server 0 still believes in the room and sends the player
    // there.
    members[2] = nullptr;
    const auto link = Begin("sea0.example");
    EXPECT_FALSE(Hear<Ready>(*link));
    Say(*link, Me{});
    Say(*link, Wanted(""));
    EXPECT_TRUE(Hear<Failed>(*link));
    EXPECT_EQ(link->Ended(), std::nullopt);
}

TEST_F(RoamingLinkTest, ItBeginsAtAnyServerThatAnswers) {
    members[0] = nullptr;
    members[1] = nullptr;
    // The first two are gone, so the link has to work through the list to the third.
    const auto link = Begin("sea0.example sea1.example sea2.example:47801");
    for (int i = 0; i < 5; ++i) link->Receive();
    EXPECT_TRUE(link->IsOpen());
}

TEST_F(RoamingLinkTest, AnAnswerThatLeadsNowhereEndsIt) {
    for (const char* server : {"nonsense", "sea1.example:0", ""}) {
        const auto link = Begin("sea0.example");
        EXPECT_FALSE(Hear<Ready>(*link));
        Say(*link, Join{"none"});
        // A forged answer on the link's own line, which is the last number that Begin gave out.
        At(0).Send(lines, Pack(Moved{server}), Reliable);
        link->Receive();
        EXPECT_EQ(link->Ended(), RoomCause::Malformed) << server;
    }
}

}  // namespace
