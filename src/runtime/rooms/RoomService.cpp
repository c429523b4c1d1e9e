/*
 * Turns client messages into lobby requests, room entries and room traffic. Receive checks size
 * and allowances, then Take lets On settle the service's own requests and passes the rest to the
 * client's room. A room answers through Hosted, which maps player numbers back to lines. _rooms
 * owns each room and _lobbies lists it for FindFor; LeaveRoom takes an empty room out of both.
 * Drop erases the client, so a reference to it must not be used afterwards. Rates and idle times
 * are measured against the time last given to SetTime.
 */
#include "runtime/rooms/RoomService.h"

#include "runtime/core/Log.h"
#include "runtime/rooms/RoomFilter.h"

using namespace ToService;
using namespace FromService;

namespace {

constexpr double Burst = 4;           // seconds' worth of messages that may come at once
// A guest's allowances fill at a quarter of the rate but up to the same height: at 40 messages per
// second both may save up 160, then a host goes on with 40 a second and a guest with 10.
constexpr double GuestShare = 0.25;   // of what a host may send
constexpr double FirstBurst = 0.125;  // seconds' worth for a guest who has just come
constexpr double RefusalsApart = 60;  // seconds between two lines in the log
constexpr uint16_t ScenesApart = 61;  // between the first scenes of two rooms, so that a late message fits only its own

}  // namespace

// A room with the lines of its players and its entry in the lobby.
class RoomService::Hosted : public RoomOutlet {
public:
    // Counting up before use makes the first number 1, since 0 means no room in Audience. The room
    // keeps to this object as its outlet, so a Hosted stays at one address, held by a unique_ptr.
    Hosted(RoomService& service, const Create& creation)
        : number(++service._roomsMade),
          name(creation.name),
          lobby(creation.lobby),
          room(creation, service._nextScene, service._calls, service._limits, *this),
          _service(service),
          _newcomers{double(service._limits.newcomersAtOnce), service._now} {}

    // While the room's Enter runs, the new player is not yet in lines, so what the room sends him
    // then goes to the entering line.
    void Send(int player, const RoomPacket& packet, RoomOrder order) override {
        const auto line = lines.find(player);
        _service._lines.Send(line == lines.end() ? entering : line->second, packet, order);
    }
    // Drop leads back through LeaveRoom to the room's Leave before this returns. The player must
    // be in lines, or at throws.
    void Kick(int player) override { _service.Drop(lines.at(player), RoomCause::Kicked); }
    void Changed(const RoomEntry& changed) override {
        entry = changed;
        if (_service._fleet) _service._fleet->Changed(name, lobby, entry);
    }
    // False when it is full, or too many have come of late.
    bool TakeNewcomer() {
        const RoomLimits& limits = _service._limits;
        // isFull is tested first, so a full room uses up none of its allowance for newcomers.
        return !entry.isFull && _newcomers.Take(1, limits.newcomersPerSecond, limits.newcomersAtOnce, _service._now);
    }

    const int number;
    const std::string name, lobby;
    RoomEntry entry;
    Room room;
    std::map<int, int> lines;  // by player
    int entering = 0;          // line of the player who is getting a number

private:
    RoomService& _service;
    Allowance _newcomers;
};

// The call rules and the lines are kept as references and must outlive the service; the limits are
// copied.
RoomService::RoomService(const CallRules& calls, const RoomLimits& limits, ServiceLines& lines, std::string region)
    : _calls(calls), _limits(limits), _lines(lines), _region(std::move(region)) {}
// Stands here because the unique_ptrs in _rooms can destroy a Hosted only where its type is
// complete.
RoomService::~RoomService() = default;

void RoomService::JoinFleet(Fleet& fleet, const std::string& address) {
    _fleet = std::make_unique<FleetMember>(fleet, address, _limits);
}

void RoomService::Drain() {
    // Without a fleet nothing happens and IsDraining stays false.
    if (_fleet) _fleet->Drain();
}

// ---- lines ----

void RoomService::Open(int line) {
    Client client(line);
    Refill(client);
    client.requests = {double(_limits.requestsAtOnce), _now};
    // Idle time starts with the line, so a client who never enters a room is dropped too.
    client.outsideSince = _now;
    _clients.insert_or_assign(line, std::move(client));
}

void RoomService::Closed(int line) {
    const auto found = _clients.find(line);
    // After a Drop the client is gone already, so a later call for the same line does nothing.
    if (found == _clients.end()) return;
    LeaveRoom(found->second);
    _clients.erase(line);
}

void RoomService::Drop(int line, RoomCause cause) {
    Closed(line);
    _lines.Close(line, cause);
}

