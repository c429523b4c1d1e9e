// How a client gets a line. It asks with its version, the server answers with a number that it makes for that address
// alone, and takes the request that brings it. So requests in the names of others take no place, and bring those others
// less than was sent.
#pragma once

#include <array>
#include <cstdint>

struct _ENetHost;
struct _ENetEvent;

class LineGate {
public:
    explicit LineGate(uint32_t connectNumber);

    // Whether the datagram that the host has just received says that it comes on a line. All others ask for one.
    static bool IsOnLine(const _ENetHost& host);

    // Whether the request that the host has just received is for ENet. Others are answered here.
    bool Admits(const _ENetHost& host) const;

    // ENet's notice of datagrams for a client: the answer becomes an event without a peer. Its data is the number with
    // which to ask again, or the RoomCause of a refusal.
    static int OnClientDatagram(_ENetHost* host, _ENetEvent* event);
    static bool IsRefusal(uint32_t answer);

private:
    uint32_t NumberFor(const _ENetHost& host) const;

    const uint32_t _connectNumber;
    std::array<uint8_t, 32> _secret;
};
