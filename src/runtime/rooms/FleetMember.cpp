/*
 * Tells a fleet about this server's rooms and finds places for rooms on the other servers.
 * Changed, Ended and Drain record what is new and gather the names in _changed; SetTime passes
 * them on and takes in the others' news. _seats is the sum over the own rooms and must change
 * along with them.
 */
#include "runtime/rooms/FleetMember.h"

#include <fmt/format.h>

namespace {

constexpr double NewsApart = 0.1, SignsOfLifeApart = 1, WholeNewsApart = 3, LongestSilence = 5;  // seconds
constexpr size_t LongestProperties = 1024;  // bytes; all servers keep them

}  // namespace

// The times lie in the past so that the first SetTime, even at 0, exchanges at once and tells
// whole news.
FleetMember::FleetMember(Fleet& fleet, std::string address, const RoomLimits& limits)
    : _fleet(fleet),
      _address(std::move(address)),
      _limits(limits),
      _exchangedAt(-NewsApart),
      _toldAt(-SignsOfLifeApart),
      _toldWholeAt(-WholeNewsApart) {}

void FleetMember::SetTime(double now) {
    _now = now;
    if (now - _exchangedAt < NewsApart) return;
    _exchangedAt = now;
    if (!_changed.empty() || now - _toldAt >= SignsOfLifeApart) Tell();
    Hear();
}

void FleetMember::Hear() {
    for (const auto& [news, age] : _fleet.Hear())
        if (news.server != _address) others.Take(news, _now - age);
    others.ForgetSilentSince(_now - LongestSilence);
}

void FleetMember::Tell() {
    _toldAt = _now;
    FleetNews news{_address, _seats, TakesRooms(), _now - _toldWholeAt >= WholeNewsApart, {}};
    if (news.isWhole) {
        _toldWholeAt = _now;
        for (const auto& [name, room] : _rooms) news.rooms.push_back(room.told);
    } else
        for (const std::string& name : _changed) {
            const auto own = _rooms.find(name);
            // A changed room that is gone goes out as OVER, the default state.
            news.rooms.push_back(own == _rooms.end() ? FleetRoom{.name = name} : own->second.told);
        }
    _changed.clear();
    _fleet.Tell(std::move(news));
}

// ---- the own rooms ----

void FleetMember::Changed(const std::string& name, const std::string& lobby, const RoomEntry& entry) {
    FleetRoom told{.name = name, .state = FleetRoom::SHUT};
    const bool isOffered = entry.isVisible && entry.isOpen && !entry.isFull && !_isDraining;
    // A room with larger properties is told as SHUT, even when it is open.
    if (isOffered && WireSize(entry.properties) <= LongestProperties)
        told = {name, FleetRoom::OFFERED, uint8_t(entry.players), uint8_t(entry.maximum), lobby, entry.properties};
    Own& own = _rooms[name];
    _seats -= own.seats;
    // An open room keeps all its places: with 3 players of 8 it counts 8, once closed only 3.
    own.seats = entry.isOpen ? std::max(entry.maximum, entry.players) : entry.players;
    _seats += own.seats;
    // The others have counted those whom they sent, and must hear when they did not stay.
    if (told.state == FleetRoom::SHUT && own.told == told) return;
    own.told = std::move(told);
    _changed.insert(name);
}

void FleetMember::Ended(const std::string& name) {
    const auto own = _rooms.find(name);
    if (own == _rooms.end()) return;
    _seats -= own->second.seats;
    // The name alone stays in _changed, from which Tell sees that the room is over.
    _rooms.erase(own);
    _changed.insert(name);
}

void FleetMember::Drain() {
    // This stays set, so a later Changed cannot offer a room again.
    _isDraining = true;
    for (auto& [name, room] : _rooms)
        if (room.told.state == FleetRoom::OFFERED) {
            room.told = {.name = name, .state = FleetRoom::SHUT};
            _changed.insert(name);
        }
}

std::string FleetMember::PlaceForRoom(int seats, bool wasSentHere) {
    if (!TakesRooms()) return others.FindEmptier(std::numeric_limits<int>::max(), seats);
    // A room that was sent here stays, or servers could pass it on without end.
    return wasSentHere ? "" : others.FindEmptier(_seats, seats);
}

// The hash of the address keeps equal numbers on different servers apart, as long as the hashes
// differ.
std::string FleetMember::RoomName(int number) const {
    return fmt::format("Room {:08x}-{}", uint32_t(std::hash<std::string>()(_address)), number);
}
