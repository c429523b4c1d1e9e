// Where a room server is reached.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct RoomAddress {
    std::string host;  // name or number of the machine
    uint16_t port = 0;

    // Reads "host:port", whoever wrote it; the port may be missing where there is a usual one.
    static std::optional<RoomAddress> Parse(std::string_view text, uint16_t usualPort = 0);
    // Those that are well formed, of a list with blanks between them.
    static std::vector<RoomAddress> ParseList(std::string_view text, uint16_t usualPort);
    std::string Text() const { return host + ":" + std::to_string(port); }
};
