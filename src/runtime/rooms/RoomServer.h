// The room service for players on many machines.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "runtime/rooms/FairQueue.h"
#include "runtime/rooms/LineGate.h"
#include "runtime/rooms/RoomService.h"

struct _ENetHost;
struct _ENetPeer;
struct _ENetPacket;
struct _ENetEvent;

class RoomServer : private ServiceLines {
public:
    RoomServer(const CallRules& calls, const RoomLimits& limits, uint16_t gameVersion, std::string region);
    ~RoomServer() override;

    bool Open(uint16_t port);
    // Takes what comes within that time and sends what follows from it; under load the rooms take turns.
    void Serve(int milliseconds);
    void Close();  // tells all clients

    // See RoomService.
    void JoinFleet(Fleet& fleet, const std::string& address) { _service.JoinFleet(fleet, address); }
    void Drain() { _service.Drain(); }
    size_t RoomCount() const { return _service.RoomCount(); }
    size_t ClientCount() const { return _service.ClientCount(); }

private:
    using Packet = std::unique_ptr<_ENetPacket, void (*)(_ENetPacket*)>;
    struct Line {
        _ENetPeer* peer = nullptr;  // none: free
        uint32_t address = 0;
        size_t waitingBytes = 0;   // sent and not yet acknowledged
        int underWay = 0;          // reliable messages that ENet has
        std::deque<Packet> later;  // further ones
    };
    struct Waiting;

    struct Message {
        Packet packet;
        bool isReliable;
    };

    void Send(int line, const RoomPacket& packet, RoomOrder order) override;
    void Close(int line, RoomCause cause) override;

    void Collect(int milliseconds);
    void On(const _ENetEvent& event);
    void OnMessage(int line, Message message);
    void Take(int line, const Message& message);
    void TakeTurns();

    static int OnDatagram(_ENetHost* host, _ENetEvent* event);
    void OnConnected(_ENetPeer& peer);
    void OnDisconnected(_ENetPeer& peer);
    void Drop(int line, RoomCause cause);
    static void Give(Line& line, Packet packet, RoomOrder order);
    void SendLater();
    void DropSlowLines();
    void DropSilentLines();
    static void OnPacketFreed(_ENetPacket* packet);

    const RoomLimits _limits;
    const LineGate _gate;
    RoomService _service;
    FairQueue<Message> _messages;
    _ENetHost* _host = nullptr;
    std::vector<Line> _lines;  // by the peer's place
    std::map<uint32_t, int> _linesOfAddress;
    size_t _waitingBytes = 0, _untakenBytes = 0;
    std::vector<int> _slowLines, _linesWithLater;
    uint32_t _looksForSilenceAt = 0;  // milliseconds
};
