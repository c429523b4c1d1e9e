// How messages travel over ENet; for the .cpp files of this folder.
#pragma once

#include <enet/enet.h>
#include <enet/time.h>

#include "runtime/rooms/RoomWire.h"

// What comes late on an unreliable channel is dropped, so every player of a room has one. Numbers of players go on when
// others have left; two that share a channel are rare.
constexpr uint8_t ReliableChannel = 0, UnreliableChannels = 64;
constexpr size_t ChannelCount = 1 + UnreliableChannels;
// Milliseconds after which the server gives a client up; until then a match may be without its host.
constexpr uint32_t ClientSilence = 10000;
// ENet waits twice as long each time before it sends something once more: a line that is back after six seconds would
// not be noticed in time. So after the first of these, both sides ask each other again and again.
constexpr uint32_t UnusualSilence = 1000, TimeBetweenQuestions = 500;

// What was said meanwhile would also come many seconds after the line is back, and all that follows waits for it.
constexpr uint32_t LongestWait = 500;
inline void TryAgainSoon(ENetPeer& peer) {
    const uint32_t longest = std::max(LongestWait, peer.roundTripTime + 4 * peer.roundTripTimeVariance);
    ENetList& sent = peer.sentReliableCommands;
    for (auto place = enet_list_begin(&sent); place != enet_list_end(&sent); place = enet_list_next(place)) {
        auto& command = *reinterpret_cast<ENetOutgoingCommand*>(place);
        command.roundTripTimeout = std::min(command.roundTripTimeout, longest);
        const uint32_t due = command.sentTime + command.roundTripTimeout;
        if (ENET_TIME_LESS(due, peer.nextTimeout)) peer.nextTimeout = due;
    }
}

// ENet takes the line of whoever answers later than before for a full one, and leaves out up to all that may be lost: once a
// machine is slow for a while, ships would stand still for seconds. There is little to say, so all of it goes out.
inline void LeaveOutNothing(ENetPeer& peer) { peer.packetThrottleDeceleration = 0; }

inline uint8_t ChannelOf(RoomOrder order) {
    return order.IsReliable() ? ReliableChannel : uint8_t(1 + order.sender % UnreliableChannels);
}
// Without the second flag a large unreliable packet would become a reliable one.
inline uint32_t PacketFlags(bool isReliable) {
    return isReliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT;
}

// ENet counts the line's own number into the checksum. Who knows only the addresses of a player and the server cannot
// speak in the name of one to the other.
constexpr size_t ChecksumSize = sizeof(enet_uint32);
inline void ProtectLines(ENetHost& host) { host.checksum = enet_crc32; }

inline void StartEnet() {
    static const int started = enet_initialize();
    (void)started;
}
