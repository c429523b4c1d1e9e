/*
 * Keeps what other servers told of their rooms and answers which server should get a player or a
 * new room. News enters through Take, which files rooms under their server and offers those with a
 * free seat. Offered rooms with equal lobby, maximum and properties share a Kind, and shelves list
 * the kinds by lobby and text property, so that Find tests kinds, not single rooms. Kinds point to
 * rooms and shelves to kinds, so a room must be withdrawn before it is erased or its told data
 * changes. Seats given away are counted here until the server's next news replaces the count.
 */
#include "runtime/rooms/RoomDirectory.h"

#include <set>

#include "runtime/rooms/RoomAddress.h"
#include "runtime/rooms/RoomMessages.h"

namespace {

constexpr size_t MostServers = 1000, MostRooms = 200000;
constexpr size_t LongestName = 64;

bool IsSound(const FleetRoom& room) {
    return !room.name.empty() && room.name.size() <= LongestName && room.lobby.size() <= LongestName &&
           room.state <= FleetRoom::OFFERED && room.maximum <= MostPlayers && room.players <= MostPlayers;
}

// The written bytes serve as the map key. Withdraw computes them again from room.told, which must
// still be what it was in Offer.
std::vector<uint8_t> KeyOf(const FleetRoom& room) {
    RoomWriter writer;
    writer.Write(room.lobby);
    writer.Write(room.maximum);
    writer.Write(room.properties);
    return *writer.Take();
}

// The zero bytes keep lobby "ab" with key "c" apart from lobby "a" with key "bc".
std::string ShelfOf(const std::string& lobby, const std::string& key = "", const std::string& text = "") {
    return lobby + '\0' + key + '\0' + text;
}

}  // namespace

// ---- news ----

void RoomDirectory::Take(const FleetNews& news, double toldAt) {
    if (!RoomAddress::Parse(news.server) || news.seats < 0) return;
    // At the limit only unknown servers are turned away; known ones can still tell news.
    if (!_servers.contains(news.server) && _servers.size() >= MostServers) return;
    Server& server = _servers[news.server];
    server.address = news.server;
    server.seats = news.seats;
    server.takesRooms = news.takesRooms;
    server.toldAt = toldAt;
    if (news.isWhole) {
        std::set<std::string_view> living;
        for (const FleetRoom& room : news.rooms) living.insert(room.name);
        std::vector<std::string> over;
        // Names are gathered first because Forget erases from the map that this loop walks.
        for (const auto& [name, room] : server.rooms)
            if (!living.contains(name)) over.push_back(name);
        for (const std::string& name : over) Forget(server, name);
    }
    for (const FleetRoom& room : news.rooms)
        if (IsSound(room)) Take(server, room);
}

void RoomDirectory::Take(Server& server, const FleetRoom& told) {
    if (told.state == FleetRoom::OVER) return Forget(server, told.name);
    auto known = server.rooms.find(told.name);
    if (known == server.rooms.end()) {
        if (_roomCount >= MostRooms) return;
        ++_roomCount;
        // Numbers only grow, so a lower one means an older room. The pointer to the server lasts
        // because a std::map does not move its entries.
        known = server.rooms.emplace(told.name, Room{{}, &server, ++_roomsHeardOf, 0}).first;
    }
    Room& room = known->second;
    // Find raises room.players but not told.players. If 3 were told and Find made it 4, the same
    // news again still differs and sets it back to 3.
    if (room.players == told.players && room.told == told) return;
    // This must come before told is replaced, or the old kind would not be found by its key.
    Withdraw(room);
    room.told = told;
    room.players = told.players;
    if (told.state == FleetRoom::OFFERED && room.players < told.maximum) Offer(room);
}

void RoomDirectory::Forget(Server& server, const std::string& name) {
    const auto room = server.rooms.find(name);
    if (room == server.rooms.end()) return;
    Withdraw(room->second);
    server.rooms.erase(room);
    --_roomCount;
}

void RoomDirectory::ForgetSilentSince(double time) {
    for (auto entry = _servers.begin(); entry != _servers.end();) {
        Server& server = entry->second;
        if (server.toldAt >= time) {
            ++entry;
            continue;
        }
        // Kinds hold pointers to these rooms, which the erase below destroys.
        for (auto& [name, room] : server.rooms) Withdraw(room);
        _roomCount -= server.rooms.size();
        entry = _servers.erase(entry);
    }
}

