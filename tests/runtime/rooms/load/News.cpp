// What a large fleet costs each of its servers, with ten thousand rooms that come and go as players make them do: a real
// room server and a real Redis among many servers that only tell their news. Then how long a search takes there.
//
//     fleet_news [SERVERS [ROOMS OF EACH [SECONDS FOR WHICH A ROOM TAKES NEWCOMERS]]]
#include <iostream>
#include <random>
#include <thread>

#include "../../../Programs.h"
#include "../TestRedis.h"
#include "ProcessUse.h"
#include "runtime/core/Game.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/EnetLink.h"
#include "runtime/rooms/FleetMember.h"
#include "runtime/rooms/RoamingLink.h"
#include "runtime/rooms/SteadyTime.h"
#include "runtime/rooms/redis/RedisFleet.h"

namespace {

// Seats is the size of a told room, of the host's room and of the room that a search asks for, so
// they must stay one number.
constexpr int Threads = 2, Seats = 16;
// By default 100 servers of 100 rooms end and replace about 10000 / 240 = 42 rooms a second, and
// with 5 seconds of gathering some 10000 * 5 / 240 = 208 are open at a time.
constexpr double RoomLife = 240;                                                // seconds
// Processor time is read in clock ticks, far coarser than one search, so the fruitless ones are
// many and the total is divided.
constexpr int MeasuredSeconds = 20, Searches = 200, FruitlessSearches = 20000;  // these look at the most rooms

// Tells of rooms that are not there. Each gathers players, is shut, and ends.
class ToldServer {
public:
    // The number seeds the random generator, so each server has rooms of its own that are the same
    // in the next run.
    ToldServer(const TestRedis& redis, int number, int rooms, double gathering)
        : _gathering(gathering),
          _random(uint32_t(number)),
          _fleet({"127.0.0.1", uint16_t(redis.port)}, *RedisFleet::Login::FromEnvironment(), RoomConnectNumber(1)),
          _member(_fleet, "told" + ToText(number) + ".example:47800", _limits),
          _rooms(size_t(rooms)) {
        // Ages are spread over a whole life, or all rooms would end in the same moment. Names stay
        // empty, by which Age knows that a room has not been told of yet.
        for (Room& room : _rooms) room.age = Between(0, RoomLife);
    }

    // The first call only sets the clock: _now was 0, so passed equals now and no room ages. If it
    // comes at 1000, the next at 1000.02 ages each room by 0.02. Calls for one server must come
    // from one thread, as nothing here is locked.
    void SetTime(double now) {
        const double passed = now - std::exchange(_now, now);
        if (passed < now)
            for (Room& room : _rooms) Age(room, passed);
        _member.SetTime(now);
    }

private:
    // The entry is kept as it was last told, so that Age can see whether there is anything new to
    // tell.
    struct Room {
        double age;
        std::string name;
        RoomEntry entry;
    };

    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(_random); }
    // Moves one room on: replaces it when its life is over, works out its players from its age,
    // and tells the member only of changes.
    void Age(Room& room, double seconds) {
        room.age += seconds;
        if (room.age > RoomLife || room.name.empty()) {
            // A room without a name was never announced, so there is no end to tell.
            if (!room.name.empty()) _member.Ended(room.name);
            // What is over the limit is kept, 240.02 becoming 0.02, so the rooms stay spread. A
            // first room, younger than RoomLife, keeps the age it drew.
            room.age = std::fmod(room.age, RoomLife);
            room.name = _member.RoomName(++_roomsMade);
            room.entry = {};
            room.entry.maximum = Seats;
            room.entry.properties = {{"C0", 0},
                                     {"C1", std::string("BattleRoyale")},
                                     {"C2", "Sea_Arena_" + ToText(int(Between(0, 10)))},
                                     {"C3", int(Between(100, 500))}};
        }
        // Grows evenly while the room gathers: with 5 seconds, age 0 gives 1 player, 2.5 gives 9,
        // and from about 4.7 on it is full at 16.
        const int players = std::min(Seats, 1 + int(room.age / _gathering * Seats));
        // The comparison with < binds first, so this asks whether isOpen still says what the age
        // says. A full room is told of once more when it shuts, which makes at most 17 tellings in
        // a life.
        if (players == room.entry.players && room.entry.isOpen == room.age < _gathering) return;
        room.entry.players = players;
        room.entry.isVisible = room.entry.isOpen = room.age < _gathering;
        _member.Changed(room.name, "Ranked", room.entry);
    }

