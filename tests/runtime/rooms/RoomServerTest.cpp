// Lines to the room server: those that it wants, and those that it does not, or no longer.
#include <enet/enet.h>
#include <gtest/gtest.h>
#include <sys/time.h>

#include "Datagrams.h"
#include "net/calls/CallTable.h"
#include "runtime/rooms/EnetChannels.h"
#include "runtime/rooms/EnetLink.h"
#include "runtime/rooms/RoomServer.h"

using namespace ToService;

namespace {

// Connect puts this number into its request unless a test asks for another, and the server, built
// with the same one, turns others away.
constexpr int Version = 3;

// Server and clients take turns in the test's own thread. A test calls Open first, then Connect,
// then Until with a condition: each turn lets the server work and takes in what came over the
// given links. A link left out of the list is not read at all, which some tests use to play a
// client that is silent.
class RoomServerTest : public testing::Test {
protected:
    void Open(const RoomLimits& limits) {
        // The new server is built before the old one is destroyed, and both take the same port.
        // Whoever opens twice in one test must therefore reset the old one first.
        server = std::make_unique<RoomServer>(CallTable(), limits, Version, "");
        // A failed ASSERT in a helper leaves the helper only; the test itself would go on.
        ASSERT_TRUE(server->Open(uint16_t(port)));
    }
    // The link is not open yet when it is returned. The server has to be served first, so tests
    // wait for IsOpen, or for Ended where they expect a refusal.
    std::unique_ptr<EnetLink> Connect(int version = Version) const {
        return std::make_unique<EnetLink>("127.0.0.1", uint16_t(port), RoomConnectNumber(uint16_t(version)), 5000);
    }
    // Goes on until it is so, for some seconds at most.
    bool Until(const std::function<bool()>& isSo, const std::vector<EnetLink*>& links) const {
        // The condition is asked before each turn and once more at the end, so it must stay true
        // once it is. One that takes something out of a socket has to remember it.
        for (int i = 0; i < 5000 && !isSo(); ++i) {
            server->Serve(1);
            for (EnetLink* link : links) Hear(*link);
        }
        return isSo();
    }
    // Only the first byte, the type, is kept, and packets are used up by it. Tests that need the
    // contents call Receive on the link themselves.
    static void Hear(EnetLink& link) {
        for (const auto& arrival : link.Receive()) heard.push_back(arrival.packet->front());
    }
    static bool HasHeard(uint8_t type) { return std::find(heard.begin(), heard.end(), type) != heard.end(); }

    const int port = FreePort();
    std::unique_ptr<RoomServer> server;
    // Being static, the list outlasts a test and mixes what all links heard. It must be cleared
    // before waiting for a type that may have come earlier.
    static inline std::vector<uint8_t> heard;  // types of messages
};

TEST_F(RoomServerTest, OtherVersionsAndTooManyAreTurnedAway) {
    RoomLimits limits;
    // All links here come from the same loopback address, so the second one is already too many.
    limits.connectionsOfAddress = 1;
    Open(limits);
    const auto old = Connect(Version - 1);
    ASSERT_TRUE(Until([&] { return old->Ended().has_value(); }, {old.get()}));
    EXPECT_EQ(old->Ended(), RoomCause::Version);
    const auto first = Connect();
    // The first must be in before the second asks, or either of them could be the one that is
    // turned away.
    ASSERT_TRUE(Until([&] { return first->IsOpen(); }, {first.get()}));
    const auto second = Connect();
    ASSERT_TRUE(Until([&] { return second->Ended().has_value(); }, {first.get(), second.get()}));
    EXPECT_EQ(second->Ended(), RoomCause::Full);
    EXPECT_TRUE(first->IsOpen());
}

// Requests for lines in the names of others, who get the answers.
class ForgedRequestsTest : public RoomServerTest {
protected:
    using Bytes = std::vector<uint8_t>;

