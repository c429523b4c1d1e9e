// How many full rooms one server process carries: rooms of 16 players, each sending 7 unreliable messages of 100 bytes
// a second, are added until the slowest message takes longer than 20 ms. Beside them there can be rooms whose players
// send as much as they may.
//
//     room_load [MOST ROOMS [TALKATIVE ROOMS]]
#include <atomic>
#include <chrono>
#include <cstring>
#include <iostream>
#include <mutex>
#include <thread>

#include "../../../Programs.h"
#include "ProcessUse.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/EnetLink.h"

using Clock = std::chrono::steady_clock;

namespace {

constexpr int PlayersOfRoom = 16, RoomsOfStep = 20, Threads = 4;
constexpr int MessageBytes = 100;
// Whole division gives 142857 microseconds here and 7142 below, so a talkative player sends about
// twenty times as often.
constexpr auto SendingInterval = std::chrono::microseconds(1000000 / 7);
constexpr auto TalkativeInterval = std::chrono::microseconds(1000000 / 140);
constexpr int StepSeconds = 5;
constexpr int SlowestAllowed = 20;  // milliseconds
constexpr int Port = 47899;

// Steady time, which can be compared because sender and receiver run in this same process.
int64_t Microseconds() {
    return std::chrono::duration_cast<std::chrono::microseconds>(Clock::now().time_since_epoch()).count();
}

// sent counts calls, while microseconds gets one entry for each receiver, so one call in a full
// room can add 15.
struct Delays {
    std::vector<int> microseconds;
    int64_t sent = 0;
};

// Enters its room and talks from then on.
class Player {
public:
    // The first sendings are spread over one interval: place 8 of 16 starts half an interval after
    // place 0.
    Player(int room, int place, std::chrono::microseconds interval)
        : _room("Room of " + ToText(room)),
          _isFirst(place == 0),
          _interval(interval),
          _link("127.0.0.1", Port, RoomConnectNumber(1), 10000),
          _nextSending(Clock::now() + interval * place / PlayersOfRoom) {}

    bool IsIn() const { return _scene.has_value(); }

    void Work(Delays& delays) {
        for (const auto& [packet, isReliable] : _link.Receive()) {
            if (const auto called = Unpack<FromService::Called>(*packet)) Note(*called, delays);
            else if (const auto entered = Unpack<FromService::Entered>(*packet)) _scene = entered->scene;
        }
        if (!_link.IsOpen()) return;
        // Entering waits for an open link and happens once. Talking waits for the scene that
        // Entered brings.
        if (!std::exchange(_isIntroduced, true)) Enter();
        while (_scene && Clock::now() >= _nextSending) Talk(delays);
        _link.Flush();
    }

private:
    // Join names a room that must already exist, so AddRooms brings in place 0 of each room first.
    void Enter() {
        Send(ToService::Me{"load", {}});
        if (_isFirst) Send(ToService::Create{.name = _room});
        else Send(ToService::Join{_room});
    }

    void Talk(Delays& delays) {
        // Moves on from the planned time, and Work repeats Talk until it has caught up. A player
        // three intervals late sends three calls at once, which keeps the rate.
        _nextSending += _interval;
        ++delays.sent;
        ToService::Call call{*_scene, 1, uint8_t(CallTarget::OTHERS), "MessageReceive_CustomMessage", {0, {}}};
        const int64_t now = Microseconds();
        // The call is first packed with just the 8 bytes of the time, to learn its size, and then
        // filled up. If that comes to 70 bytes, the array grows to 8 + 100 - 70 = 38. The short
        // form may not exceed 108 bytes, or the unsigned size would wrap.
        std::vector<uint8_t> bytes(sizeof now);
        std::memcpy(bytes.data(), &now, sizeof now);
        call.arguments[1] = bytes;
        bytes.resize(bytes.size() + MessageBytes - Pack(call)->size());
        call.arguments[1] = bytes;
        Send(call, false);
    }

    // Expects the time of sending at the front of the second argument, as Talk puts it there. The
    // bytes are copied out because they need not be aligned for an int64_t.
    static void Note(const FromService::Called& called, Delays& delays) {
        int64_t sentAt;
        std::memcpy(&sentAt, called.arguments[1].Find<std::vector<uint8_t>>()->data(), sizeof sentAt);
        delays.microseconds.push_back(int(Microseconds() - sentAt));
    }

    void Send(const auto& message, bool isReliable = true) { _link.Send(Pack(message), isReliable); }

    const std::string _room;
    const bool _isFirst;
    const std::chrono::microseconds _interval;
    EnetLink _link;
    // May lie in the past, since it runs from construction and not from entering.
    Clock::time_point _nextSending;
    bool _isIntroduced = false;
    std::optional<uint16_t> _scene;
};

// Some of the players, in a thread of their own.
struct Crew {
    // Guards players and delays, which the crew's thread and the main thread both use.
    std::mutex mutex;
    std::vector<std::unique_ptr<Player>> players;
    Delays delays;

