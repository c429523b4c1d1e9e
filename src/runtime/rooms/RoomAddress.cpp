/*
 * Turns text into server addresses: Parse gives nothing unless host and port are both well formed,
 * and ParseList keeps the good parts of a list and logs the others.
 */
#include "runtime/rooms/RoomAddress.h"

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

namespace {

constexpr size_t LongestHost = 253, LongestPort = 5;

bool IsHostLetter(char c) { return std::isalnum(uint8_t(c)) || c == '.' || c == '-' || c == '_'; }
bool IsDigit(char c) { return std::isdigit(uint8_t(c)); }

}  // namespace

std::optional<RoomAddress> RoomAddress::Parse(std::string_view text, uint16_t usualPort) {
    const size_t colon = std::min(text.find(':'), text.size());
    const std::string_view host = text.substr(0, colon), port = text.substr(std::min(colon + 1, text.size()));
    if (host.empty() || host.size() > LongestHost || !std::isalnum(uint8_t(host.front())) ||
        !std::all_of(host.begin(), host.end(), IsHostLetter))
        return std::nullopt;
    // Only a text without a colon gets the usual port. "one:" has an empty port, which reads as 0
    // below and is refused.
    if (colon == text.size())
        return usualPort ? std::optional(RoomAddress{std::string(host), usualPort}) : std::nullopt;
    // A second colon lands in the port and is refused here as no digit. The length limit keeps the
    // number small enough for an int.
    if (port.size() > LongestPort || !std::all_of(port.begin(), port.end(), IsDigit)) return std::nullopt;
    const int number = TryParse<int>(port).value_or(0);
    if (number < 1 || number > 65535) return std::nullopt;
    return RoomAddress{std::string(host), uint16_t(number)};
}

std::vector<RoomAddress> RoomAddress::ParseList(std::string_view text, uint16_t usualPort) {
    std::vector<RoomAddress> addresses;
    for (const std::string& part : Split(text, ' '))
        if (const auto address = Parse(part, usualPort)) addresses.push_back(*address);
        else if (!part.empty()) Log::Error("\"" + part + "\" is no address of a server, as \"one.example:47801\" is");
    return addresses;
}
