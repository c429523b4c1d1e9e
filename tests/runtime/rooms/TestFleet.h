// A fleet of room servers, and many simulated players who search, play and leave all the time, and note what must not
// happen: a wrong or full room, a player in two places, a match that stands still or loses somebody.
#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "TestRedis.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/redis/RedisFleet.h"

struct SailorsOptions {
    int players = 100;
    float matchSeconds = 30;     // at most; half of it at least
    float gatheringSeconds = 5;  // until a match begins that is not full; in that time all players begin, too
    float messagesPerSecond = 2;
    int seas = 5;
};

class TestFleet {
public:
    TestFleet(int servers, SailorsOptions options);
    ~TestFleet();

    // ---- what happens to the servers, by their places ----
    void Kill(size_t server);
    void Drain(size_t server);
    bool HasEnded(size_t server);
    void Open();  // one more
    const Process& Server(size_t server) const { return *_servers[server]->process; }
    std::string PortOf(size_t server) const { return ToText(RoomAddress::Parse(_servers[server]->address)->port); }

    // ---- what happens to the players ----
    void SendHome();  // all leave, and come no more
    int InRooms() const { return _inRooms; }

    struct Figures {
        std::vector<float> here, elsewhere,
            made;                           // milliseconds from the search to a room: found here, found on another
                                            // server, made because none was found
        int matches = 0, matchPlayers = 0;  // when they began
    };
    Figures TakeFigures();
    // Empty when all is well.
    std::string Faults();

    // ---- the rooms as all servers know them ----
    struct News {
        int servers = 0, rooms = 0, seats = 0;
    };
    News Told();

    TestRedis redis;

private:
    class Sailor;
    struct OneServer {
        std::string address;
        std::unique_ptr<Process> process;
        std::atomic<bool> isLiving = true;
    };

    void Sail(size_t crew);
    bool IsLiving(const std::string& address) const;
    std::vector<RoomAddress> Addresses() const;
    void NoteFault(const std::string& text);

    const SailorsOptions _options;
    const std::shared_ptr<void> _realTime;
    std::vector<std::unique_ptr<OneServer>> _servers;
    mutable std::mutex _mutex;  // of the next four
    Figures _figures;
    std::map<std::string, int> _faults;

    std::vector<std::atomic<size_t>> _places;  // of the players: a sum of the room's name, or 0
    std::atomic<int> _inRooms = 0;
    std::atomic<bool> _areGoingHome = false, _isEnding = false;
    std::vector<std::thread> _crews;

    std::unique_ptr<RedisFleet> _listener;
    std::map<std::string, FleetNews> _whole;  // the last of each server
    std::map<std::string, double> _heardAt;
};
