// What a room service puts up with.
#pragma once

#include "runtime/core/Describe.h"

struct RoomLimits {
    DESCRIBED(RoomLimits)

    int connections = 4000, connectionsOfAddress = 256, rooms = 1000;
    int messageBytes = 32 * 1024, nameBytes = 64, filterBytes = 1024, arguments = 16;
    int roomKeys = 64, roomBytes = 8 * 1024;
    int lobbyKeys = 8;  // that filters see; all rooms of a lobby are searched
    int playerKeys = 32, playerBytes = 4 * 1024;
    int cacheEntries = 10000, cacheBytes = 1024 * 1024;  // of each room
    // Of each host; other players, who have one ship to tell of, may send a quarter in the long run. Four seconds' worth
    // may come at once. Everybody in the room gets it, so it is what the slowest line can take and twice what a full
    // match needs.
    int messagesPerSecond = 600, reliablePerSecond = 300, bytesPerSecond = 64 * 1024;
    int newcomersPerSecond = 4, newcomersAtOnce = 32;                    // of each room: all others hear of them
    int requestsPerSecond = 2, requestsAtOnce = 10;                      // to find, join or create rooms
    int idleSeconds = 120;                                               // outside a room
    int lineBytes = 4 * 1024 * 1024, allLinesBytes = 512 * 1024 * 1024;  // sent and not yet acknowledged

    // For the service inside the game, whose only client is the game itself.
    static RoomLimits None();
};
