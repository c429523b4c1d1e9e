#include "runtime/rooms/RoomServer.h"

#include <sys/socket.h>

#include "runtime/core/Log.h"
#include "runtime/rooms/EnetChannels.h"
#include "runtime/rooms/SoundDatagram.h"
#include "runtime/rooms/SteadyTime.h"

namespace {

constexpr int SpareLines = 32;                  // for telling those that are too many
constexpr int ReceiveBuffer = 8 * 1024 * 1024;  // for the moments in which the server has no processor
constexpr size_t LongestBacklog = 256 * 1024;   // of parts of messages that one client may leave unfinished
constexpr uint32_t LongestClosing = 1000;
constexpr uint32_t DatagramsAtOnce = 256;  // that ENet takes before it looks up
constexpr double LongestTurns = 0.005;     // seconds until the lines are looked at again
constexpr size_t MostUntakenBytes = 64 * 1024 * 1024;
constexpr size_t MostMessages = 20000;  // that wait for their turn
constexpr double BytesOfWork = 500;     // that take as long to send as another message
// Reliable messages of a line that ENet gets before the client has answered: it goes through all of them all the time.
constexpr int MostUnderWay = 250;
constexpr size_t MessageCost = 200;  // bytes that a message takes on each line besides its own

// ENet's notice of a datagram names only the host.
std::map<ENetHost*, RoomServer*> servers;

}  // namespace

// What one packet keeps until it is acknowledged or lost.
struct RoomServer::Waiting {
    RoomPacket packet;
    Line& line;
    size_t& allBytes;
    bool isUnderWay = false;
};

RoomServer::RoomServer(const CallRules& calls, const RoomLimits& limits, uint16_t gameVersion, std::string region)
    : _limits(limits), _gate(RoomConnectNumber(gameVersion)), _service(calls, _limits, *this, std::move(region)) {}

RoomServer::~RoomServer() {
    if (_host) enet_host_destroy(_host);
    servers.erase(_host);
    _lines.clear();  // which counts what it frees
}

bool RoomServer::Open(uint16_t port) {
    StartEnet();
    const size_t count = std::min<size_t>(size_t(_limits.connections) + SpareLines, ENET_PROTOCOL_MAXIMUM_PEER_ID);
    const ENetAddress address{ENET_HOST_ANY, port};
    _host = enet_host_create(&address, count, ChannelCount, 0, 0);
    if (!_host) return false;
    // The system allows the first only up to its own limit, the second only to administrators.
    for (const int option : {SO_RCVBUF, SO_RCVBUFFORCE})
        setsockopt(_host->socket, SOL_SOCKET, option, &ReceiveBuffer, sizeof ReceiveBuffer);
    ProtectLines(*_host);
    _host->maximumPacketSize = size_t(_limits.messageBytes);
    _host->maximumWaitingData = LongestBacklog;
    _host->duplicatePeers = size_t(_limits.connectionsOfAddress) + SpareLines;  // of one address, half open ones, too
    _host->intercept = OnDatagram;
    servers[_host] = this;
    _lines = std::vector<Line>(count);
    return true;
}

void RoomServer::Serve(int milliseconds) {
    Collect(_messages.Count() ? 0 : milliseconds);
    TakeTurns();
    SendLater();
    DropSlowLines();
    DropSilentLines();
    enet_host_flush(_host);
}

// ---- receiving ----

// Reads on until nothing more has come: the system keeps little, and what finds no room there is lost.
void RoomServer::Collect(int milliseconds) {
    const double end = SteadyNow() + double(milliseconds) / 1000 + LongestTurns;
    uint32_t before;
    do {
        before = _host->totalReceivedPackets;
        ENetEvent event;
        int result = enet_host_service(_host, &event, uint32_t(std::exchange(milliseconds, 0)));
        _service.SetTime(SteadyNow());
        for (; result > 0; result = enet_host_check_events(_host, &event)) On(event);
    } while (_host->totalReceivedPackets - before >= DatagramsAtOnce && SteadyNow() < end);
}

void RoomServer::On(const ENetEvent& event) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) OnConnected(*event.peer);
    else if (event.type == ENET_EVENT_TYPE_DISCONNECT) OnDisconnected(*event.peer);
    else if (event.type == ENET_EVENT_TYPE_RECEIVE)
        OnMessage(event.peer->incomingPeerID,
                  {{event.packet, enet_packet_destroy}, event.channelID == ReliableChannel});
}

void RoomServer::OnMessage(int line, Message message) {
    const auto [room, players] = _service.AudienceOf(line);
    // Those outside share by address.
    const uint64_t group = room ? uint64_t(room) : uint64_t(_lines[size_t(line)].address) << 32;
    const double work = players * (1 + double(message.packet->dataLength) / BytesOfWork);
    _untakenBytes += message.packet->dataLength;
    _messages.Add(line, group, work, std::move(message));
    while (_messages.Count() > MostMessages || _untakenBytes > MostUntakenBytes) {
        const auto last = _messages.TakeLast();
        if (!last) return;
        _untakenBytes -= last->message.packet->dataLength;
        if (last->message.isReliable) Drop(last->line, RoomCause::Flood);
    }
}

void RoomServer::Take(int line, const Message& message) {
    _untakenBytes -= message.packet->dataLength;
    _service.Receive(line, {message.packet->data, message.packet->dataLength}, message.isReliable);
}

void RoomServer::TakeTurns() {
    const double end = SteadyNow() + LongestTurns;
    while (SteadyNow() < end) {
        const auto next = _messages.TakeFirst();
        if (!next) return;
        Take(next->line, next->message);
    }
}

// ---- lines ----

