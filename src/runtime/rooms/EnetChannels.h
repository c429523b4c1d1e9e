// How messages travel over ENet; for the .cpp files of this folder.
#pragma once

#include <enet/enet.h>

#include <cstdint>

constexpr uint8_t ReliableChannel = 0, UnreliableChannel = 1;
constexpr size_t ChannelCount = 2;
// Milliseconds after which the server gives a client up; until then a match may be without its host.
constexpr uint32_t ClientSilence = 10000;

inline uint8_t ChannelOf(bool isReliable) { return isReliable ? ReliableChannel : UnreliableChannel; }
// Without the second flag a large unreliable packet would become a reliable one.
inline uint32_t PacketFlags(bool isReliable) {
    return isReliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT;
}

inline void StartEnet() {
    static const int started = enet_initialize();
    (void)started;
}
