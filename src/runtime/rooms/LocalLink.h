// A line to a service of its own, inside the game.
#pragma once

#include "runtime/rooms/RoomLink.h"
#include "runtime/rooms/RoomService.h"

// Plays both ends: the game holds it as a RoomLink, while the service talks back through the
// private ServiceLines side.
class LocalLink : public RoomLink, private ServiceLines {
public:
    explicit LocalLink(const CallRules& calls);

    bool IsOpen() const override { return !_ended; }
    void Send(const RoomPacket& packet, bool isReliable) override;
    // Empties the queue as it hands it over, so each arrival is given once.
    std::vector<Arrival> Receive() override { return std::exchange(_arrivals, {}); }
    std::optional<RoomCause> Ended() const override { return _ended; }
    void Close() override { _ended = RoomCause::Asked; }

private:
    void Send(int line, const RoomPacket& packet, RoomOrder order) override;
    void Close(int line, RoomCause cause) override;

    RoomService _service;
    std::vector<Arrival> _arrivals;
    // Empty while the line is open; either Close sets it.
    std::optional<RoomCause> _ended;
};
