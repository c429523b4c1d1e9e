// The news of a fleet go through a stream in Redis, which all its servers append to and read. Only servers have this
// folder: the game runs without Redis's library.
#pragma once

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "runtime/rooms/Fleet.h"
#include "runtime/rooms/RoomAddress.h"

struct redisContext;
struct redisReply;

class RedisFleet : public Fleet {
public:
    struct Login {
        std::string user, password;

        // From ROOM_FLEET_USER, "default" without it, and ROOM_FLEET_PASSWORD; none without a password.
        static std::optional<Login> FromEnvironment();
    };

    // Servers of another connect number are another fleet.
    RedisFleet(RoomAddress redis, Login login, uint32_t connectNumber);
    ~RedisFleet() override;

    // Before a server joins: takes two seconds and answers what is wrong with its login or address, or none.
    std::optional<std::string> FindFault(const std::string& address);

    void Tell(FleetNews news) override;
    std::vector<Heard> Hear() override;

private:
    struct Free {
        void operator()(redisContext* line) const;
        void operator()(redisReply* reply) const;
    };
    using Reply = std::unique_ptr<redisReply, Free>;

    // All below by the thread.
    void Work();
    bool Connect();
    void Exchange(const std::vector<FleetNews>& news);
    void Take(const redisReply& entry);
    void Append(const std::vector<std::string>& command) const;
    Reply Answer();
    void NoteState(const std::string& fault);

    const RoomAddress _redis;
    const Login _login;
    const std::string _stream;

    std::unique_ptr<redisContext, Free> _line;
    int64_t _redisTime = 0;                 // milliseconds, by Redis's clock
    std::string _readUntil;                 // the number of the last news
    std::optional<std::string> _toldFault;  // in the log; empty: there was none

    std::atomic<bool> _isRefused = false;  // the last command, by Redis itself

    std::mutex _mutex;
    std::condition_variable _ending;
    bool _isEnding = false;
    std::vector<FleetNews> _toTell;
    std::vector<Heard> _heard;
    std::thread _thread;
};