    // A real link is pointed at a plain socket, which catches its request to connect. Ask then
    // sends altered copies of these bytes, so they fit what ENet itself writes.
    void SetUp() override {
        RoomLimits limits;
        // Far fewer than the 400 forged requests of a round: if each of them took a place, no
        // honest client would get in afterwards.
        limits.connections = 50;
        Open(limits);
        DatagramSocket listener;
        EnetLink asking("127.0.0.1", uint16_t(listener.Port()), RoomConnectNumber(Version), 5000);
        const auto hasAsked = [&] {
            if (const auto arrival = listener.Receive()) request = arrival->bytes;
            return !request.empty();
        };
        ASSERT_TRUE(Until(hasAsked, {&asking}));
    }
    // As if another client asked. The request ends with the client's number and that which lets it in.
    void Ask(DatagramSocket& socket, int client, const Bytes& number = {}) {
        // The last eight bytes are the client's number, four bytes, and then the four that let it
        // in.
        std::copy_n(reinterpret_cast<const uint8_t*>(&client), sizeof client, request.end() - 8);
        // With an empty number nothing is copied, and the last four bytes stay as they were in the
        // request.
        std::copy(number.begin(), number.end(), request.end() - 4);
        const auto checksum = request.begin() + sizeof(ENetProtocolHeader);
        // ENet counts the checksum with zero in its place as long as there is no line yet, so the
        // old sum must go before the new one is made.
        std::fill_n(checksum, sizeof(enet_uint32), 0);
        const ENetBuffer whole{request.data(), request.size()};
        const enet_uint32 sum = enet_crc32(&whole, 1);
        // enet_crc32 gives the sum in network order already; its bytes are copied as they are.
        std::copy_n(reinterpret_cast<const uint8_t*>(&sum), sizeof sum, checksum);
        socket.Send(port, request);
        // Each request is served before the next one is sent, so that they don't pile up in the
        // server's socket.
        server->Serve(1);
    }
    static Bytes NumberIn(const Bytes& answer) { return {answer.end() - 4, answer.end()}; }