void RoomService::SetTime(double now) {
    _now = now;
    if (_fleet) _fleet->SetTime(now);
    // However often this is called, the clients are searched at most once a second.
    if (now - _lastLookAtIdle < 1) return;
    _lastLookAtIdle = now;
    // Drop erases from _clients, which would break the loop over it, so the lines are gathered
    // first.
    std::vector<int> idle;
    for (const auto& [line, client] : _clients)
        if (!client.room && now - client.outsideSince > _limits.idleSeconds) idle.push_back(line);
    for (const int line : idle) Drop(line, RoomCause::Idle);
}

// Adds what has flowed in since filledAt, capped at most, then takes the amount if there is
// enough. With 2 left, 3 seconds gone, 1 per second and a most of 4, left becomes 4, and taking 1
// leaves 3. A refusal takes nothing but keeps what flowed in.
bool RoomService::Allowance::Take(double amount, double perSecond, double most, double now) {
    left = std::min(most, left + (now - std::exchange(filledAt, now)) * perSecond);
    if (left < amount) return false;
    left -= amount;
    return true;
}

void RoomService::Refill(Client& client) const {
    client.messages = client.surplus = {Burst * _limits.messagesPerSecond, _now};
    client.reliable = {Burst * _limits.reliablePerSecond, _now};
    client.bytes = {Burst * _limits.bytesPerSecond, _now};
}

// False when the message is over the limit. Unreliable ones that are too many are lost at first.
bool RoomService::TakeAllowance(Client& client, size_t size, bool isReliable) {
    const bool isHost = client.room && client.room->room.IsHost(client.number);
    // Refills once, when a guest is first seen to be host. Enter has already set the flag for one
    // who comes in as host, so he gets no refill.
    if (isHost && !std::exchange(client.isHost, true)) Refill(client);  // it may have to make the whole arena
    const auto take = [&](Allowance& allowance, double amount, double perSecond) {
        return allowance.Take(amount, isHost ? perSecond : perSecond * GuestShare, Burst * perSecond, _now);
    };
    // The tests stop at the first that fails, so a message beyond the message limit costs no
    // bytes.
    const bool isWithin = take(client.messages, 1, _limits.messagesPerSecond) &&
                          take(client.bytes, double(size), _limits.bytesPerSecond) &&
                          (!isReliable || take(client.reliable, 1, _limits.reliablePerSecond));
    // A reliable message over the limit ends the line at once. An unreliable one is only left out
    // while surplus, which is as large as the message allowance, still covers it.
    if (!isWithin && (isReliable || !take(client.surplus, 1, _limits.messagesPerSecond)))
        Drop(client.line, RoomCause::Flood);
    return isWithin;
}

void RoomService::Receive(int line, std::span<const uint8_t> bytes, bool isReliable) {
    const auto found = _clients.find(line);
    if (found == _clients.end()) return;
    Client& client = found->second;
    if (int(bytes.size()) > _limits.messageBytes) return Drop(line, RoomCause::Malformed);
    if (!TakeAllowance(client, bytes.size(), isReliable)) return;
    const int type = bytes.empty() ? 0 : bytes[0];
    // Take may drop the client, so from here on only line and the type read before are used.
    const RoomOutcome outcome = Take(client, bytes, isReliable);
    if (outcome == RoomOutcome::MALFORMED) return Drop(line, RoomCause::Malformed);
    if (outcome == RoomOutcome::REFUSED) NoteRefusal(type, line);
}

// Strangers must not fill the log.
void RoomService::NoteRefusal(int type, int line) {
    ++_refusals;
    if (_toldRefusals && _now - *_toldRefusals < RefusalsApart) return;
    _toldRefusals = _now;
    // The present refusal is not one of the others: after five silent ones and a sixth that is
    // told, _refusals is 6 and the log speaks of 5.
    const int others = std::exchange(_refusals, 0) - 1;
    Log::Info("Message " + std::to_string(type) + " of line " + std::to_string(line) + " was not allowed" +
              (others ? ", nor were " + std::to_string(others) + " others before" : ""));
}

RoomService::Audience RoomService::AudienceOf(int line) const {
    const auto client = _clients.find(line);
    // A client outside any room counts as room 0 with one player.
    if (client == _clients.end() || !client->second.room) return {};
    return {client->second.room->number, int(client->second.room->lines.size())};
}

// ---- messages ----

