// The rooms of a fleet's other servers, as those told of them.
#pragma once

#include <map>
#include <unordered_map>

#include "runtime/rooms/Fleet.h"
#include "runtime/rooms/RoomFilter.h"

// Servers are answered by their addresses; an empty one means that there is none.
class RoomDirectory {
public:
    // Whoever wrote them; what is not sound is left out.
    void Take(const FleetNews& news, double toldAt);
    // A server that has told nothing since then is gone, and its rooms with it.
    void ForgetSilentSince(double time);

    // Where the oldest such room has a free seat, which counts as taken until its server tells more.
    std::string Find(const std::string& lobby, int maximum, const RoomFilter& filter);
    std::string FindByName(const std::string& room) const;
    // The one that takes rooms and has the fewest seats, if they are fewer than these. The new room's count as its own.
    std::string FindEmptier(int seats, int newSeats);

    size_t ServerCount() const { return _servers.size(); }
    size_t RoomCount() const { return _roomCount; }

private:
    struct Server;
    struct Kind;
    struct Room {
        FleetRoom told;
        const Server* server;
        int64_t number;  // in the order in which they were heard of
        int players;
        Kind* kind = nullptr;  // none: nobody can be sent there
    };
    struct Server {
        int seats = 0;
        bool takesRooms = false;
        double toldAt = 0;
        std::string address;
        std::unordered_map<std::string, Room> rooms;
    };
    // Rooms that are the same to every filter, so that it looks at them once.
    struct Kind {
        std::string lobby;
        int maximum;
        RoomTable properties;
        std::map<int64_t, Room*> rooms;  // by number
    };
    using Kinds = std::vector<Kind*>;

    void Take(Server& server, const FleetRoom& told);
    void Forget(Server& server, const std::string& room);
    void Offer(Room& room);
    void Withdraw(Room& room);
    const Kinds* KindsFor(const std::string& lobby, const RoomFilter& filter) const;

    std::map<std::string, Server> _servers;  // by address
    std::map<std::vector<uint8_t>, Kind> _kinds;
    std::unordered_map<std::string, Kinds> _shelves;  // by lobby, and by lobby and one of the texts
    int64_t _roomsHeardOf = 0;
    size_t _roomCount = 0;
};
