/*
 * Tells whether a received datagram may be handled, without changing the host or the peer.
 * IsSoundDatagram finds the peer that the header names and compares its address; a Datagram then
 * walks all commands from front to back, shrinking _rest as it goes. Each command must be of an
 * accepted kind, lie wholly within the bytes and carry a sequence number within reach. The first
 * failure refuses the whole datagram.
 */
#include "runtime/rooms/SoundDatagram.h"

#include <cstring>

#include "runtime/rooms/EnetChannels.h"

namespace {

// What a full part holds at the smallest MTU, thus the least that any full part can hold.
constexpr size_t LeastPart =
    ENET_PROTOCOL_MINIMUM_MTU - sizeof(ENetProtocolHeader) - ChecksumSize - sizeof(ENetProtocolSendFragment);
constexpr uint16_t MostOvertaking = 1024;  // reliable messages that wait for a lost one; others come again

// Each part but the last is full.
bool IsSound(const ENetProtocolSendFragment& part) {
    // Three parts need a total of more than twice LeastPart, so a short message cannot claim a
    // great number of parts.
    const size_t count = ENET_NET_TO_HOST_32(part.fragmentCount), length = ENET_NET_TO_HOST_32(part.totalLength);
    return part.dataLength && count > 1 && (count - 1) * LeastPart < length;
}

class Datagram {
public:
    Datagram(const ENetHost& host, const ENetPeer& peer)
        : _rest(host.receivedData, host.receivedDataLength), _peer(peer) {}

    bool IsSound() {
        // The flags lie in the high byte of a 16-bit number in network order, which comes first:
        // 0x4000 is tested as 0x40.
        const bool isCompressed = _rest[0] & ENET_PROTOCOL_HEADER_FLAG_COMPRESSED >> 8;
        const bool hasTime = _rest[0] & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME >> 8;
        // Without a time the header ends after the peer number.
        const size_t header = hasTime ? sizeof(ENetProtocolHeader) : sizeof(ENetProtocolHeader::peerID);
        if (isCompressed || !Skip(header + ChecksumSize)) return false;
        for (int count = 0; !_rest.empty(); ++count)
            if (count == ENET_PROTOCOL_MAXIMUM_PACKET_COMMANDS || !TakeCommand()) return false;
        return true;
    }

private:
    bool Skip(size_t count) {
        if (count > _rest.size()) return false;
        _rest = _rest.subspan(count);
        return true;
    }

    bool TakeCommand() {
        const int kind = _rest[0] & ENET_PROTOCOL_COMMAND_MASK;
        // The kind is tested first because ENet looks the size up in a table by kind. The size is
        // 0 for kind 0, which is refused below.
        const size_t size = kind < ENET_PROTOCOL_COMMAND_COUNT ? enet_protocol_command_size(_rest[0]) : 0;
        ENetProtocol command{};
        if (size == 0 || size > _rest.size()) return false;
        // Copied, since a command may lie at an address that does not suit the struct's alignment.
        std::memcpy(&command, _rest.data(), size);
        Skip(size);
        switch (kind) {
            case ENET_PROTOCOL_COMMAND_ACKNOWLEDGE:
            case ENET_PROTOCOL_COMMAND_DISCONNECT:
            case ENET_PROTOCOL_COMMAND_PING:
            case ENET_PROTOCOL_COMMAND_BANDWIDTH_LIMIT: return true;
            case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
                // Kept for WaitsForNone, as unreliable commands later in the datagram may build on
                // this message.
                _lastWhole = command.header;
                return TakeContent(command.sendReliable.dataLength) &&
                       IsInReach(command.header.channelID, command.header.reliableSequenceNumber);
            // All parts of a message share the start number, so that one is judged and not the
            // part's own.
            case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
                return TakeContent(command.sendFragment.dataLength) && ::IsSound(command.sendFragment) &&
                       IsInReach(command.header.channelID, command.sendFragment.startSequenceNumber);
            case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
                return TakeContent(command.sendUnreliable.dataLength) && WaitsForNone(command.header);
            case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT:
                return TakeContent(command.sendFragment.dataLength) && ::IsSound(command.sendFragment) &&
                       WaitsForNone(command.header);
            // Among others, commands to connect and unsequenced messages end here.
            default: return false;
        }
    }
    bool TakeContent(enet_uint16 length) { return length && Skip(ENET_NET_TO_HOST_16(length)); }

    // How many reliable messages of the channel come before that one; none when it has come already.
    uint16_t Ahead(uint8_t channel, enet_uint16 number) const {
        // The subtraction wraps at 16 bits: after 65535, number 2 is 3 ahead. Number 5 after 7
        // gives 65534, which is not below 0x8000 and counts as come already.
        const auto ahead =
            uint16_t(ENET_NET_TO_HOST_16(number) - _peer.channels[channel].incomingReliableSequenceNumber);
        return ahead < 0x8000 ? ahead : 0;
    }

    // Unreliable channels have a reliable one, too, each time that their numbers have gone round.
    bool IsInReach(uint8_t channel, enet_uint16 number) const {
        // The channel is tested first because Ahead uses it as an index. Outside ReliableChannel
        // only the very next message, or an older one, is in reach.
        return channel < _peer.channelCount &&
               Ahead(channel, number) <= (channel == ReliableChannel ? MostOvertaking : 1);
    }
    bool WaitsForNone(const ENetProtocolCommandHeader& unreliable) const {
        if (unreliable.channelID == ReliableChannel || unreliable.channelID >= _peer.channelCount) return false;
        // The peer has not taken in that reliable message yet, so Ahead would give 1 for it
        // although it arrives just before.
        const bool comesWithIt = unreliable.channelID == _lastWhole.channelID &&
                                 unreliable.reliableSequenceNumber == _lastWhole.reliableSequenceNumber;
        return comesWithIt || Ahead(unreliable.channelID, unreliable.reliableSequenceNumber) == 0;
    }

    std::span<const uint8_t> _rest;
    const ENetPeer& _peer;
    // Channel 0xFF matches no usable channel until a reliable message has been seen.
    ENetProtocolCommandHeader _lastWhole{0, 0xFF, 0};  // reliable message in this datagram
};

}  // namespace

bool IsSoundDatagram(const ENetHost& host) {
    // The mask removes flags and session bits: the bytes 0x80 0x03 give place 3.
    const size_t place = size_t(host.receivedData[0] << 8 | host.receivedData[1]) & ENET_PROTOCOL_MAXIMUM_PEER_ID;
    // ENet's number for a sender without a peer, 0xFFF, is refused here too, as a host has at most
    // that many peers.
    if (place >= host.peerCount) return false;
    const ENetPeer& peer = host.peers[place];
    const ENetAddress& from = host.receivedAddress;
    return peer.address.host == from.host && peer.address.port == from.port && Datagram(host, peer).IsSound();
}
