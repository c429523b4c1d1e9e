// One server's part in a fleet: it tells the others of its rooms and knows of theirs.
#pragma once

#include <set>

#include "runtime/rooms/Room.h"
#include "runtime/rooms/RoomDirectory.h"

class FleetMember {
public:
    FleetMember(Fleet& fleet, std::string address, const RoomLimits& limits);

    // Called often, with seconds from any beginning.
    void SetTime(double now);
    void Changed(const std::string& room, const std::string& lobby, const RoomEntry& entry);
    void Ended(const std::string& room);
    void Drain();
    bool IsDraining() const { return _isDraining; }

    // Another server's address, or empty when the room should arise here.
    std::string PlaceForRoom(int seats, bool wasSentHere);
    // That no other server of the fleet gives its rooms.
    std::string RoomName(int number) const;

    RoomDirectory others;

private:
    struct Own {
        FleetRoom told;
        int seats = 0;
    };

    void Hear();
    void Tell();
    bool TakesRooms() const { return !_isDraining && int(_rooms.size()) < _limits.rooms; }

    Fleet& _fleet;
    const std::string _address;
    const RoomLimits& _limits;
    double _now = 0, _exchangedAt, _toldAt, _toldWholeAt;
    bool _isDraining = false;
    std::map<std::string, Own> _rooms;
    std::set<std::string> _changed;  // rooms of which the others have not been told
    int _seats = 0;
};