    void Work(const std::atomic<bool>& isEnding) {
        while (!isEnding) {
            {
                // The lock ends before the pause below, which gives Add, IsIn and Take their
                // chance.
                std::lock_guard lock(mutex);
                for (const auto& player : players) player->Work(delays);
            }
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    }
    void Add(int room, int place, std::chrono::microseconds interval) {
        // Made before locking, so building the link does not hold up the players already at work.
        auto player = std::make_unique<Player>(room, place, interval);
        std::lock_guard lock(mutex);
        players.push_back(std::move(player));
    }
    bool IsIn() {
        std::lock_guard lock(mutex);
        // True for a crew without players, so AddRooms also succeeds when there are no talkative
        // rooms.
        return std::all_of(players.begin(), players.end(), [](const auto& player) { return player->IsIn(); });
    }
    Delays Take() {
        std::lock_guard lock(mutex);
        return std::exchange(delays, {});
    }
};

using Crews = std::array<Crew, Threads>;

bool WaitUntilIn(Crews& crews) {
    // Waits 600 times 50 ms, about 30 seconds, for all players of these crews, earlier ones
    // included.
    for (int i = 0; i < 600; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        if (std::all_of(crews.begin(), crews.end(), [](Crew& crew) { return crew.IsIn(); })) return true;
    }
    return false;
}

// Whoever makes a room must be there before the others come.
bool AddRooms(Crews& crews, int first, int count, std::chrono::microseconds interval) {
    // The first round adds place 0 of each room, the second places 1 to 15, and each waits until
    // all are in.
    for (const int firstPlace : {0, 1}) {
        // Talkative rooms count from below zero, as -3, -2, -1, so their names differ from those
        // of the measured rooms. The crew is chosen by the absolute number, which keeps a room's
        // players in one thread.
        for (int room = first; room < first + count; ++room)
            for (int place = firstPlace; place < (firstPlace ? PlayersOfRoom : 1); ++place)
                crews[size_t(std::abs(room)) % Threads].Add(room, place, interval);
        if (WaitUntilIn(crews)) continue;
        std::cerr << "Not all players could enter\n";
        return false;
    }
    return true;
}

}  // namespace

int main(int count, char** arguments) {
    const int mostRooms = count > 1 ? std::stoi(arguments[1]) : 200;
    const int talkativeRooms = count > 2 ? std::stoi(arguments[2]) : 0;
    Process server({PathOf("room_server"), "--port", ToText(Port), "--connections-of-address", "4000"});
    std::cout << server.Hear() << "\n"
              << "rooms players delivered/s  lost   median     99%  slowest  processor  memory\n";

    // Kept apart, so the delays of talkative players stay out of the figures although they load
    // the same server.
    Crews crews, talkative;
    std::atomic<bool> isEnding = false;
    std::vector<std::thread> threads;
    for (Crews* all : {&crews, &talkative})
        for (Crew& crew : *all) threads.emplace_back([&] { crew.Work(isEnding); });
    // On failure the loop below is skipped, but the threads are still joined.
    if (!AddRooms(talkative, -talkativeRooms, talkativeRooms, TalkativeInterval)) isEnding = true;

    int slowest = 0;
    for (int rooms = 0; !isEnding && rooms < mostRooms && slowest <= SlowestAllowed * 1000;) {
        if (!AddRooms(crews, rooms, RoomsOfStep, SendingInterval)) break;
        rooms += RoomsOfStep;
        // Throws away what was measured while players entered and caught up on their sendings.
        for (Crew& crew : crews) crew.Take();
        const ProcessUse before(server);
        std::this_thread::sleep_for(std::chrono::seconds(StepSeconds));
        const ProcessUse after(server);
        Delays all;
        for (Crew& crew : crews) {
            // Emptied right after the interval, so the figures cover about the same five seconds
            // as the two readings of the process.
            const Delays delays = crew.Take();
            all.sent += delays.sent;
            all.microseconds.insert(all.microseconds.end(), delays.microseconds.begin(), delays.microseconds.end());
        }
        std::sort(all.microseconds.begin(), all.microseconds.end());
        const size_t delivered = all.microseconds.size();
        const auto milliseconds = [&](double part) {
            return all.microseconds[size_t(double(delivered - 1) * part)] / 1000.0;
        };
        slowest = all.microseconds.back();
        // Each call should reach 15 others: of 1000 sent, 14850 deliveries mean 1.0% lost. The
        // processor share is of one core, so 2.5 seconds used in 5 show as 50%.
        std::printf("%5d %7d %11zu %4.1f%% %5.1f ms %4.1f ms %5.1f ms %8.0f%%  %3lld MB\n", rooms,
                    rooms * PlayersOfRoom, delivered / StepSeconds,
                    100 - 100.0 * double(delivered) / double(all.sent * (PlayersOfRoom - 1)), milliseconds(0.5),
                    milliseconds(0.99), milliseconds(1), (after.seconds - before.seconds) / StepSeconds * 100,
                    static_cast<long long>(after.kilobytes / 1024));
        std::fflush(stdout);
    }
    isEnding = true;
    // The threads use crews, talkative and isEnding by reference, so they must end before main
    // returns.
    for (auto& thread : threads) thread.join();
}