    // Seconds for which a room is open. Ages are divided by it, so it must be above 0.
    const double _gathering;
    std::mt19937 _random;
    // Declared before _member, as is _fleet: both are handed to its constructor and so must be
    // built first and destroyed last.
    const RoomLimits _limits;
    RedisFleet _fleet;
    FleetMember _member;
    std::vector<Room> _rooms;
    // Counts on through all rooms of this server, so that a successor never gets the number of a
    // room that has ended.
    int _roomsMade = 0;
    double _now = 0;
};

// The limits on requests, messages and bytes are set so high that the measurements meet the
// server's work and not its brakes. The port comes before the process, whose arguments use it.
struct RealServer {
    explicit RealServer(const TestRedis& redis)
        : port(ToText(FreePort())),
          process({PathOf("room_server"), "--port", port, "--fleet", redis.Address(), "--address", "127.0.0.1:" + port,
                   "--requests-per-second", "1000000", "--requests-at-once", "1000000", "--messages-per-second",
                   "1000000", "--reliable-per-second", "1000000", "--bytes-per-second", "1000000000",
                   "--newcomers-at-once", "1000000"}) {
        process.Hear();
    }
    const std::string port;
    Process process;
};

class Client {
public:
    // Returns once the server has answered Ready, so whoever has a Client can send requests at
    // once and connecting stays out of the measured times.
    explicit Client(const RealServer& server)
        : _link(RoomAddress::ParseList("127.0.0.1:" + server.port, 1), [](const RoomAddress& address) {
              return std::make_unique<EnetLink>(address.host, address.port, RoomConnectNumber(1), 5000);
          }) {
        while (!_link.IsOpen()) Hear();
        Say(ToService::Me{"searcher", {}});
        Until<FromService::Ready>();
    }
    void Say(const auto& message) {
        _link.Send(Pack(message), true);
        _link.Flush();
    }
    // False when the answer is another one.
    template <class Message>
    bool Until() {
        // Other messages are passed over, and so is what came in the same batch after the answer.
        // There is no time limit: it waits until the wanted message or a Failed arrives.
        while (true)
            for (const auto& arrival : Hear()) {
                // Asked first, so that waiting for Failed itself, as MeasureWork does, gives true.
                if (Unpack<Message>(*arrival.packet)) return true;
                if (Unpack<FromService::Failed>(*arrival.packet)) return false;
            }
    }

private:
    std::vector<RoomLink::Arrival> Hear() {
        // Keeps the wait from taking a whole processor from the programs being measured, yet is
        // short beside the milliseconds that are printed.
        usleep(50);
        return _link.Receive();
    }
    RoamingLink _link;
};

// Joins three filters with semicolons, each wider in C3 than the one before: skill 300 gives 275
// to 325, then 200 to 400, then 100 to 500.
ToService::Find Search(const std::string& sea, int skill) {
    const std::string filter = "C0 = 0 AND C1 = 'BattleRoyale' AND C2 = '" + sea + "' AND C3 ";
    std::string chain;
    for (const int around : {25, 100, 200})
        chain += (chain.empty() ? "" : ";") + filter + Format("BETWEEN {0} AND {1}", skill - around, skill + around);
    return {"Ranked", Seats, chain};
}

// Takes the difference of two readings, so what was used before does not count; memory is simply
// that of the second. The share is of one processor and can pass 100% with several threads.
void MeasureNews(const Process& process, const char* what) {
    const ProcessUse before(process);
    std::this_thread::sleep_for(std::chrono::seconds(MeasuredSeconds));
    const ProcessUse after(process);
    std::printf(
        "%-22s %5.2f%% of a processor, %4.0f KB/s in, %4.1f KB/s out, %lld MB\n", what,
        (after.seconds - before.seconds) / MeasuredSeconds * 100, double(after.in - before.in) / MeasuredSeconds / 1024,
        double(after.out - before.out) / MeasuredSeconds / 1024, static_cast<long long>(after.kilobytes / 1024));
    std::fflush(stdout);
}

