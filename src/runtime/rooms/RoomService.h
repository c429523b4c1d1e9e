// Lobbies and rooms for everybody who is connected.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "runtime/rooms/FleetMember.h"
#include "runtime/rooms/Room.h"

// The lines to the clients. What is given to it is on its way in order; nothing comes back before the call returns.
class ServiceLines {
public:
    virtual ~ServiceLines() = default;
    virtual void Send(int line, const RoomPacket& packet, RoomOrder order) = 0;
    virtual void Close(int line, RoomCause cause) = 0;
};

class RoomService {
public:
    RoomService(const CallRules& calls, const RoomLimits& limits, ServiceLines& lines, std::string region);
    ~RoomService();

    // Called often, with seconds from any beginning.
    void SetTime(double now);
    void Open(int line);
    void Receive(int line, std::span<const uint8_t> bytes, bool isReliable);
    void Closed(int line);  // by the client, or because it is silent

    // From now on it is one service with all others of the fleet. They reach it at that address.
    void JoinFleet(Fleet& fleet, const std::string& address);
    // From now on new rooms and newcomers are sent to the fleet's other servers. Only who names one of the rooms may
    // still come.
    void Drain();

    size_t RoomCount() const { return _rooms.size(); }
    size_t ClientCount() const { return _clients.size(); }
    // Where the messages of a line go at present.
    struct Audience {
        int room = 0;  // a number that no other room has had; 0: none
        int players = 1;
    };
    Audience AudienceOf(int line) const;

private:
    class Hosted;

    // Is used up by messages and fills again steadily.
    struct Allowance {
        double left = 0, filledAt = 0;
        bool Take(double amount, double perSecond, double most, double now);
    };
    struct Client {
        explicit Client(int itsLine) : line(itsLine) {}

        int line;
        bool isIntroduced = false;
        std::string nick;
        RoomTable properties;
        Hosted* room = nullptr;
        int number = 0;  // in the room
        bool isHost = false;
        std::optional<ToService::Find> soughtInVain;  // the last request for a room, if it was that
        Allowance messages, reliable, surplus, bytes, requests;
        double outsideSince = 0;
    };

    RoomOutcome Take(Client& client, std::span<const uint8_t> bytes, bool isReliable);
    RoomOutcome On(Client& client, const ToService::Me& message);
    RoomOutcome On(Client& client, const ToService::Lobby& message);
    RoomOutcome On(Client& client, const ToService::Find& message);
    RoomOutcome On(Client& client, const ToService::Join& message);
    RoomOutcome On(Client& client, const ToService::Create& message);
    RoomOutcome On(Client& client, const ToService::Leave& message);

    void Refill(Client& client) const;
    bool TakeAllowance(Client& client, size_t size, bool isReliable);
    void NoteRefusal(int type, int line);
    bool IsName(const std::string& text) const { return int(text.size()) <= _limits.nameBytes; }
    Hosted* FindFor(const ToService::Find& message, const RoomFilter& filter);
    void Enter(Client& client, Hosted& room);
    void LeaveRoom(Client& client);
    void Drop(int line, RoomCause cause);
    template <class Message>
    void Answer(const Client& client, const Message& message) {
        _lines.Send(client.line, Pack(message), Reliable);
    }
    bool IsDraining() const { return _fleet && _fleet->IsDraining(); }
    // None when the request must be settled here.
    FleetMember* FleetFor(const auto& request) { return request.moves < MostMoves ? _fleet.get() : nullptr; }
    // False without an address.
    bool Move(const Client& client, const std::string& address);
    RoomOutcome Fail(const Client& client, uint8_t request, RoomFailure code, const std::string& message);

    const CallRules& _calls;
    const RoomLimits _limits;
    ServiceLines& _lines;
    const std::string _region;
    double _now = 0, _lastLookAtIdle = 0;
    std::unique_ptr<FleetMember> _fleet;  // none: alone

    std::unordered_map<int, Client> _clients;  // by line
    std::map<std::string, std::unique_ptr<Hosted>> _rooms;
    std::map<std::string, std::vector<Hosted*>> _lobbies;  // the oldest first
    uint16_t _nextScene = 1;
    int _roomsMade = 0, _roomsNamed = 0;
    int _refusals = 0;  // since the last line about them in the log
    std::optional<double> _toldRefusals;
};
