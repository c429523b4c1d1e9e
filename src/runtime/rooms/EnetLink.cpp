/*
 * Keeps a client's line to the room server over ENet without making the game wait. Receive drives
 * it: it looks whether the address is found, asks for the line, follows the server's answers,
 * collects messages and notes the end. Send works only from the opening until Close or the end.
 * Once _ended holds a cause, Receive hands out nothing more.
 */
#include "runtime/rooms/EnetLink.h"

#include <enet/enet.h>

#include <thread>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/rooms/EnetChannels.h"
#include "runtime/rooms/LineGate.h"
#include "runtime/rooms/RoomLimits.h"

namespace {

constexpr size_t LongestMessage = 256 * 1024;
constexpr RoomOrder OwnOrder{1};
constexpr uint32_t LongestClosing = 3000;  // milliseconds for what was sent to go out

}  // namespace

// Finding a machine by its name can take seconds, so it has a thread of its own, which may outlive the line.
struct EnetLink::Lookup {
    enum Outcome { SEARCHING, FOUND, UNKNOWN };
    // Set after the address is written, so whoever reads FOUND here also sees the whole address.
    std::atomic<Outcome> outcome = SEARCHING;
    ENetAddress address{};
};

EnetLink::EnetLink(const std::string& address, uint16_t port, uint32_t connectNumber, int timeoutMs)
    : _address(address + ":" + std::to_string(port)),
      _connectNumber(connectNumber),
      _timeoutMs(timeoutMs),
      _lookup(std::make_shared<Lookup>()),
      _realTime(Game::RealTime()) {
    StartEnet();
    _lookup->address.port = port;
    // The thread holds its own share of the lookup and a copy of the name, and never touches the
    // link itself.
    std::thread([lookup = _lookup, address] {
        const bool isFound = enet_address_set_host(&lookup->address, address.c_str()) == 0;
        lookup->outcome = isFound ? Lookup::FOUND : Lookup::UNKNOWN;
    }).detach();
}

EnetLink::~EnetLink() {
    // A reset tells the server nothing. It comes first because the peer lives in the host's
    // memory.
    if (_peer) enet_peer_reset(_peer);
    if (_host) enet_host_destroy(_host);
}

void EnetLink::Connect() {
    if (_lookup->outcome == Lookup::SEARCHING) return;
    if (_lookup->outcome == Lookup::FOUND) _host = enet_host_create(nullptr, 1, ChannelCount, 0, 0);
    if (_host) {
        ProtectLines(*_host);
        _host->maximumPacketSize = LongestMessage;
        _host->intercept = LineGate::OnClientDatagram;
        Ask(_connectNumber);
    }
    // An unknown name, a host that could not be made and a request that could not start all end
    // alike.
    if (!_peer) _ended = RoomCause::NoServer;
}

void EnetLink::Ask(uint32_t number) {
    // The host has room for one peer, so the old request must go before the next can start.
    if (_peer) enet_peer_reset(_peer);
    _peer = enet_host_connect(_host, &_lookup->address, ChannelCount, _asked = number);
}

void EnetLink::OnAnswer(uint32_t answer) {
    // The same answer may come more than once. After asking with 7000, an answer of 9000 that is
    // no refusal asks anew, and a second 9000 changes nothing.
    if (_isOpen || answer == _asked) return;
    if (LineGate::IsRefusal(answer)) _ended = RoomCause(answer);
    else Ask(answer);
}

void EnetLink::Send(const RoomPacket& packet, bool isReliable) {
    if (!IsOpen()) return;
    static const auto longest = size_t(RoomLimits().messageBytes);
    if (packet->size() > longest) return Log::Error("A message to the room server is too long and was not sent");
    ENetPacket* sent = enet_packet_create(packet->data(), packet->size(), PacketFlags(isReliable));
    // ENet owns the packet only when sending succeeds; otherwise it must be destroyed here.
    if (enet_peer_send(_peer, ChannelOf(isReliable ? Reliable : OwnOrder), sent) < 0) enet_packet_destroy(sent);
}

void EnetLink::Flush() {
    if (_host) enet_host_flush(_host);
}

void EnetLink::KeepAlive() {
    NoteService();
    // Without an event to fill, ENet still sends and receives, and messages stay queued for
    // Receive.
    if (_host) enet_host_service(_host, nullptr, 0);
}

// After a long sleep the server has given this client up, but cannot tell it.
void EnetLink::NoteService() {
    // Receive and KeepAlive both pass here before they service the host, so the difference is the
    // time without service. Unsigned subtraction stays right when the clock wraps around.
    const uint32_t now = enet_time_get(), before = std::exchange(_servicedAt, now);
    if (_isOpen && now - before > ClientSilence) _ended = RoomCause::Timeout;
}

// In the end the server has given this client up. ENet notes answers alone, not what the server says by itself.
void EnetLink::NoteSilence() {
    const uint32_t now = enet_time_get(), answeredAt = _peer ? _peer->lastReceiveTime : 0;  // 0: not yet
    if (_peer) TryAgainSoon(*_peer);
    if (!answeredAt || now - answeredAt <= UnusualSilence) return;
    // The newer sign of life counts: with the last answer 12000 ms ago but a message 3000 ms ago,
    // the line stays and is asked again.
    if (std::min(now - answeredAt, now - _heardAt) > ClientSilence) _ended = RoomCause::Timeout;
    else if (now - _questionedAt >= TimeBetweenQuestions) {
        _questionedAt = now;
        enet_peer_ping(_peer);
    }
}

std::vector<RoomLink::Arrival> EnetLink::Receive() {
    std::vector<Arrival> arrivals;
    NoteService();
    if (_ended) return arrivals;
    if (!_peer) Connect();
    if (!_host) return arrivals;
    ENetEvent event;
    while (!_ended && enet_host_service(_host, &event, 0) > 0) {
        // ENet's own events name a peer; one without comes from the intercept and carries the
        // server's answer.
        if (!event.peer) {
            OnAnswer(event.data);
        } else if (event.type == ENET_EVENT_TYPE_CONNECT) {
            _isOpen = true;
            LeaveOutNothing(*_peer);
            // With the shortest and longest time alike, time alone decides when ENet gives up, not
            // the number of attempts.
            enet_peer_timeout(_peer, 0, uint32_t(_timeoutMs), uint32_t(_timeoutMs));
        } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            const std::span bytes(event.packet->data, event.packet->dataLength);
            _heardAt = enet_time_get();
            arrivals.push_back({std::make_shared<const std::vector<uint8_t>>(bytes.begin(), bytes.end()),
                                event.channelID == ReliableChannel});
            enet_packet_destroy(event.packet);
        } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
            const auto silence = _isOpen ? RoomCause::Timeout : RoomCause::NoServer;
            // Data of 0 means that no cause came along, so it depends on whether the line was ever
            // open.
            _ended = event.data ? RoomCause(event.data) : silence;
            _peer = nullptr;
        }
    }
    NoteSilence();
    // A server that no longer answers cannot hold up the closing for longer than this.
    if (_isClosing && enet_time_get() - _closingSince > LongestClosing) _ended = RoomCause::Asked;
    return arrivals;
}

void EnetLink::Close() {
    _isClosing = true;
    _closingSince = enet_time_get();
    // What is queued goes out before the disconnection, so the link must still be serviced after
    // Close.
    if (_isOpen && _peer) enet_peer_disconnect_later(_peer, uint32_t(RoomCause::Asked));
    else if (!_ended) _ended = RoomCause::Asked;
}

int EnetLink::PingMs() const { return _isOpen && _peer ? int(_peer->roundTripTime) : 0; }