    Bytes request;
};

TEST_F(ForgedRequestsTest, TakeNoPlaceAndBringNobodyMoreThanWasSent) {
    DatagramSocket own;
    Ask(own, 1);
    // The first answer is no line yet: it ends with four bytes that the client must send back,
    // which somebody who forged the address never sees.
    const Bytes number = NumberIn(own.Receive()->bytes);
    // Once without a number that fits, and once with one that was made for another address and
    // another client.
    for (const Bytes& stolen : {Bytes(), number}) {
        std::deque<DatagramSocket> forged;
        // Twenty loopback addresses beside the usual one. Each of them sends 20 of the 400
        // requests.
        for (uint32_t i = 1; i <= 20; ++i) forged.emplace_back(INADDR_LOOPBACK + i);
        for (int i = 0; i < 400; ++i) Ask(forged[size_t(i) % forged.size()], i, stolen);
        const auto honest = Connect();
        EXPECT_TRUE(Until([&] { return honest->IsOpen(); }, {honest.get()}));
        size_t answered = 0;
        for (DatagramSocket& socket : forged)
            while (const auto answer = socket.Receive()) answered += answer->bytes.size();
        // Without any answers the limit below would hold for nothing.
        EXPECT_GT(answered, 0u);
        // All answers together stay below a fifth of what was sent, which is the size of 80
        // requests. Otherwise the server would multiply what a forger sends to others.
        EXPECT_LT(answered, 400 * request.size() / 5);
    }
    Ask(own, 2, number);
    std::optional<DatagramSocket::Arrival> answer;
    // Until asks again after success, so the answer is kept; a second Receive alone would find
    // nothing.
    ASSERT_TRUE(Until([&] { return answer || (answer = own.Receive()); }, {}));
    EXPECT_GT(answer->bytes.size(), 20u) << "whom it was made for gets a line";
}

// Only what is older than the same player's last is lost.
TEST_F(RoomServerTest, MixedUpDatagramsLoseNothingOfOtherPlayers) {
    Open({});
    // Only the listener's line goes through the relay. What the talkers send reaches the server in
    // order, so any disorder arises on the way to the listener.
    MixingRelay relay(port);
    const auto one = Connect(), two = Connect();
    EnetLink listener("127.0.0.1", uint16_t(relay.Port()), RoomConnectNumber(Version), 5000);
    const std::vector<EnetLink*> links{one.get(), two.get(), &listener};
    // They enter one after the other, because the room must exist before others join, and the
    // talkers have to be players 1 and 2 for the checks at the end.
    for (EnetLink* link : links) {
        // Until knows nothing of the relay, so the condition moves it on as a side effect.
        ASSERT_TRUE(Until([&] { return relay.Pump(), link->IsOpen(); }, links));
        link->Send(Pack(Me{}), true);
        if (link == one.get()) link->Send(Pack(Create{.name = "Cove"}), true);
        else link->Send(Pack(Join{"Cove"}), true);
        // The last player's Entered is still in the list. The new one can't be there yet, since
        // the server has not been served after the Join was sent.
        heard.clear();
        ASSERT_TRUE(Until([&] { return relay.Pump(), HasHeard(FromService::Entered::Type); }, links));
    }
    relay.isMixing = true;
    std::map<int, std::vector<int>> calls;  // of each player
    constexpr int Count = 50;
    for (int i = 0; i < 2 * Count; ++i) {
        // The two talk in turns with rising numbers: player 1 says 0, 2, 4 and player 2 says 1, 3,
        // 5.
        EnetLink& talker = i % 2 ? *two : *one;
        talker.Send(Pack(Call{1, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_GameManagerAny_ResetChest", {i}}),
                    false);
        // Otherwise ENet could put several calls into one datagram, and there would be less to mix
        // up.
        talker.Flush();
        server->Serve(1);
        relay.Pump();
        for (const auto& arrival : listener.Receive())
            if (const auto called = Unpack<FromService::Called>(*arrival.packet))
                calls[called->sender].push_back(*called->arguments[0].Find<int>());
    }
    for (const int player : {1, 2}) {
        // At least 38 of each player's 50. If both shared one order, a late call of one would be
        // thrown away because of a newer one of the other.
        EXPECT_GT(calls[player].size(), size_t(Count) * 3 / 4) << player << ": ENet leaves out a few on a busy machine";
        EXPECT_TRUE(std::is_sorted(calls[player].begin(), calls[player].end()));
    }
}

// A client that reads nothing must not fill the server's memory.
TEST_F(RoomServerTest, SlowLinesAreDropped) {
    // The first has a low limit for each line, the second for all lines together. Either must be
    // enough to get rid of the sleeper.
    RoomLimits one, all;
    one.lineBytes = 100000;
    all.allLinesBytes = 100000;
    for (const RoomLimits& limits : {one, all}) {
        heard.clear();
        Open(limits);
        const auto talker = Connect(), sleeper = Connect();
        ASSERT_TRUE(Until([&] { return talker->IsOpen() && sleeper->IsOpen(); }, {talker.get(), sleeper.get()}));
        for (EnetLink* link : {talker.get(), sleeper.get()}) {
            link->Send(Pack(Me{}), true);
            if (link == talker.get()) link->Send(Pack(Create{.name = "Cove"}), true);
            else link->Send(Pack(Join{"Cove"}), true);
            heard.clear();
            ASSERT_TRUE(Until([] { return HasHeard(FromService::Entered::Type); }, {talker.get(), sleeper.get()}));
        }
        // Eight of these make 160,000 bytes, more than both limits of 100,000. They go to the
        // others only, so the talker's own line stays empty.
        const Call call{
            0, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_CustomMessage", {1, std::vector<uint8_t>(20000)}};
        for (int i = 0; i < 8; ++i) talker->Send(Pack(call), true);
        // The sleeper is not in the list, so it takes in nothing and its calls wait at the server.
        // The talker hears when it is dropped.
        EXPECT_TRUE(Until([] { return HasHeard(FromService::PlayerLeft::Type); }, {talker.get()}));
        EXPECT_TRUE(talker->IsOpen());
        // Frees the port for the server of the next round.
        server.reset();
    }
}

// Or all matches would end whenever the date of the server is set.
TEST_F(RoomServerTest, TheClockOfLinesIsNotTheDate) {
    StartEnet();
    ENetHost* const host = enet_host_create(nullptr, 1, 1, 0, 0);
    // Serving the host once makes ENet write its clock into serviceTime.
    enet_host_service(host, nullptr, 0);
    timeval date;
    gettimeofday(&date, nullptr);
    // ENet's usual clock on Unix is the date in milliseconds, cut to 32 bits, and the difference
    // would be near zero. It is unsigned, so a clock that is ahead of the date gives a huge number
    // and passes, too.
    EXPECT_GT(uint32_t(date.tv_sec * 1000 + date.tv_usec / 1000) - host->serviceTime, 1000u);
    enet_host_destroy(host);
}

// A match without its host stands still, so others must soon hear that he is gone. ENet's clock is moved on by hand.
TEST_F(RoomServerTest, WhoIsSilentForTenSecondsIsOut) {
    Open({});
    const auto host = Connect(), guest = Connect();
    const std::vector<EnetLink*> links{host.get(), guest.get()};
    for (EnetLink* link : links) {
        ASSERT_TRUE(Until([&] { return link->IsOpen(); }, links));
        link->Send(Pack(Me{}), true);
        if (link == host.get()) link->Send(Pack(Create{.name = "Cove"}), true);
        else link->Send(Pack(Join{"Cove"}), true);
        heard.clear();
        ASSERT_TRUE(Until([] { return HasHeard(FromService::Entered::Type); }, links));
    }
    heard.clear();
    float silence = 0;  // seconds
    for (; silence < 30 && !HasHeard(FromService::PlayerLeft::Type); silence += 0.1f) {
        // The clock belongs to the whole process, so the server and both clients grow older
        // together.
        enet_time_set(enet_time_get() + 100);
        server->Serve(0);
        Hear(*guest);
        // The second turn takes in the guest's answer before the clock moves on. The host is never
        // read here, so it answers nothing.
        server->Serve(0);
    }
    // The bounds leave some room around ten seconds, as time goes in steps of 100 ms and ENet
    // looks at its timeouts only now and then.
    EXPECT_GT(silence, 9);
    EXPECT_LT(silence, 11.5f);
    EXPECT_TRUE(guest->IsOpen());
}

// Though nobody has anything to say. How long the line was away and how slow it is decide when ENet tries again.
TEST_F(RoomServerTest, WhoIsBackInTimeStays) {
    Open({});
    // A datagram waits for the next turn, so a longer step also makes a slower line.
    for (uint32_t step = 20; step <= 120; step += 20)  // milliseconds
        for (uint32_t away = 5000; away <= 8000; away += 1000) {
            BadLine line(port, 0, 0);
            EnetLink player("127.0.0.1", uint16_t(line.Port()), RoomConnectNumber(uint16_t(Version)), 65535);
            const auto serve = [&] {
                line.Pump();
                server->Serve(0);
                Hear(player);
            };
            const auto pass = [&](uint32_t milliseconds) {
                // The last step may go beyond the end: 5000 ms in steps of 120 are 42 turns, or
                // 5040 ms.
                for (uint32_t passed = 0; passed < milliseconds; passed += step) {
                    enet_time_set(enet_time_get() + step);
                    serve();
                }
            };
            // Here the clock is not moved by hand; the short sleeps let real time pass.
            for (int i = 0; i < 5000 && !player.IsOpen(); ++i, usleep(200)) serve();
            // Gives ENet time to measure how slow the line is before it breaks.
            pass(5000);
            line.lossPercent = 100;
            pass(away);
            line.lossPercent = 0;
            // Long enough for the line to end after all if ENet tried again too late.
            pass(10000);
            EXPECT_TRUE(player.IsOpen()) << "after " << away << " ms";
        }
}

// What was held up comes all at once. ENet takes the line for a slow one then, and sends what is lost much later again.
TEST_F(RoomServerTest, WhoLosesAFewDatagramsAfterADelayStays) {
    Open({});
    for (uint32_t heldUp = 2000; heldUp <= 4000; heldUp += 500) {  // milliseconds
        BadLine line(port, 0, 0);
        EnetLink player("127.0.0.1", uint16_t(line.Port()), RoomConnectNumber(uint16_t(Version)), 65535);
        const auto pass = [&](uint32_t milliseconds, bool isHeldUp) {
            for (uint32_t passed = 0; passed < milliseconds; passed += 50) {
                enet_time_set(enet_time_get() + 50);
                // Nothing is lost while the line is held up. The datagrams wait in it and come
                // together when it is pumped again.
                if (!isHeldUp) line.Pump();
                server->Serve(0);
                Hear(player);
            }
        };
        for (int i = 0; i < 5000 && !player.IsOpen(); ++i, usleep(200)) pass(50, false);
        // Which datagrams are lost is left to chance, so one round would prove little. The loss is
        // taken away between rounds to let the line recover.
        for (int i = 0; i < 30 && player.IsOpen(); ++i) {
            line.lossPercent = 0;
            pass(3000, false);
            pass(heldUp, true);
            line.lossPercent = 10;
            pass(20000, false);
        }
        EXPECT_TRUE(player.IsOpen()) << "after " << heldUp << " ms";
    }
}

// A host and a guest in one room; the guest's line is as bad as it is said.
class LongMatchTest : public RoomServerTest {
protected:
    void SetUp() override {
        RoomLimits limits;
        // Thousands of calls are sent in one go here, which the usual limits would take for a
        // flood.
        limits.messagesPerSecond = limits.reliablePerSecond = limits.bytesPerSecond = 1'000'000'000;
        Open(limits);
        host = Connect();
        Enter(*host, Create{.name = "Cove"});
    }
    // Me has to come first, as the server ends the line of somebody who joins without a name. Both
    // are reliable and so keep their order; nobody waits for the answer.
    void Enter(EnetLink& link, const auto& request) {
        ASSERT_TRUE(Step([&] { return link.IsOpen(); }));
        link.Send(Pack(Me{}), true);
        link.Send(Pack(request), true);
    }
    // Like Until, but it also pumps the bad line, never waits in Serve, and gathers the numbers of
    // each player apart. While guest is empty it is left out.
    bool Step(const std::function<bool()>& isSo) {
        for (int i = 0; i < 20000 && !isSo(); ++i) {
            server->Serve(0);
            line.Pump();
            Hear(*host, ofHost);
            if (guest) Hear(*guest, ofGuest);
        }
        return isSo();
    }
    // All hear it, and who comes later, too.
    void Tell(int number) {
        const Call call{
            0, 1, uint8_t(CallTarget::ALL_BUFFERED_VIA_SERVER), "MessageReceive_GameManagerHost_EndMatch", {number}};
        host->Send(Pack(call), true);
    }
    // The numbers in the calls.
    static void Hear(EnetLink& link, std::vector<int>& numbers) {
        for (const auto& arrival : link.Receive())
            if (const auto called = Unpack<FromService::Called>(*arrival.packet))
                numbers.push_back(called->arguments[0].As<int>());
    }

    // Declared before the links, so it is destroyed after them.
    BadLine line{port, 0.001f, 0};
    std::unique_ptr<EnetLink> host, guest;
    std::vector<int> ofHost, ofGuest;
};

TEST_F(LongMatchTest, ANewcomerHearsALongStoryInOrder) {
    constexpr int Count = 5000;
    std::vector<int> all(Count + 1);
    std::iota(all.begin(), all.end(), 0);
    for (int i = 0; i < Count; ++i) Tell(i);
    // The host hears its own calls by way of the server, so all 5000 are kept there before the
    // guest comes.
    ASSERT_TRUE(Step([&] { return ofHost.size() == Count; }));
    line.lossPercent = 5;
    guest = std::make_unique<EnetLink>("127.0.0.1", uint16_t(line.Port()), RoomConnectNumber(Version), 5000);
    Enter(*guest, Join{"Cove"});
    // Said while the guest is still coming in. Whether it gets this from the story or as news, it
    // must come once, after 0 to 4999.
    Tell(Count);
    EXPECT_TRUE(Step([&] { return ofGuest.size() > Count; }));
    EXPECT_EQ(ofGuest, all);
}

// ENet's clock is moved on by hand.
TEST_F(LongMatchTest, AfterAStallAllIsHeardSoon) {
    // A line of the guest's own, which Step does not pump; the test does it itself.
    BadLine phone(port, 0, 0);
    guest = std::make_unique<EnetLink>("127.0.0.1", uint16_t(phone.Port()), RoomConnectNumber(Version), 65535);
    int told = 0;
    const auto pass = [&](uint32_t milliseconds) {
        uint32_t passed = 0;
        // Stops as soon as the guest has heard all that was told, so the result is how long that
        // took. If it never hears it, the full time comes back.
        for (; passed < milliseconds && int(ofGuest.size()) < told; passed += 20) {
            enet_time_set(enet_time_get() + 20);
            phone.Pump();
            server->Serve(0);
            Hear(*host, ofHost);
            Hear(*guest, ofGuest);
        }
        return passed;
    };
    ASSERT_TRUE(Step([&] { return phone.Pump(), guest->IsOpen(); }));
    Enter(*guest, Join{"Cove"});
    for (uint32_t away = 1000; away <= 8000; away += 1000) {
        Tell(told++);
        ASSERT_LT(pass(5000), 5000u);
        phone.lossPercent = 100;
        // Told while everything is lost, so it has to be sent again, and the next pass runs for
        // the whole time.
        Tell(told++);
        pass(away);
        phone.lossPercent = 0;
        // ENet doubles its wait with each try in vain. After eight seconds away the next try could
        // be seconds off, and this would fail.
        EXPECT_LT(pass(5000), 1500u) << "after " << away << " ms";
        EXPECT_TRUE(guest->IsOpen());
    }
}

// What is under way costs the server time again and again: some who seldom answer could hold up all other rooms.
TEST_F(LongMatchTest, WhoDoesNotAnswerGetsOnlyTheBeginning) {
    constexpr int Count = 2000, MostUnanswered = 300;
    guest = std::make_unique<EnetLink>("127.0.0.1", uint16_t(line.Port()), RoomConnectNumber(Version), 5000);
    Enter(*guest, Join{"Cove"});
    Tell(0);
    ASSERT_TRUE(Step([&] { return ofGuest.size() == 1; }));
    // Step sees no guest any more, so this one neither reads nor answers, though its line is still
    // there.
    std::unique_ptr<EnetLink> silent = std::move(guest);
    for (int i = 1; i < Count; ++i) Tell(i);
    // The host hears all 2000 meanwhile: one who is silent does not hold up the others.
    ASSERT_TRUE(Step([&] { return ofHost.size() == Count; }));
    // Takes in what was sent so far. The number 0 from before is counted, too.
    Hear(*silent, ofGuest);
    EXPECT_LT(ofGuest.size(), size_t(MostUnanswered));
    guest = std::move(silent);
    EXPECT_TRUE(Step([&] { return ofGuest.size() == Count; }));
}

// ENet counts unreliable messages to 65535; then it sends a reliable one among them.
TEST_F(LongMatchTest, AManOfManyWordsIsHeardToTheEnd) {
    constexpr int Count = 70000;
    guest = std::make_unique<EnetLink>("127.0.0.1", uint16_t(line.Port()), RoomConnectNumber(Version), 5000);
    Enter(*guest, Join{"Cove"});
    line.lossPercent = 2;
    int said = 0;
    const auto say = [&] {
        const Call call{1, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_GameManagerAny_ResetChest", {said++}};
        guest->Send(Pack(call), false);
    };
    while (said < Count) {
        say();
        // The condition is false the first time and true from then on, so Step makes exactly one
        // round for every 20 calls.
        if (said % 20 == 0) Step([turn = 0]() mutable { return turn++ > 0; });
    }
    // Any single call may be lost, even the last, so the guest talks on until one with a number of
    // 70000 or more arrives. If the count went wrong at its end, later calls would be dropped as
    // old.
    EXPECT_TRUE(Step([&] { return say(), !ofHost.empty() && ofHost.back() >= Count; }));
    EXPECT_GT(ofHost.size(), size_t(Count) / 2);
    EXPECT_FALSE(guest->Ended());
}

// ENet's clock is moved on by hand.
TEST_F(LongMatchTest, WhoseGameStuttersHearsAndSaysAsMuch) {
    guest = std::make_unique<EnetLink>("127.0.0.1", uint16_t(port), RoomConnectNumber(Version), 65535);
    Enter(*guest, Join{"Cove"});
    Tell(0);
    ASSERT_TRUE(Step([&] { return ofGuest.size() == 1; }));
    for (const int frame : {60, 300}) {  // milliseconds, on the guest's machine
        constexpr int Count = 200;
        ofHost.clear();
        ofGuest.clear();
        // 20 seconds in steps of 20 ms. Every 100 ms both sides send one reliable and one
        // unreliable call, 200 of each kind.
        for (int time = 0; time < Count * 100; time += 20) {
            enet_time_set(enet_time_get() + 20);
            for (const bool isReliable : {true, false}) {
                if (time % 100 != 0) continue;
                // The argument is 1 for reliable calls and 0 for the others, so the checks below
                // can count the unreliable ones alone.
                const Call call{
                    1, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_GameManagerAny_ResetChest", {int(isReliable)}};
                host->Send(Pack(call), isReliable);
                guest->Send(Pack(call), isReliable);
            }
            server->Serve(0);
            Hear(*host, ofHost);
            // The guest's machine reads only once per frame. With 300 ms its answers come late,
            // and ENet tends to leave out unreliable messages on a line that seems to grow slower.
            if (time % frame == 0) Hear(*guest, ofGuest);
        }
        EXPECT_GT(std::ranges::count(ofHost, 0), Count * 9 / 10) << frame;
        EXPECT_GT(std::ranges::count(ofGuest, 0), Count * 9 / 10) << frame;
    }
}

// By somebody who knows their addresses, but has never seen a datagram of theirs.
TEST_F(LongMatchTest, NobodySaysGoodbyeInTheNameOfAnother) {
    guest = std::make_unique<EnetLink>("127.0.0.1", uint16_t(line.Port()), RoomConnectNumber(Version), 5000);
    Enter(*guest, Join{"Cove"});
    const auto tell = [&](int number) {
        host->Send(Pack(Call{0, 1, uint8_t(CallTarget::ALL), "MessageReceive_GameManagerHost_EndMatch", {number}}),
                   true);
        return Step([&] { return !ofGuest.empty() && ofGuest.back() == number; });
    };
    // This call is not kept for newcomers, so one told before the guest is in never reaches it.
    // The outer Step then tells it again.
    ASSERT_TRUE(Step([&] { return server->RoomCount() == 1 && tell(1); }));
    // Tried without and with four bytes for a checksum, for the first four places and all four
    // sessions, 32 datagrams in all.
    for (const size_t checksum : {0, 4})
        for (int place = 0; place < 4; ++place)
            for (int session = 0; session < 4; ++session) {
                // ENet's header: the top bit says that the time of sending follows, the session
                // takes the two bits from 4 on, and the second byte is the lower part of the
                // place.
                std::vector<uint8_t> goodbye{uint8_t(0x80 | session << 4), uint8_t(place), 0, 0};
                goodbye.resize(goodbye.size() + checksum);
                // The command without a wish for an answer, the channel for the line as a whole,
                // the sequence number 1 and four bytes of data.
                goodbye.insert(goodbye.end(), {ENET_PROTOCOL_COMMAND_DISCONNECT, 0xFF, 0, 1, 0, 0, 0, 0});
                line.Forge(goodbye);
            }
    // Telling also serves the forged datagrams, so this shows that the guest is still reached
    // after them.
    EXPECT_TRUE(tell(2));
    EXPECT_TRUE(guest->IsOpen());
}

}  // namespace
