#include "runtime/rooms/RoomServer.h"

#include <chrono>

#include "runtime/core/Log.h"
#include "runtime/rooms/EnetChannels.h"

namespace {

constexpr int SpareLines = 32;                 // for telling those that are too many
constexpr size_t LongestBacklog = 256 * 1024;  // of parts of messages that one client may leave unfinished
constexpr uint32_t LongestClosing = 1000;

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// What one packet keeps until it is acknowledged or lost.
struct Waiting {
    RoomPacket packet;
    size_t* waitingBytes[2];  // of the line, of all
};

}  // namespace

RoomServer::RoomServer(const CallRules& calls, const RoomLimits& limits, uint16_t gameVersion, std::string region)
    : _limits(limits),
      _connectNumber(RoomConnectNumber(gameVersion)),
      _service(calls, _limits, *this, std::move(region)) {}

RoomServer::~RoomServer() {
    if (_host) enet_host_destroy(_host);
}

bool RoomServer::Open(uint16_t port) {
    StartEnet();
    const size_t count = std::min<size_t>(size_t(_limits.connections) + SpareLines, ENET_PROTOCOL_MAXIMUM_PEER_ID);
    const ENetAddress address{ENET_HOST_ANY, port};
    _host = enet_host_create(&address, count, ChannelCount, 0, 0);
    if (!_host) return false;
    _host->maximumPacketSize = size_t(_limits.messageBytes);
    _host->maximumWaitingData = LongestBacklog;
    _lines.resize(count);
    return true;
}

void RoomServer::Serve(int milliseconds) {
    ENetEvent event;
    int result = enet_host_service(_host, &event, uint32_t(milliseconds));
    _service.SetTime(Now());
    for (; result > 0; result = enet_host_check_events(_host, &event)) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) OnConnected(*event.peer, event.data);
        else if (event.type == ENET_EVENT_TYPE_DISCONNECT) OnDisconnected(*event.peer);
        else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            _service.Receive(event.peer->incomingPeerID, {event.packet->data, event.packet->dataLength},
                             event.channelID == ReliableChannel);
            enet_packet_destroy(event.packet);
        }
    }
    DropSlowLines();
    enet_host_flush(_host);
}

void RoomServer::OnConnected(_ENetPeer& peer, uint32_t connectNumber) {
    enet_peer_timeout(&peer, 0, ClientSilence, ClientSilence);
    const int line = peer.incomingPeerID;
    int& ofAddress = _linesOfAddress[peer.address.host];
    ++ofAddress;
    _lines[size_t(line)] = {&peer, peer.address.host, 0};
    const bool isFull = int(_host->connectedPeers) > _limits.connections || ofAddress > _limits.connectionsOfAddress;
    if (connectNumber != _connectNumber) Close(line, RoomCause::Version);
    else if (isFull) Close(line, RoomCause::Full);
    else _service.Open(line);
}

void RoomServer::OnDisconnected(_ENetPeer& peer) {
    Line& line = _lines[peer.incomingPeerID];
    if (!line.peer) return;
    _service.Closed(peer.incomingPeerID);
    if (--_linesOfAddress[line.address] == 0) _linesOfAddress.erase(line.address);
    line.peer = nullptr;
}

void RoomServer::Close(int line, RoomCause cause) { enet_peer_disconnect(_lines[size_t(line)].peer, uint32_t(cause)); }

// ---- sending ----

void RoomServer::Send(int number, const RoomPacket& packet, bool isReliable) {
    Line& line = _lines[size_t(number)];
    ENetPacket* sent =
        enet_packet_create(packet->data(), packet->size(), PacketFlags(isReliable) | ENET_PACKET_FLAG_NO_ALLOCATE);
    if (!sent) return;
    sent->userData = new Waiting{packet, {&line.waitingBytes, &_waitingBytes}};
    sent->freeCallback = OnPacketFreed;
    line.waitingBytes += packet->size();
    _waitingBytes += packet->size();
    if (enet_peer_send(line.peer, ChannelOf(isReliable), sent) < 0) enet_packet_destroy(sent);
    if (line.waitingBytes > size_t(_limits.lineBytes)) _slowLines.push_back(number);
}

void RoomServer::OnPacketFreed(ENetPacket* packet) {
    const std::unique_ptr<Waiting> waiting(static_cast<Waiting*>(packet->userData));
    for (size_t* bytes : waiting->waitingBytes) *bytes -= packet->dataLength;
}

// Not while a room is telling its players something: their number must not change then.
void RoomServer::DropSlowLines() {
    const auto drop = [this](int line) {
        _service.Closed(line);
        Close(line, RoomCause::Slow);
    };
    for (const int line : std::exchange(_slowLines, {}))
        if (_lines[size_t(line)].waitingBytes > size_t(_limits.lineBytes)) drop(line);
    while (_waitingBytes > size_t(_limits.allLinesBytes)) {
        const auto fullest = std::max_element(
            _lines.begin(), _lines.end(), [](const Line& a, const Line& b) { return a.waitingBytes < b.waitingBytes; });
        drop(int(fullest - _lines.begin()));
    }
}

void RoomServer::Close() {
    for (const Line& line : _lines)
        if (line.peer) enet_peer_disconnect(line.peer, uint32_t(RoomCause::ServerClosed));
    const uint32_t begun = enet_time_get();
    while (!_linesOfAddress.empty() && enet_time_get() - begun < LongestClosing) Serve(10);
}
