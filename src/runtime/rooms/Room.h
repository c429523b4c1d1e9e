// One room: its players, properties, owners and objects, and the one order in which all players hear of everything.
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "runtime/rooms/CallRules.h"
#include "runtime/rooms/RoomLimits.h"
#include "runtime/rooms/RoomMessages.h"

// What the lobby knows of a room.
struct RoomEntry {
    int maximum = 16, players = 0;
    bool isVisible = true;
    bool isOpen = true;
    bool isFull = false;   // by its players, or because it could not tell a newcomer everything
    RoomTable properties;  // those shown to filters
};

// The only way out of a room.
class RoomOutlet {
public:
    virtual ~RoomOutlet() = default;
    virtual void Send(int player, const RoomPacket& packet, RoomOrder order) = 0;
    virtual void Kick(int player) = 0;
    virtual void Changed(const RoomEntry& entry) = 0;
};

// Knows no clock, line, chance or other room, so that it can run anywhere. A room without players is over.
class Room {
public:
    // The creation's properties were checked by whoever took it.
    Room(const ToService::Create& creation, uint16_t firstScene, const CallRules& calls, const RoomLimits& limits,
         RoomOutlet& outlet);

    // The newcomer's number; it is never given again.
    int Enter(const std::string& nick, const RoomTable& properties);
    void Leave(int number);
    // The player's own name and changed properties.
    void ChangePlayer(int number, const ToService::Me& change);
    RoomOutcome Receive(int number, std::span<const uint8_t> bytes, bool isReliable);

    bool IsEmpty() const { return _players.empty(); }
    bool IsHost(int player) const { return player == _host; }

private:
    struct Player {
        std::string nick;
        RoomTable properties;
    };
    struct Ownership {
        int owner = 0, previous = 0;  // 0: the host, whoever that is; nobody
    };
    struct Cached {
        int view, sender;
        bool isCall;
        RoomPacket packet;
    };

    RoomOutcome On(int sender, const ToService::SetRoom& message);
    RoomOutcome On(int sender, const ToService::Scene& message);
    RoomOutcome On(int sender, const ToService::Call& message, bool isReliable);
    RoomOutcome On(int sender, const ToService::Make& message);
    RoomOutcome On(int sender, const ToService::Unmake& message);
    RoomOutcome On(int sender, const ToService::AskOwner& message);
    RoomOutcome On(int sender, const ToService::GiveOwner& message);
    RoomOutcome On(int sender, const ToService::ClearCalls& message);
    RoomOutcome On(int sender, const ToService::Kick& message);

    int OwnerOf(int view) const;
    bool MayActFor(int player, int view) const;
    bool MayCall(int player, const CallRule& rule, const ToService::Call& call) const;
    // Of this scene, or of one that survives scenes; room objects exist.
    bool IsPresent(int scene, int view, bool isReliable = true) const;

    template <class Message>
    void ToAll(const Message& message, int except = 0) {
        SendToAll(Pack(message), Reliable, except);
    }
    template <class Message>
    void ToOne(int player, const Message& message) {
        _outlet.Send(player, Pack(message), Reliable);
    }
    void SendToAll(const RoomPacket& packet, RoomOrder order, int except = 0);
    FromService::Entered Describe(int newcomer) const;

    void Keep(Cached entry);
    template <class Condition>
    void Forget(Condition condition);
    void Report();
    uint8_t Flags() const;

    const CallRules& _calls;
    const RoomLimits& _limits;
    RoomOutlet& _outlet;

    const std::string _name;
    int _maximum;
    bool _isVisible, _isOpen;
    const bool _cleansUp;
    RoomTable _properties;
    const std::vector<std::string> _lobbyKeys;

    std::map<int, Player> _players;
    int _lastNumber = 0, _host = 0;
    uint16_t _scene;
    std::string _sceneName;
    std::map<int, Ownership> _owners;  // by view
    std::set<int> _objects;            // views of living room objects
    std::vector<Cached> _cache;        // what newcomers are told, in order
    size_t _cacheBytes = 0;
    bool _isCacheFull = false;
};