RoomOutcome RoomService::Take(Client& client, std::span<const uint8_t> bytes, bool isReliable) {
    // Until a Me has passed its checks, anything else ends the line.
    if (bytes.empty() || (!client.isIntroduced && bytes[0] != Me::Type)) return RoomOutcome::MALFORMED;
    const bool asksForRoom = bytes[0] == Find::Type || bytes[0] == Join::Type || bytes[0] == Create::Type;
    if (asksForRoom && !client.requests.Take(1, _limits.requestsPerSecond, _limits.requestsAtOnce, _now)) {
        // The client no longer exists after this, so the outcome is DONE, for which Receive does
        // nothing more.
        Drop(client.line, RoomCause::Flood);
        return RoomOutcome::DONE;
    }
    // Relies on the numbering of the types: the service's own go up to Leave, higher ones belong
    // to the room.
    if (bytes[0] <= Leave::Type)
        return TakeOneOf<Me, Lobby, Find, Join, Create, Leave>(
            bytes, isReliable, [&](const auto& message) { return On(client, message); });
    if (client.room) return client.room->room.Receive(client.number, bytes, isReliable);
    // Without a room, types up to Kick are refused and the line stays; higher ones end it.
    return bytes[0] <= Kick::Type ? RoomOutcome::REFUSED : RoomOutcome::MALFORMED;
}

RoomOutcome RoomService::On(Client& client, const Me& message) {
    client.nick = message.nick;
    client.properties.Merge(message.changed);
    // The limits are tested on the merged table, since small changes add up over many messages.
    // The merge need not be undone, because MALFORMED ends the line.
    if (!IsName(message.nick) || int(client.properties.Count()) > _limits.playerKeys ||
        int(WireSize(client.properties)) > _limits.playerBytes)
        return RoomOutcome::MALFORMED;
    // Only the first Me is answered with Ready; later ones just change the player.
    if (!std::exchange(client.isIntroduced, true)) Answer(client, Ready{_region});
    if (client.room) client.room->room.ChangePlayer(client.number, message);
    return RoomOutcome::DONE;
}

// The lobby is not remembered: Find and Create each name their own.
RoomOutcome RoomService::On(Client& client, const Lobby& message) {
    if (!IsName(message.lobby)) return RoomOutcome::MALFORMED;
    if (client.room) return RoomOutcome::REFUSED;
    Answer(client, InLobby{message.lobby});
    return RoomOutcome::DONE;
}

RoomOutcome RoomService::On(Client& client, const Find& message) {
    if (!IsName(message.lobby) || int(message.filter.size()) > _limits.filterBytes) return RoomOutcome::MALFORMED;
    if (client.room) return RoomOutcome::REFUSED;
    // None once the request has been moved MostMoves times, so it cannot wander between servers
    // without end.
    FleetMember* fleet = FleetFor(message);
    // The own rooms first: the way to others takes time.
    for (const RoomFilter& filter : RoomFilter::ParseChain(message.filter)) {
        if (Hosted* room = FindFor(message, filter)) {
            Enter(client, *room);
            return RoomOutcome::DONE;
        }
        // Each filter is tried here and in the fleet before the next one, so a room elsewhere that
        // fits an earlier filter wins over one here that fits only a later.
        if (fleet && Move(client, fleet->others.Find(message.lobby, message.maximum, filter))) return RoomOutcome::DONE;
    }
    client.soughtInVain = message;
    return Fail(client, Find::Type, RoomFailure::NONE_MATCHES, "No room matches");
}

// Picks the oldest fitting room. TakeNewcomer stands last because it uses up allowance: only a
// room that fits in all else pays, and the caller is expected to let the client enter.
RoomService::Hosted* RoomService::FindFor(const Find& message, const RoomFilter& filter) {
    const auto lobby = _lobbies.find(message.lobby);
    if (lobby == _lobbies.end() || IsDraining()) return nullptr;
    for (Hosted* room : lobby->second) {
        const RoomEntry& entry = room->entry;
        if (entry.isVisible && entry.isOpen && entry.maximum == message.maximum && filter.Matches(entry.properties) &&
            room->TakeNewcomer())
            return room;
    }
    return nullptr;
}

// Neither isVisible nor draining is tested, so a hidden room, or one on a draining server, can
// still be entered by its name.
RoomOutcome RoomService::On(Client& client, const Join& message) {
    if (!IsName(message.name)) return RoomOutcome::MALFORMED;
    if (client.room) return RoomOutcome::REFUSED;
    const auto found = _rooms.find(message.name);
    FleetMember* fleet = FleetFor(message);
    if (found == _rooms.end() && fleet && Move(client, fleet->others.FindByName(message.name)))
        return RoomOutcome::DONE;
    if (found == _rooms.end()) return Fail(client, Join::Type, RoomFailure::UNKNOWN, "There is no room of that name");
    const RoomEntry& entry = found->second->entry;
    if (!entry.isOpen) return Fail(client, Join::Type, RoomFailure::CLOSED, "The room is closed");
    // Also false when there are places left but too many have come of late; the player gets the
    // same answer.
    if (!found->second->TakeNewcomer()) return Fail(client, Join::Type, RoomFailure::FULL, "The room is full");
    Enter(client, *found->second);
    return RoomOutcome::DONE;
}

