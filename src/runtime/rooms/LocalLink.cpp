/*
 * Joins a client to a room service in the same process: sending calls the service directly, and
 * its packets queue up until the client receives them.
 */
#include "runtime/rooms/LocalLink.h"

constexpr int OnlyLine = 1;

LocalLink::LocalLink(const CallRules& calls) : _service(calls, RoomLimits::None(), *this, "local") {
    _service.Open(OnlyLine);
}

void LocalLink::Send(const RoomPacket& packet, bool isReliable) { _service.Receive(OnlyLine, *packet, isReliable); }
void LocalLink::Send(int, const RoomPacket& packet, RoomOrder order) {
    _arrivals.push_back({packet, order.IsReliable()});
}
void LocalLink::Close(int, RoomCause cause) { _ended = cause; }
