// The room server: lobbies and rooms for players on many machines.
#include <csignal>
#include <iostream>

#include "net/calls/CallTable.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/RoomServer.h"

namespace {

volatile std::sig_atomic_t isEnding = 0;

constexpr int LongestWait = 50;  // milliseconds

struct Options {
    DESCRIBED(Options)

    int port = 47800, gameVersion = 1;
    std::string region;
};
DESCRIBE(Options, void, port, gameVersion, region)

// "gameVersion" is written as --game-version.
std::string Spelled(const std::string& member) {
    std::string option = "--";
    for (const char letter : member) {
        if (std::isupper(uint8_t(letter))) option += '-';
        option += char(std::tolower(uint8_t(letter)));
    }
    return option;
}

void PrintHelp(std::initializer_list<Place> places) {
    std::cout << "room_server [OPTION VALUE]...\n\nOptions and their defaults:\n";
    for (const Place& place : places)
        for (const Member& member : place.type->Members())
            std::cout << "  " << Spelled(member.Name()) << " " << member.Get(place).Text() << "\n";
}

// False for an unknown option or a value that does not fit.
bool Set(Place place, const std::string& option, const std::string& text) {
    for (const Member& member : place.type->Members()) {
        if (Spelled(member.Name()) != option) continue;
        if (member.Type().GetKind() == Type::Kind::TEXT) return member.Set(place, text);
        const auto number = TryParse<int>(text);
        return number && *number >= 0 && member.Set(place, *number);
    }
    return false;
}

}  // namespace

int main(int count, char** arguments) {
    Options options;
    RoomLimits limits;
    const auto places = {Place{&TypeOf<Options>(), &options}, Place{&TypeOf<RoomLimits>(), &limits}};
    for (int i = 1; i < count; i += 2) {
        const std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        const auto isSet = [&](const Place& place) { return Set(place, option, value); };
        if (std::any_of(places.begin(), places.end(), isSet)) continue;
        PrintHelp(places);
        return option == "--help" ? 0 : 2;
    }

    for (const int signal : {SIGTERM, SIGINT}) std::signal(signal, [](int) { isEnding = 1; });
    RoomServer server(CallTable(), limits, uint16_t(options.gameVersion), options.region);
    if (options.port > 65535 || !server.Open(uint16_t(options.port))) {
        std::cerr << "Port " << options.port << " cannot be used\n";
        return 1;
    }
    std::cout << "Rooms for version " << options.gameVersion << " on port " << options.port << std::endl;
    while (!isEnding) server.Serve(LongestWait);
    server.Close();
}
