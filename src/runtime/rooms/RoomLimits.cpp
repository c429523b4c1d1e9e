/*
 * Describes the fields of RoomLimits and uses that description to build limits set as high as an
 * int goes.
 */
#include "runtime/rooms/RoomLimits.h"

#include <limits>

DESCRIBE(RoomLimits, void, connections, connectionsOfAddress, rooms, messageBytes, nameBytes, filterBytes, arguments,
         roomKeys, roomBytes, lobbyKeys, playerKeys, playerBytes, cacheEntries, cacheBytes, messagesPerSecond,
         reliablePerSecond, bytesPerSecond, newcomersPerSecond, newcomersAtOnce, requestsPerSecond, requestsAtOnce,
         idleSeconds, lineBytes, allLinesBytes)

RoomLimits RoomLimits::None() {
    RoomLimits limits;
    // A field left out of the list above would keep its default here, such as 1000 for rooms.
    for (const Member& member : TypeOf<RoomLimits>().Members())
        member.Set({&TypeOf<RoomLimits>(), &limits}, std::numeric_limits<int>::max());
    return limits;
}
