/*
 * Sorts connection requests on the server and reads the server's replies on the client. A request
 * is let through only if it ends with the number made from its sender's address and port; others
 * of the right size get that number or a cause of refusal back. Numbers are computed anew each
 * time from a secret of this object, so nothing is stored for an asker. The client has to ask a
 * second time with the number it was given.
 */
#include "runtime/rooms/LineGate.h"

#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <cstring>

#include "runtime/rooms/EnetChannels.h"
#include "runtime/rooms/RoomMessages.h"

namespace {

// Tells the numbers made here from versions and causes.
constexpr uint32_t Mark = 1u << 31;
// A request is nothing but ENet's "connect", with its number at the end.
constexpr size_t RequestSize = sizeof(ENetProtocolHeader) + ChecksumSize + sizeof(ENetProtocolConnect);

// ENet itself never addresses a client so.
struct Answer {
    // Both bytes are 0xFF in either byte order, so the place needs no swap.
    uint16_t place = 0xFFFF, unused = 0;
    uint32_t number;
};

}  // namespace

LineGate::LineGate(uint32_t connectNumber) : _connectNumber(connectNumber) {
    RAND_bytes(_secret.data(), int(_secret.size()));
}

bool LineGate::IsOnLine(const ENetHost& host) {
    if (host.receivedDataLength < sizeof(uint16_t)) return false;
    const unsigned place = unsigned(host.receivedData[0]) << 8 | host.receivedData[1];
    // Bytes 0x8F 0xFF give 0x8FFF; its low twelve bits are all set, which in ENet means that no
    // peer is assigned yet.
    return (place & ENET_PROTOCOL_MAXIMUM_PEER_ID) != ENET_PROTOCOL_MAXIMUM_PEER_ID;
}

bool LineGate::Admits(const ENetHost& host) const {
    if (host.receivedDataLength != RequestSize) return false;
    uint32_t asked;
    std::memcpy(&asked, host.receivedData + RequestSize - sizeof asked, sizeof asked);
    asked = ENET_NET_TO_HOST_32(asked);
    const uint32_t number = NumberFor(host);
    if (asked == number) return true;
    // One that was made here before a restart is as good as the version.
    const bool isWelcome = asked == _connectNumber || asked & Mark;
    Answer answer{.number = ENET_HOST_TO_NET_32(isWelcome ? number : uint32_t(RoomCause::Version))};
    const ENetBuffer buffer{&answer, sizeof answer};
    enet_socket_send(host.socket, &host.receivedAddress, &buffer, 1);
    return false;
}

uint32_t LineGate::NumberFor(const ENetHost& host) const {
    std::array<uint8_t, sizeof(uint32_t) + sizeof(uint16_t)> address;
    std::memcpy(address.data(), &host.receivedAddress.host, sizeof(uint32_t));
    std::memcpy(address.data() + sizeof(uint32_t), &host.receivedAddress.port, sizeof(uint16_t));
    std::array<uint8_t, EVP_MAX_MD_SIZE> digest{};
    HMAC(EVP_sha256(), _secret.data(), int(_secret.size()), address.data(), address.size(), digest.data(), nullptr);
    uint32_t number;
    std::memcpy(&number, digest.data(), sizeof number);
    // The mark leaves 31 bits of the digest and tells a number from a cause, whose top bit must be
    // clear.
    return number | Mark;
}

int LineGate::OnClientDatagram(ENetHost* host, ENetEvent* event) {
    Answer answer;
    const ENetAddress &from = host->receivedAddress, &server = host->peers[0].address;
    const bool isAnswer =
        host->receivedDataLength == sizeof answer && host->receivedData[0] == 0xFF && host->receivedData[1] == 0xFF;
    if (!isAnswer) return 0;
    // A 1 keeps the datagram from ENet's own parser, even when no event comes of it.
    if (!event || from.host != server.host || from.port != server.port) return 1;  // it is asked for again
    std::memcpy(&answer, host->receivedData, sizeof answer);
    event->type = ENET_EVENT_TYPE_CONNECT;
    event->data = ENET_NET_TO_HOST_32(answer.number);
    return 1;
}

bool LineGate::IsRefusal(uint32_t answer) { return !(answer & Mark); }
