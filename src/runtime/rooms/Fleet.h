// What the room servers of a fleet tell each other, and the way that it takes.
#pragma once

#include "runtime/rooms/RoomWire.h"

struct FleetRoom {
    enum State : uint8_t { OVER, SHUT, OFFERED };

    std::string name{};
    uint8_t state = OVER;
    // Only while newcomers can be sent there:
    uint8_t players = 0, maximum = 0;
    std::string lobby{};
    RoomTable properties{};  // those shown to filters
    WIRE_FIELDS(name, state, players, maximum, lobby, properties)
    bool operator==(const FleetRoom&) const = default;
};
template <>
struct WireCount<FleetRoom> {
    using Type = uint16_t;
};

struct FleetNews {
    static constexpr uint8_t Type = 1;
    std::string server{};  // its address
    int32_t seats = 0;     // taken, or kept for those who may still come
    bool takesRooms = false;
    bool isWhole = false;  // rooms that are not named are over
    std::vector<FleetRoom> rooms{};
    WIRE_FIELDS(server, seats, takesRooms, isWhole, rooms)
};

class Fleet {
public:
    struct Heard {
        FleetNews news;
        double age;  // seconds
    };

    virtual ~Fleet() = default;
    // Neither waits. What cannot be told now is lost: whole news follow soon.
    virtual void Tell(FleetNews news) = 0;
    // From all servers since the last time, this one included, in the order that is the same for all.
    virtual std::vector<Heard> Hear() = 0;
};
