// What ENet would believe, to the harm of the server.
#include <gtest/gtest.h>

#include "runtime/rooms/EnetChannels.h"
#include "runtime/rooms/SoundDatagram.h"

namespace {

constexpr uint8_t Own = 2;  // an unreliable channel

class SoundDatagramTest : public testing::Test {
protected:
    using Bytes = std::vector<uint8_t>;

    SoundDatagramTest() {
        StartEnet();
        // No address is bound and no event loop runs. The peer exists just so that a datagram can
        // be judged against its channels and counters.
        host = enet_host_create(nullptr, 1, ChannelCount, 0, 0);
        const ENetAddress client{htonl(INADDR_LOOPBACK), 5000};
        peer = enet_host_connect(host, &client, ChannelCount, 0);
        // Has to equal the peer's address, or each datagram would be refused as coming from a
        // stranger.
        host->receivedAddress = client;
    }
    ~SoundDatagramTest() override { enet_host_destroy(host); }

    // Numbers of the given sizes, the highest byte first.
    static Bytes Command(const std::vector<std::pair<int, uint32_t>>& numbers) {
        Bytes bytes;
        for (const auto& [size, number] : numbers)
            for (int i = size - 1; i >= 0; --i) bytes.push_back(uint8_t(number >> 8 * i));
        return bytes;
    }
    static Bytes Reliable(uint8_t channel, uint32_t number, const Bytes& text = {'x'}) {
        // 0x86 is ENet's reliable send, 6, with the bit that asks for an acknowledgement. Channel,
        // sequence number and length follow.
        Bytes bytes = Command({{1, 0x86}, {1, channel}, {2, number}, {2, uint32_t(text.size())}});
        bytes.insert(bytes.end(), text.begin(), text.end());
        return bytes;
    }
    static Bytes Unreliable(uint8_t channel, uint32_t after, uint32_t number) {
        return Command({{1, 7}, {1, channel}, {2, after}, {2, number}, {2, 1}, {1, 'x'}});
    }
    static Bytes Part(uint32_t count, uint32_t whole) {
        // A fragment, 8 with the same bit, carrying one byte. The claimed count and whole size are
        // free, so a tiny datagram can announce a huge message.
        return Command({{1, 0x88}, {1, 0}, {2, 1}, {2, 1}, {2, 1}, {4, count}, {4, 0}, {4, whole}, {4, 0}, {1, 'x'}});
    }
    bool IsSound(const std::vector<Bytes>& commands) {
        Bytes bytes(sizeof(ENetProtocolHeader) + ChecksumSize);
        // The header's flag for a sent time, without which ENet would expect a header two bytes
        // shorter.
        bytes[0] = 0x80;
        for (const Bytes& command : commands) bytes.insert(bytes.end(), command.begin(), command.end());
        // The host only borrows these bytes, so they must be judged before this function returns.
        host->receivedData = bytes.data();
        host->receivedDataLength = bytes.size();
        return IsSoundDatagram(*host);
    }

    ENetHost* host;
    ENetPeer* peer;
};

TEST_F(SoundDatagramTest, AFewBytesTakeNoMemory) {
    EXPECT_TRUE(IsSound({Part(2, 1400), Part(25, 32000)}));
    // ENet sets memory aside by what the first fragment claims, so the count has to fit the size.
    // A single part is refused as well.
    EXPECT_FALSE(IsSound({Part(1024 * 1024, 1)}));
    EXPECT_FALSE(IsSound({Part(1, 1)}));
    EXPECT_FALSE(IsSound({Reliable(ReliableChannel, 1, {})}));
    EXPECT_FALSE(IsSound({Unreliable(ReliableChannel, 0, 1)}));
    EXPECT_FALSE(IsSound({Unreliable(Own, 1, 1)})) << "it would wait for a reliable one";
    // The awaited reliable command comes earlier in the same datagram, so nothing is left waiting.
    EXPECT_TRUE(IsSound({Reliable(Own, 1), Unreliable(Own, 1, 1)}));
    // On this channel number 1 is missing, so number 2 would have to wait.
    EXPECT_FALSE(IsSound({Reliable(Own, 2)}));
}

TEST_F(SoundDatagramTest, NothingWaitsInALongLine) {
    peer->channels[ReliableChannel].incomingReliableSequenceNumber = 65000;
    EXPECT_TRUE(IsSound({Reliable(ReliableChannel, 64990), Reliable(ReliableChannel, 65001)}));
    // Sequence numbers wrap at 65536: 100 lies 636 ahead of 65000 and passes, while 2000 lies 2536
    // ahead and does not.
    EXPECT_TRUE(IsSound({Reliable(ReliableChannel, 100)}));
    EXPECT_FALSE(IsSound({Reliable(ReliableChannel, 2000)}));
    EXPECT_TRUE(IsSound(std::vector<Bytes>(32, Reliable(ReliableChannel, 65001))));
    // One datagram may carry 32 commands, not 33, even if they are repeats.
    EXPECT_FALSE(IsSound(std::vector<Bytes>(33, Reliable(ReliableChannel, 65001))));
}

TEST_F(SoundDatagramTest, CutAndStrangeOnesAreRefused) {
    const Bytes whole = Reliable(ReliableChannel, 1, Bytes(9));
    // Starts at 1 because length 0 would leave no command to cut.
    for (size_t length = 1; length < whole.size(); ++length)
        EXPECT_FALSE(IsSound({Bytes(whole.begin(), whole.begin() + ptrdiff_t(length))})) << length;
    // Long enough that size is not the reason: these kinds are refused for what they are.
    for (const uint8_t kind : {0, 2, 3, 9, 11, 13, 15}) EXPECT_FALSE(IsSound({Bytes(50, kind)})) << int(kind);
    // Only the sender's port differs now, and that alone makes the datagram a stranger's.
    ++host->receivedAddress.port;
    EXPECT_FALSE(IsSound({whole}));
}

}  // namespace
