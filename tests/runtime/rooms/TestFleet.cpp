/*
 * Runs simulated players on a few threads against real room server processes that share one Redis.
 * Each thread makes its own sailors and calls Work on them in turn, so a sailor's own state needs
 * no lock. What sailors share lies in the fleet: figures, faults and the list of servers under one
 * mutex, places and flags as atomics. A sailor opens a link, introduces itself, searches, makes a
 * room if none is found, plays, and then searches again over the same link or a new one. On the
 * way it notes faults, which the fleet counts by their text.
 */
#include "TestFleet.h"
#include "../../Programs.h"

#include <random>

#include "runtime/core/Game.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/EnetLink.h"
#include "runtime/rooms/RoamingLink.h"
#include "runtime/rooms/SteadyTime.h"

using namespace ToService;
using namespace FromService;

namespace {

constexpr size_t Threads = 4;
// Find and Create both name this lobby, so players search where they make their rooms.
constexpr const char* Waters = "Ranked";
constexpr int MostPlayersOfMatch = 16;
constexpr float LongestSearch = 15, LongestSilence = 15;  // seconds
constexpr float LongestGhost = 20;  // seconds for which a room may hold a player who is gone without a word
constexpr int LineTimeout = 5000;   // milliseconds
// Lead sends this call with a running number, and the others check by it that nothing is missing
// and that the host still talks.
const std::string HostCall = "MessageReceive_GameManagerAny_ResetChest";
const std::string Home = "home:1";  // what listens tells that it takes nobody

// The lowest bit is set so that no room gives 0, which in _places means that a player is in no
// room.
size_t SumOf(const std::string& room) { return std::hash<std::string>()(room) | 1; }

}  // namespace

// ---- one player ----

class TestFleet::Sailor {
public:
    // The seed is the player's number, so its draws repeat from run to run. The first departures
    // are spread over the gathering time.
    Sailor(TestFleet& fleet, size_t number)
        : _fleet(fleet),
          _number(number),
          _random(uint32_t(number)),
          _next(SteadyNow() + Between(0, fleet._options.gatheringSeconds)) {}

    // One step of a player, called again and again by its thread and never waiting. The time is
    // taken once, so all decisions of a step agree on it.
    void Work(double now) {
        _now = now;
        // Links that were closed must still be received from until they report their end. What
        // arrives on them is dropped.
        std::erase_if(_old, [](const auto& link) {
            link->Receive();
            return link->Ended().has_value();
        });
        if (!_link) return Embark();
        for (const auto& arrival : _link->Receive()) {
            if (!_link) return;
            // Each type in this list needs an overload of On below.
            TakeOneOf<Failed, Entered, PlayerEntered, PlayerLeft, RoomChanged, Called>(
                *arrival.packet, arrival.isReliable, [this](const auto& message) {
                    On(message);
                    return RoomOutcome::DONE;
                });
        }
        // Looked at after the arrivals, so what came before the loss still counts.
        if (const auto cause = _link->Ended()) return Lose(*cause);
        if (!_link->IsOpen()) return;
        // Embark clears the flag, so Me goes out once on each link and before the first search.
        if (!std::exchange(_isIntroduced, true)) Send(Me{NameOf(_number), {}});
        // A _searchedAt of 0 means that no search is running. Without a room a player therefore
        // waits for _next, searches, or waits for the answer.
        if (_room) Play();
        else if (_searchedAt == 0 && now >= _next) Search();
        else if (_searchedAt > 0 && now - _searchedAt > LongestSearch) {
            Fault("a search has no answer");
            Part();
        }
        // Search, Play and the branch above may have parted with the link.
        if (_link) _link->Flush();
    }
    bool IsHome() const { return !_link && _old.empty(); }

private:
    // A missedSince of 0 means that the member was in the room at the last look.
    struct Member {
        std::string name;
        double missedSince = 0;
    };
    // On(Entered) fills this by position up to nextLook, so the order of the fields must match the
    // list there.
    struct Joined {
        std::string name, server;
        int own, host;
        uint16_t scene;
        uint8_t flags;
        std::map<int, Member> members;
        std::map<int, int> told;  // last numbers, by player
        // All on the clock of Work. The fields with next hold the moment from which something is
        // due.
        double since, heardAt, leavesAt, nextCall, nextTold, nextLook;
        int lastTold = 0;
    };

