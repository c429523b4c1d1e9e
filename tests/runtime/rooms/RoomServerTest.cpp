// Lines to the room server that it does not want, or no longer.
#include <gtest/gtest.h>

#include "Datagrams.h"
#include "net/calls/CallTable.h"
#include "runtime/rooms/EnetLink.h"
#include "runtime/rooms/RoomServer.h"

using namespace ToService;

namespace {

constexpr int Version = 3;

class RoomServerTest : public testing::Test {
protected:
    void Open(const RoomLimits& limits) {
        server = std::make_unique<RoomServer>(CallTable(), limits, Version, "");
        ASSERT_TRUE(server->Open(uint16_t(port)));
    }
    std::unique_ptr<EnetLink> Connect(int version = Version) const {
        return std::make_unique<EnetLink>("127.0.0.1", uint16_t(port), RoomConnectNumber(uint16_t(version)), 5000);
    }
    // Goes on until it is so, for some seconds at most.
    bool Until(const std::function<bool()>& isSo, const std::vector<EnetLink*>& links) const {
        for (int i = 0; i < 5000 && !isSo(); ++i) {
            server->Serve(1);
            for (EnetLink* link : links) Hear(*link);
        }
        return isSo();
    }
    static void Hear(EnetLink& link) {
        for (const auto& arrival : link.Receive()) heard.push_back(arrival.packet->front());
    }
    static bool HasHeard(uint8_t type) { return std::find(heard.begin(), heard.end(), type) != heard.end(); }

    const int port = FreePort();
    std::unique_ptr<RoomServer> server;
    static inline std::vector<uint8_t> heard;  // types of messages
};

TEST_F(RoomServerTest, OtherVersionsAndTooManyAreTurnedAway) {
    RoomLimits limits;
    limits.connectionsOfAddress = 1;
    Open(limits);
    const auto old = Connect(Version - 1);
    ASSERT_TRUE(Until([&] { return old->Ended().has_value(); }, {old.get()}));
    EXPECT_EQ(old->Ended(), RoomCause::Version);
    const auto first = Connect();
    ASSERT_TRUE(Until([&] { return first->IsOpen(); }, {first.get()}));
    const auto second = Connect();
    ASSERT_TRUE(Until([&] { return second->Ended().has_value(); }, {first.get(), second.get()}));
    EXPECT_EQ(second->Ended(), RoomCause::Full);
    EXPECT_TRUE(first->IsOpen());
}

TEST_F(RoomServerTest, HalfOpenLinesOfOneAddressLeaveRoomForOthers) {
    RoomLimits limits;
    limits.connections = 50;
    Open(limits);
    DatagramSocket listener, attacker(INADDR_LOOPBACK + 1);
    EnetLink asking("127.0.0.1", uint16_t(listener.Port()), RoomConnectNumber(Version), 5000);
    std::optional<DatagramSocket::Arrival> request;
    const auto hasAsked = [&] { return request || (request = listener.Receive()); };
    ASSERT_TRUE(Until(hasAsked, {&asking}));
    const size_t number = request->bytes.size() - 8;  // what tells one request from another
    for (int i = 0; i < 400; ++i) {
        request->bytes[number] = uint8_t(i);
        request->bytes[number + 1] = uint8_t(i >> 8);
        attacker.Send(port, request->bytes);
        server->Serve(0);
    }
    const auto honest = Connect();
    EXPECT_TRUE(Until([&] { return honest->IsOpen(); }, {honest.get()}));
}

// Only what is older than the same player's last is lost.
TEST_F(RoomServerTest, MixedUpDatagramsLoseNothingOfOtherPlayers) {
    Open({});
    MixingRelay relay(port);
    const auto one = Connect(), two = Connect();
    EnetLink listener("127.0.0.1", uint16_t(relay.Port()), RoomConnectNumber(Version), 5000);
    const std::vector<EnetLink*> links{one.get(), two.get(), &listener};
    for (EnetLink* link : links) {
        ASSERT_TRUE(Until([&] { return relay.Pump(), link->IsOpen(); }, links));
        link->Send(Pack(Me{}), true);
        if (link == one.get()) link->Send(Pack(Create{.name = "Cove"}), true);
        else link->Send(Pack(Join{"Cove"}), true);
        heard.clear();
        ASSERT_TRUE(Until([&] { return relay.Pump(), HasHeard(FromService::Entered::Type); }, links));
    }
    relay.isMixing = true;
    std::map<int, std::vector<int>> calls;  // of each player
    constexpr int Count = 50;
    for (int i = 0; i < 2 * Count; ++i) {
        EnetLink& talker = i % 2 ? *two : *one;
        talker.Send(Pack(Call{1, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_GameManagerAny_ResetChest", {i}}),
                    false);
        talker.Flush();
        server->Serve(1);
        relay.Pump();
        for (const auto& arrival : listener.Receive())
            if (const auto called = Unpack<FromService::Called>(*arrival.packet))
                calls[called->sender].push_back(*called->arguments[0].Find<int>());
    }
    for (const int player : {1, 2}) {
        EXPECT_GE(calls[player].size(), size_t(Count) - 1) << player;
        EXPECT_TRUE(std::is_sorted(calls[player].begin(), calls[player].end()));
    }
}

// A client that reads nothing must not fill the server's memory.
TEST_F(RoomServerTest, SlowLinesAreDropped) {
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
        const Call call{
            0, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_CustomMessage", {1, std::vector<uint8_t>(20000)}};
        for (int i = 0; i < 8; ++i) talker->Send(Pack(call), true);
        EXPECT_TRUE(Until([] { return HasHeard(FromService::PlayerLeft::Type); }, {talker.get()}));
        EXPECT_TRUE(talker->IsOpen());
        server.reset();
    }
}

}  // namespace
