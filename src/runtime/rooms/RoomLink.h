// The game's line to a room service, wherever that runs.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/rooms/RoomMessages.h"

class RoomLink {
public:
    struct Arrival {
        RoomPacket packet;
        bool isReliable;
    };

    virtual ~RoomLink() = default;

    virtual bool IsOpen() const = 0;  // messages can be sent
    virtual void Send(const RoomPacket& packet, bool isReliable) = 0;
    // Puts on the way what was sent.
    virtual void Flush() {}
    // What has come since the last time.
    virtual std::vector<Arrival> Receive() = 0;
    // Why the line is no more; none while it is being made or open.
    virtual std::optional<RoomCause> Ended() const = 0;
    // Called now and then by work that leaves no time for Receive.
    virtual void KeepAlive() {}

    // Ends the line from this side. What was sent still goes out, if Receive is called until Ended answers.
    virtual void Close() = 0;

    virtual int PingMs() const { return 0; }
    virtual std::string Address() const { return ""; }
};