    // The number must stay last, because LookForGhosts reads it back from the name.
    static std::string NameOf(size_t number) { return "sailor " + ToText(number); }
    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(_random); }
    // With 5 seas, players 2, 7 and 12 share "Sea 2" and can meet, while others do not match their
    // filter.
    std::string Sea() const { return "Sea " + ToText(int(_number) % _fleet._options.seas); }
    // Gives 100 to 499, the same in each run, with neighbours far apart: player 1 has 100 + 7919 %
    // 400 = 419, player 2 has 338.
    int Skill() const { return 100 + int(_number * 7919 % 400); }
    void Send(const auto& message, bool isReliable = true) { _link->Send(Pack(message), isReliable); }
    void Fault(const std::string& text) { _fleet.NoteFault(text); }

    void Embark() {
        // Once all are going home no new link is made, which is how a player stays away.
        if (_now < _next || _fleet._areGoingHome) return;
        _link = std::make_unique<RoamingLink>(_fleet.Addresses(), [](const RoomAddress& server) {
            return std::make_unique<EnetLink>(server.host, server.port, RoomConnectNumber(1), LineTimeout);
        });
        _isIntroduced = false;
        // A link may have gone in the middle of a search. Were the old time kept, the new link
        // would wait for an answer to a question it never sent.
        _searchedAt = 0;
    }

    // As the game does: others of about the same skill first.
    void Search() {
        if (_fleet._areGoingHome) return Part();
        // Three filters joined by semicolons, from narrow to wide. For a skill of 419 they ask for
        // 394 to 444, then 319 to 519, then 0 and above, each within the player's sea. C0 = 0
        // leaves out matches that have begun, since Lead sets it to 1.
        const std::string place = "C0 = 0 AND C2 = '" + Sea() + "' AND C3 ";
        std::string chain;
        for (const int around : {25, 100})
            chain += place + Format("BETWEEN {0} AND {1};", Skill() - around, Skill() + around);
        _searchedAt = _now;
        // Kept for NoteSearch, which compares it with the server on which the room was found.
        _begunAt = _link->Address();
        _isMaking = false;
        Send(Find{Waters, MostPlayersOfMatch, chain + place + ">= 0"});
    }
    // A failed Find is an ordinary answer and leads to a room of one's own. Its properties are
    // those that Search filters by, so the next player of the same sea can find it. _searchedAt
    // stays, so the time noted covers both search and making.
    void On(const Failed& message) {
        if (message.request != Find::Type) return Fault("no room could be made");
        _isMaking = true;
        Send(Create{.lobby = Waters,
                    .maximum = MostPlayersOfMatch,
                    .properties = {{"C0", 0}, {"C1", std::string("BattleRoyale")}, {"C2", Sea()}, {"C3", Skill()}},
                    .lobbyKeys = {"C0", "C1", "C2", "C3"}});
    }

    // Checks that the room fits what Search asked for, and then enters it even if a fault was
    // noted.
    void On(const Entered& message) {
        if (_room) Fault("a player entered a second room");
        const auto* sea = message.properties.Find<std::string>("C2");
        const auto* begun = message.properties.Find<int>("C0");
        if (!sea || *sea != Sea() || !begun || *begun != 0) Fault("a player got into a wrong room");
        if (message.players.size() > message.maximum) Fault("a player got into a full room");
        if (!(message.flags & IS_OPEN)) Fault("a player got into a closed room");
        const double length = _fleet._options.matchSeconds;
        // The list follows the fields of Joined. The first call and the first look get random
        // delays within a second, so players who enter together do not act in step.
        _room = {message.room,
                 _link->Address(),
                 message.own,
                 message.host,
                 message.scene,
                 message.flags,
                 {},
                 {},
                 _now,
                 _now,
                 _now + Between(length / 2, length),
                 _now + Between(0, 1),
                 _now,
                 _now + Between(0, 1)};
        for (const auto& player : message.players) _room->members[player.number] = {player.nick};
        // Tells the other threads where this player is. ForgetRoom takes back both this and the
        // count.
        _fleet._places[_number] = SumOf(message.room);
        ++_fleet._inRooms;
        NoteSearch();
    }
    // Needs _room, whose server decides between here and elsewhere, so it comes last in
    // On(Entered). Setting _searchedAt to 0 ends the search.
    void NoteSearch() {
        std::lock_guard lock(_fleet._mutex);
        Figures& figures = _fleet._figures;
        auto& kind = _isMaking ? figures.made : _begunAt == _room->server ? figures.here : figures.elsewhere;
        kind.push_back(float(SteadyNow() - std::exchange(_searchedAt, 0)) * 1000);
    }
    void On(const PlayerEntered& message) {
        if (_room) _room->members[message.player.number] = {message.player.nick};
    }
    // The message also names the host from now on. If that is this player, the next Play calls
    // Lead.
    void On(const PlayerLeft& message) {
        if (!_room) return;
        _room->members.erase(message.player);
        _room->host = message.host;
    }
    void On(const RoomChanged& message) {
        if (_room) _room->flags = message.flags;
    }
    // The first number of a sender is taken as it is, since a player may enter in the middle of a
    // match. After that each must be one higher: after 7, a 9 is a fault, but it is stored, so a
    // following 10 is not a second one. Numbers are kept by sender because a new host counts from
    // 1 again.
    void On(const Called& message) {
        if (!_room || message.name != HostCall) return;
        const int number = *message.arguments.front().Find<int>();
        const auto [last, isNew] = _room->told.try_emplace(message.sender, number);
        if (!isNew && number != last->second + 1) Fault("a player missed what the host told");
        last->second = number;
        _room->heardAt = _now;
    }

    void Play() {
        // GoOn clears _room, so nothing below may run after it.
        if (_now >= _room->leavesAt || _fleet._areGoingHome) return GoOn();
        if (_now >= _room->nextCall) {
            // Counted from now and not from the time that was due, so a late step sends one call
            // and no burst. At 2 messages a second the next is due in 0.5 seconds.
            _room->nextCall = _now + 1 / _fleet._options.messagesPerSecond;
            // Sent unreliably. A lost one is no fault, as On(Called) passes over this name.
            Send(Call{_room->scene,
                      1,
                      uint8_t(CallTarget::OTHERS),
                      "MessageReceive_CustomMessage",
                      {0, std::vector<uint8_t>(50)}},
                 false);
        }
        if (_room->own == _room->host) Lead();
        else if (_now - std::max(_room->heardAt, _room->since) > LongestSilence) {
            Fault("a match stands still");
            // Starts the wait anew, so a lasting silence is noted every 15 seconds and not at
            // every step.
            _room->heardAt = _now;
        }
        if (_now >= _room->nextLook) LookForGhosts();
    }
    void Lead() {
        // The host's calls go to the others, so it keeps its own silence clock fresh.
        _room->heardAt = _now;
        if (_now >= _room->nextTold) {
            _room->nextTold = _now + 1;
            // Goes reliably, which is what lets the receivers treat a gap in the numbers as a
            // fault.
            Send(Call{_room->scene, 1, uint8_t(CallTarget::OTHERS), HostCall, {++_room->lastTold}});
        }
        // The match begins when the room is full, or when this host has itself been in it for the
        // gathering time, even with one member.
        const bool isFull = _room->members.size() >= size_t(MostPlayersOfMatch);
        if (!(_room->flags & IS_OPEN) || (!isFull && _now - _room->since < _fleet._options.gatheringSeconds)) return;
        // Cleared here at once, without waiting for the server's answer. Otherwise the next step
        // would begin and count the same match again.
        _room->flags = 0;
        Send(SetRoom{.which = SETS_VISIBLE | SETS_OPEN, .flags = 0, .changed = {{"C0", 1}}});
        std::lock_guard lock(_fleet._mutex);
        ++_fleet._figures.matches;
        _fleet._figures.matchPlayers += int(_room->members.size());
    }
    // Members who are somewhere else, or nowhere.
    void LookForGhosts() {
        _room->nextLook = _now + 1;
        const size_t here = SumOf(_room->name);
        for (auto& [number, member] : _room->members) {
            // NameOf(0) without its digit has the length of the prefix, 7, so "sailor 42" gives
            // 42.
            const size_t sailor = size_t(std::stoi(member.name.substr(NameOf(0).size() - 1)));
            // One look at the right place clears the suspicion. A member must be missed for more
            // than 20 seconds in a row, since a server may take a while to notice a player who
            // went without a word.
            if (_fleet._places[sailor] == here) member.missedSince = 0;
            else if (member.missedSince == 0) member.missedSince = _now;
            else if (_now - member.missedSince > LongestGhost) {
                Fault("a room holds a player who is not there");
                member.missedSince = _now;
            }
        }
    }

    // To the next match, over the same line or a new one.
    void GoOn() {
        // Messages of the old room that still arrive find _room empty and are ignored.
        ForgetRoom();
        _next = _now + Between(0, 3);
        // About three in ten take a new link. The others leave the room and search again over this
        // one.
        if (_fleet._areGoingHome || Between(0, 1) < 0.3) return Part();
        Send(Leave{});
    }
    // Does nothing without a room, so _inRooms goes down once for each room left, whether by GoOn
    // or Lose.
    void ForgetRoom() {
        if (!_room) return;
        _room.reset();
        _fleet._places[_number] = 0;
        --_fleet._inRooms;
    }
    // Leaves _link empty, so callers must not use it afterwards. Work receives from the closed
    // link until it ends, and Embark makes the next.
    void Part() {
        _link->Close();
        _old.push_back(std::move(_link));
    }
    void Lose(RoomCause cause) {
        // Must come before ForgetRoom, which drops the server's address. A loss is no fault
        // outside a room or on a server marked as gone.
        if (_room && _fleet.IsLiving(_room->server))
            Fault("a match on a living server lost a player: " + ToText(cause));
        ForgetRoom();
        _link.reset();
        _next = _now + Between(0, 1);
    }

    TestFleet& _fleet;
    const size_t _number;
    // Must be declared before _next, whose first value is drawn from it.
    std::mt19937 _random;
    double _now = 0, _next, _searchedAt = 0;
    std::string _begunAt;  // the server that was asked first
    std::unique_ptr<RoomLink> _link;
    std::vector<std::unique_ptr<RoomLink>> _old;
    bool _isIntroduced = false, _isMaking = false;
    std::optional<Joined> _room;
};