// ---- the rooms that newcomers can be sent to ----

void RoomDirectory::Offer(Room& room) {
    const auto [place, isNew] = _kinds.try_emplace(KeyOf(room.told));
    Kind& kind = place->second;
    if (isNew) {
        kind = {room.told.lobby, room.told.maximum, room.told.properties, {}};
        _shelves[ShelfOf(kind.lobby)].push_back(&kind);
        for (const auto& [key, value] : kind.properties)
            if (const auto* text = value.Find<std::string>())
                _shelves[ShelfOf(kind.lobby, key, *text)].push_back(&kind);
    }
    // Sorted by number, the first entry is the kind's oldest room. A room offered again keeps its
    // age.
    kind.rooms[room.number] = &room;
    room.kind = &kind;
}

void RoomDirectory::Withdraw(Room& room) {
    if (!room.kind) return;
    Kind& kind = *std::exchange(room.kind, nullptr);
    kind.rooms.erase(room.number);
    // A kind goes with its last room, first from the shelves, then from _kinds, which owns it.
    // Find relies on this when it takes the first room unchecked.
    if (!kind.rooms.empty()) return;
    const auto clear = [&](const std::string& name) {
        const auto shelf = _shelves.find(name);
        std::erase(shelf->second, &kind);
        if (shelf->second.empty()) _shelves.erase(shelf);
    };
    clear(ShelfOf(kind.lobby));
    for (const auto& [key, value] : kind.properties)
        if (const auto* text = value.Find<std::string>()) clear(ShelfOf(kind.lobby, key, *text));
    _kinds.erase(KeyOf(room.told));
}

// None, or the shortest list in which all that fit must be.
const RoomDirectory::Kinds* RoomDirectory::KindsFor(const std::string& lobby, const RoomFilter& filter) const {
    const auto find = [&](const std::string& name) {
        const auto shelf = _shelves.find(name);
        return shelf == _shelves.end() ? nullptr : &shelf->second;
    };
    const Kinds* shortest = find(ShelfOf(lobby));
    for (const auto& [key, text] : filter.Texts()) {
        const Kinds* shelf = find(ShelfOf(lobby, key, text));
        // A wanted text without a shelf means that no offered room has it. Otherwise, with 40
        // kinds in the lobby and 5 on a text's shelf, only the 5 need testing.
        if (!shelf || !shortest) return nullptr;
        if (shelf->size() < shortest->size()) shortest = shelf;
    }
    return shortest;
}

// ---- finding ----

std::string RoomDirectory::Find(const std::string& lobby, int maximum, const RoomFilter& filter) {
    const Kinds* kinds = KindsFor(lobby, filter);
    if (!kinds) return "";
    Room* oldest = nullptr;
    for (const Kind* kind : *kinds) {
        Room* room = kind->rooms.begin()->second;
        // Age is compared first, so that the costlier filter is spared for kinds that could not
        // win.
        const bool isOlder = !oldest || room->number < oldest->number;
        if (isOlder && kind->maximum == maximum && filter.Matches(kind->properties)) oldest = room;
    }
    if (!oldest) return "";
    // The seat is booked at once: a room told with 7 of 8 players now counts 8 and is withdrawn,
    // so the next caller is sent elsewhere.
    if (++oldest->players >= maximum) Withdraw(*oldest);
    return oldest->server->address;
}

std::string RoomDirectory::FindByName(const std::string& room) const {
    // This looks at all known rooms, also full ones and those not offered.
    for (const auto& [address, server] : _servers)
        if (server.rooms.contains(room)) return address;
    return "";
}

std::string RoomDirectory::FindEmptier(int seats, int newSeats) {
    Server* emptiest = nullptr;
    // With 10 seats of the caller's own and servers at 8 and 6, the one at 6 wins. If newSeats is
    // 4 it then counts 10, and the next such call picks the one at 8.
    for (auto& [address, server] : _servers)
        if (server.takesRooms && server.seats < (emptiest ? emptiest->seats : seats)) emptiest = &server;
    if (!emptiest) return "";
    emptiest->seats += newSeats;
    return emptiest->address;
}