int RoomServer::OnDatagram(ENetHost* host, ENetEvent*) {
    const LineGate& gate = servers.at(host)->_gate;
    const bool isForEnet = LineGate::IsOnLine(*host) ? IsSoundDatagram(*host) : gate.Admits(*host);
    return isForEnet ? 0 : 1;
}

// Whoever is silent is dropped below. ENet would give up players who answer, too: once their line was held up for some
// seconds it is enough that one message is lost twice.
void RoomServer::OnConnected(_ENetPeer& peer) {
    constexpr uint32_t Patience = 6 * ClientSilence;
    enet_peer_timeout(&peer, 0, Patience, Patience);
    LeaveOutNothing(peer);
    const int line = peer.incomingPeerID;
    int& ofAddress = _linesOfAddress[peer.address.host];
    ++ofAddress;
    _lines[size_t(line)].peer = &peer;
    _lines[size_t(line)].address = peer.address.host;
    const bool isFull = int(_host->connectedPeers) > _limits.connections || ofAddress > _limits.connectionsOfAddress;
    if (isFull) Close(line, RoomCause::Full);
    else _service.Open(line);
}

void RoomServer::OnDisconnected(_ENetPeer& peer) {
    Line& line = _lines[peer.incomingPeerID];
    if (!line.peer) return;
    for (const Message& message : _messages.TakeAllOf(peer.incomingPeerID)) Take(peer.incomingPeerID, message);
    _service.Closed(peer.incomingPeerID);
    if (--_linesOfAddress[line.address] == 0) _linesOfAddress.erase(line.address);
    line.later.clear();
    line.peer = nullptr;
}

void RoomServer::Close(int number, RoomCause cause) {
    Line& line = _lines[size_t(number)];
    line.later.clear();
    enet_peer_timeout(line.peer, 0, ClientSilence, ClientSilence);
    enet_peer_disconnect(line.peer, uint32_t(cause));
}

void RoomServer::Drop(int line, RoomCause cause) {
    _service.Closed(line);
    Close(line, cause);
}

// ENet looks only when it sends something once more, for which it waits twice as long each time: a match could be without
// its host for 20 s.
void RoomServer::DropSilentLines() {
    const uint32_t now = enet_time_get();
    if (now - _looksForSilenceAt < TimeBetweenQuestions) return;
    _looksForSilenceAt = now;
    for (size_t i = 0; i < _lines.size(); ++i) {
        ENetPeer* const peer = _lines[i].peer;
        if (!peer || peer->state != ENET_PEER_STATE_CONNECTED) continue;
        TryAgainSoon(*peer);
        const uint32_t silence = now - peer->lastReceiveTime;
        if (silence > ClientSilence) Drop(int(i), RoomCause::Timeout);
        else if (silence > UnusualSilence) enet_peer_ping(peer);
    }
}

// ---- sending ----

void RoomServer::Send(int number, const RoomPacket& packet, RoomOrder order) {
    Line& line = _lines[size_t(number)];
    Packet sent(enet_packet_create(packet->data(), packet->size(),
                                   PacketFlags(order.IsReliable()) | ENET_PACKET_FLAG_NO_ALLOCATE),
                enet_packet_destroy);
    if (!sent) return;
    sent->userData = new Waiting{packet, line, _waitingBytes};
    sent->freeCallback = OnPacketFreed;
    line.waitingBytes += packet->size() + MessageCost;
    _waitingBytes += packet->size() + MessageCost;
    if (line.waitingBytes > size_t(_limits.lineBytes)) _slowLines.push_back(number);
    if (!order.IsReliable() || (line.later.empty() && line.underWay < MostUnderWay))
        return Give(line, std::move(sent), order);
    if (line.later.empty()) _linesWithLater.push_back(number);
    line.later.push_back(std::move(sent));
}

void RoomServer::Give(Line& line, Packet packet, RoomOrder order) {
    if (enet_peer_send(line.peer, ChannelOf(order), packet.get()) < 0) return;
    if (order.IsReliable()) {
        static_cast<Waiting*>(packet->userData)->isUnderWay = true;
        ++line.underWay;
    }
    (void)packet.release();
}

void RoomServer::SendLater() {
    for (const int number : std::exchange(_linesWithLater, {})) {
        Line& line = _lines[size_t(number)];
        for (; !line.later.empty() && line.underWay < MostUnderWay; line.later.pop_front())
            Give(line, std::move(line.later.front()), Reliable);
        if (!line.later.empty()) _linesWithLater.push_back(number);
    }
}

void RoomServer::OnPacketFreed(ENetPacket* packet) {
    const std::unique_ptr<Waiting> waiting(static_cast<Waiting*>(packet->userData));
    waiting->line.waitingBytes -= packet->dataLength + MessageCost;
    waiting->allBytes -= packet->dataLength + MessageCost;
    if (waiting->isUnderWay) --waiting->line.underWay;
}

// Not while a room is telling its players something: their number must not change then.
void RoomServer::DropSlowLines() {
    for (const int line : std::exchange(_slowLines, {}))
        if (_lines[size_t(line)].waitingBytes > size_t(_limits.lineBytes)) Drop(line, RoomCause::Slow);
    while (_waitingBytes > size_t(_limits.allLinesBytes)) {
        const auto fullest = std::max_element(
            _lines.begin(), _lines.end(), [](const Line& a, const Line& b) { return a.waitingBytes < b.waitingBytes; });
        Drop(int(fullest - _lines.begin()), RoomCause::Slow);
    }
}

void RoomServer::Close() {
    for (const Line& line : _lines)
        if (line.peer) enet_peer_disconnect(line.peer, uint32_t(RoomCause::ServerClosed));
    const uint32_t begun = enet_time_get();
    while (!_linesOfAddress.empty() && enet_time_get() - begun < LongestClosing) Serve(10);
}