// ---- the fleet ----

TestFleet::TestFleet(int servers, SailorsOptions options)
    : _options(options), _realTime(Game::RealTime()), _places(size_t(options.players)) {
    // The servers come before the crews, because sailors ask for addresses at their first step.
    for (int i = 0; i < servers; ++i) Open();
    // Reads the login that the constructor of TestRedis put into the environment. The member redis
    // is built before this body runs.
    _listener = std::make_unique<RedisFleet>(RoomAddress{"127.0.0.1", uint16_t(redis.port)},
                                             *RedisFleet::Login::FromEnvironment(), RoomConnectNumber(1));
    // Last, since the threads use the other members at once.
    for (size_t crew = 0; crew < Threads; ++crew) _crews.emplace_back([this, crew] { Sail(crew); });
}

TestFleet::~TestFleet() {
    // The crews hold references to this fleet, so they must be joined before its members are
    // destroyed.
    _isEnding = true;
    for (std::thread& crew : _crews) crew.join();
}

void TestFleet::Sail(size_t crew) {
    std::vector<std::unique_ptr<Sailor>> sailors;
    // Deals out the players in steps of Threads: crew 1 has 1, 5, 9 and so on. No player belongs
    // to two threads.
    for (size_t number = crew; number < _places.size(); number += Threads)
        sailors.push_back(std::make_unique<Sailor>(*this, number));
    while (!_isEnding) {
        for (const auto& sailor : sailors) sailor->Work(SteadyNow());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

void TestFleet::Open() {
    auto server = std::make_unique<OneServer>();
    const std::string port = ToText(FreePort());
    server->address = "127.0.0.1:" + port;
    server->process = std::make_unique<Process>(
        std::vector<std::string>{PathOf("room_server"), "--port", port, "--fleet", redis.Address(), "--address",
                                 server->address, "--connections-of-address", "4000"});
    server->process->Hear();
    // Locked just for adding the finished entry, so sailors can read addresses while the process
    // starts. Entries are never removed, so a server's place stays valid.
    std::lock_guard lock(_mutex);
    _servers.push_back(std::move(server));
}

void TestFleet::Kill(size_t server) {
    // Marked before the process ends, or players who lose their link at that moment would note a
    // fault.
    _servers[server]->isLiving = false;
    _servers[server]->process->End();
}
// The server still counts as living until HasEnded finds it gone, so a match that it drops while
// stopping is a fault.
void TestFleet::Drain(size_t server) { _servers[server]->process->Signal(SIGTERM); }

bool TestFleet::HasEnded(size_t server) {
    if (_servers[server]->process->IsRunning()) return false;
    _servers[server]->isLiving = false;
    return true;
}

// Takes the mutex, as NoteFault does, and the mutex is not recursive: neither may be called with
// it held.
bool TestFleet::IsLiving(const std::string& address) const {
    std::lock_guard lock(_mutex);
    return std::any_of(_servers.begin(), _servers.end(),
                       [&](const auto& server) { return server->isLiving && server->address == address; });
}
// Players know all addresses, also of servers that are gone.
std::vector<RoomAddress> TestFleet::Addresses() const {
    std::lock_guard lock(_mutex);
    std::vector<RoomAddress> addresses;
    for (const auto& server : _servers) addresses.push_back(*RoomAddress::Parse(server->address));
    return addresses;
}

// Sets just the flag. Players in a room leave at their next step, and those with a search under
// way first wait for its answer or its time limit.
void TestFleet::SendHome() { _areGoingHome = true; }

TestFleet::Figures TestFleet::TakeFigures() {
    std::lock_guard lock(_mutex);
    // Empties the figures, so each call covers the time since the last one.
    return std::exchange(_figures, {});
}
void TestFleet::NoteFault(const std::string& text) {
    std::lock_guard lock(_mutex);
    ++_faults[text];
}
std::string TestFleet::Faults() {
    std::lock_guard lock(_mutex);
    std::string all;
    for (const auto& [text, count] : _faults) all += ToText(count) + " times: " + text + "\n";
    return all;
}

TestFleet::News TestFleet::Told() {
    constexpr double LongestQuiet = 5;
    _listener->Tell({.server = Home});
    for (const auto& [news, age] : _listener->Hear()) {
        // Less the age of the news, so this is when it was told and not when it was read.
        _heardAt[news.server] = SteadyNow() - age;
        // News that is not whole refreshes the time above but leaves the stored rooms and seats
        // alone.
        if (news.isWhole) _whole[news.server] = news;
    }
    News told;
    for (const auto& [address, news] : _whole) {
        // A server silent for more than 5 seconds is left out of the sums but stays stored, and
        // counts again when it is heard.
        if (SteadyNow() - _heardAt[address] > LongestQuiet) continue;
        ++told.servers;
        told.rooms += int(news.rooms.size());
        told.seats += news.seats;
    }
    return told;
}