RoomOutcome RoomService::On(Client& client, const Create& message) {
    const bool isWithin =
        IsName(message.lobby) && IsName(message.name) && message.maximum >= 1 && message.maximum <= MostPlayers &&
        int(message.properties.Count()) <= _limits.roomKeys && int(message.lobbyKeys.size()) <= _limits.lobbyKeys &&
        int(message.sought.size()) <= _limits.filterBytes && int(WireSize(message.properties)) <= _limits.roomBytes;
    if (!isWithin) return RoomOutcome::MALFORMED;
    if (client.room) return RoomOutcome::REFUSED;
    // Of those who look at the same time nobody finds a room: they meet in the one that the first of them makes.
    auto sought = std::exchange(client.soughtInVain, {});
    // A search given in the request goes before the remembered one. That one has just been
    // cleared, so it serves for a single Create.
    if (!message.sought.empty()) sought = Find{message.lobby, message.maximum, message.sought};
    const bool isOpenToAll = message.name.empty() && message.flags & IS_VISIBLE && message.flags & IS_OPEN;
    if (sought && isOpenToAll && message.lobby == sought->lobby && message.maximum == sought->maximum)
        for (const RoomFilter& filter : RoomFilter::ParseChain(sought->filter))
            if (Hosted* room = FindFor(*sought, filter)) {
                Enter(client, *room);
                return RoomOutcome::DONE;
            }
    Create creation = message;
    // Only a missing name is made up, and again until it is free here: if a player has chosen
    // "Room 1", the first unnamed room becomes "Room 2".
    while (creation.name.empty() || (message.name.empty() && _rooms.contains(creation.name)))
        creation.name = _fleet ? _fleet->RoomName(++_roomsNamed) : "Room " + std::to_string(++_roomsNamed);
    // Names are unique across the fleet, because Join looks for a room by name alone.
    if (_rooms.contains(creation.name) || (_fleet && !_fleet->others.FindByName(creation.name).empty()))
        return Fail(client, Create::Type, RoomFailure::NAME_IN_USE, "There is a room of that name already");
    FleetMember* fleet = FleetFor(message);
    if (fleet && Move(client, fleet->PlaceForRoom(message.maximum, message.moves > 0))) return RoomOutcome::DONE;
    // No other server takes the room and this one may not: the line is closed with the cause
    // instead of a Failed.
    if (IsDraining() || int(_rooms.size()) >= _limits.rooms) {
        Drop(client.line, IsDraining() ? RoomCause::ServerClosed : RoomCause::Full);
        return RoomOutcome::DONE;
    }
    auto& room = _rooms[creation.name] = std::make_unique<Hosted>(*this, creation);
    _lobbies[creation.lobby].push_back(room.get());
    // Moves on only after the constructor has read it, so the rooms start with 1, 62, 123 and so
    // on.
    _nextScene += ScenesApart;
    Enter(client, *room);
    return RoomOutcome::DONE;
}

RoomOutcome RoomService::On(Client& client, const Leave&) {
    LeaveRoom(client);
    return RoomOutcome::DONE;
}

// The client is only told the address; its line here stays open and counts as idle in time.
bool RoomService::Move(const Client& client, const std::string& address) {
    if (!address.empty()) Answer(client, Moved{address});
    return !address.empty();
}

RoomOutcome RoomService::Fail(const Client& client, uint8_t request, RoomFailure code, const std::string& message) {
    Answer(client, Failed{request, uint8_t(code), message});
    return RoomOutcome::DONE;
}

// ---- rooms ----

void RoomService::Enter(Client& client, Hosted& room) {
    // Must be set before the room's Enter, which may send to the player before his number is in
    // lines.
    room.entering = client.line;
    client.number = room.room.Enter(client.nick, client.properties);
    room.lines[client.number] = client.line;
    client.room = &room;
    client.isHost = room.room.IsHost(client.number);
    if (client.isHost) return;
    // So nobody gains by leaving and coming again, on whatever line.
    client.reliable.left = std::min(client.reliable.left, FirstBurst * _limits.reliablePerSecond);
    // With 8000 bytes per second at most 1000 are left to a guest at first; one who has less keeps
    // that.
    client.bytes.left = std::min(client.bytes.left, FirstBurst * _limits.bytesPerSecond);
}

void RoomService::LeaveRoom(Client& client) {
    if (!client.room) return;
    // Cleared first, so a further call for this client while the room's Leave runs returns at
    // once.
    Hosted& room = *std::exchange(client.room, nullptr);
    client.outsideSince = _now;
    room.lines.erase(client.number);
    room.room.Leave(client.number);
    if (!room.room.IsEmpty()) return;
    auto& lobby = _lobbies[room.lobby];
    std::erase(lobby, &room);
    if (lobby.empty()) _lobbies.erase(room.lobby);
    if (_fleet) _fleet->Ended(room.name);
    // The name is copied because the original lies in the room that erase destroys.
    _rooms.erase(std::string(room.name));
}