// From the request at one server to the place in a room of the other.
void MeasureSearches(const RealServer& server, const RealServer& other) {
    Client host(other);
    // Sent on to the end, it stays where it was made.
    host.Say(ToService::Create{
        .lobby = "Ranked",
        .maximum = Seats,
        .properties = {{"C0", 0}, {"C1", std::string("BattleRoyale")}, {"C2", std::string("Home")}, {"C3", 300}},
        .lobbyKeys = {"C0", "C1", "C2", "C3"},
        .moves = MostMoves});
    host.Until<FromService::Entered>();
    // The searches go to the other server, which needs a moment to hear of the new room. No told
    // room has the sea "Home", so they can match nothing else.
    std::this_thread::sleep_for(std::chrono::seconds(1));
    std::vector<double> times;
    for (int i = 0; i < Searches; ++i) {
        // A new client each time, so that each search begins at the same server wherever the last
        // one ended.
        Client client(server);
        const double begin = SteadyNow();
        client.Say(Search("Home", 300));
        if (client.Until<FromService::Entered>()) times.push_back((SteadyNow() - begin) * 1000);
        // Gives the seat back: with the host inside 15 are left, and 200 searches would soon fill
        // them. The pause lets the message arrive before the client goes.
        client.Say(ToService::Leave{});
        usleep(20000);
    }
    std::sort(times.begin(), times.end());
    // Must come before the median and back(), which need at least one time.
    if (times.empty()) return void(std::cout << "No search led to a room\n");
    std::printf("%zu of %d searches led to the other server: median %.1f ms, slowest %.1f ms\n", times.size(), Searches,
                times[times.size() / 2], times.back());
}

// Each search is answered before the next is sent, so the time divided by their number is the wait
// for one. The processor's share includes whatever else the server does meanwhile, such as taking
// in news.
void MeasureWork(const RealServer& server, const char* what, const ToService::Find& search) {
    Client client(server);
    const ProcessUse before(server.process);
    const double begin = SteadyNow();
    for (int i = 0; i < FruitlessSearches; ++i) {
        client.Say(search);
        client.Until<FromService::Failed>();
    }
    const double seconds = SteadyNow() - begin;
    std::printf("%s: %.3f ms of the server's processor, %.2f ms till the answer\n", what,
                (ProcessUse(server.process).seconds - before.seconds) / FruitlessSearches * 1000,
                seconds / FruitlessSearches * 1000);
    std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
    const int servers = count > 1 ? std::stoi(arguments[1]) : 100, rooms = count > 2 ? std::stoi(arguments[2]) : 100;
    const double gathering = count > 3 ? std::stod(arguments[3]) : 5;
    const auto realTime = Game::RealTime();
    TestRedis redis;
    const RealServer server(redis), other(redis);
    MeasureNews(server.process, "among 2 servers:");
    // Skill 1000 reaches down to 800 at the widest, while told rooms lie between 100 and 499, so
    // all three filters are tried in vain. The same search is repeated at the end among all rooms,
    // for comparison.
    MeasureWork(server, "a search without rooms", Search("Sea_Arena_3", 1000));
    std::vector<std::unique_ptr<ToldServer>> told;
    for (int i = 0; i < servers; ++i) told.push_back(std::make_unique<ToldServer>(redis, i, rooms, gathering));
    std::atomic<bool> isEnding = false;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < Threads; ++thread)
        threads.emplace_back([&, thread] {
            // Thread 0 takes servers 0, 2, 4 and so on, thread 1 the odd ones, so no server is
            // touched by two threads. The vector must not change while they run.
            for (; !isEnding; usleep(20000))
                for (size_t i = size_t(thread); i < told.size(); i += Threads) told[i]->SetTime(SteadyNow());
        });
    // Lets the flood of first announcements pass, so that the steady state is measured.
    std::this_thread::sleep_for(std::chrono::seconds(10));
    MeasureNews(server.process, "with all the others:");
    MeasureNews(redis.Server(), "Redis:");
    MeasureSearches(server, other);
    MeasureWork(server, "a search among all rooms", Search("Sea_Arena_3", 1000));
    isEnding = true;
    // The threads use told and isEnding by reference, so they must have ended before those go.
    for (std::thread& thread : threads) thread.join();
}
