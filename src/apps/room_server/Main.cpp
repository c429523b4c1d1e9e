// The room server: lobbies and rooms for players on many machines.
#include <csignal>
#include <iostream>

#include "net/calls/CallTable.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/RoomServer.h"
#include "runtime/rooms/SteadyTime.h"
#include "runtime/rooms/redis/RedisFleet.h"

namespace {

volatile std::sig_atomic_t askedToEnd = 0;  // how often

constexpr int LongestWait = 50;         // milliseconds
constexpr double LongestFarewell = 10;  // seconds after the last match, in which players find their next server

struct Options {
    DESCRIBED(Options)

    int port = 47800, gameVersion = 1;
    std::string region;
    std::string fleet, address;  // "redis://host:port"; where players and the other servers reach this one, "host:port"
};
DESCRIBE(Options, void, port, gameVersion, region, fleet, address)

// "gameVersion" is written as --game-version.
std::string Spelled(const std::string& member) {
    std::string option = "--";
    for (const char letter : member) {
        if (std::isupper(uint8_t(letter))) option += '-';
        option += char(std::tolower(uint8_t(letter)));
    }
    return option;
}

constexpr const char* FleetHelp =
    "A server joins a fleet with --fleet redis://HOST:PORT --address HOST:PORT, the second its own. When it is told\n"
    "to stop, it takes no new rooms and ends after its last match; told twice, it ends at once.\n"
    "Redis's password stands in the environment: ROOM_FLEET_PASSWORD, and ROOM_FLEET_USER for another user than\n"
    "\"default\". That user needs: ~rooms:* +time +xadd +xread +pexpire\n";

void PrintHelp() {
    std::cout << "room_server [OPTION VALUE]...\n\nOptions and their defaults:\n";
    Options options;
    RoomLimits limits;
    for (const Place& place : {Place{&TypeOf<Options>(), &options}, Place{&TypeOf<RoomLimits>(), &limits}})
        for (const Member& member : place.type->Members())
            std::cout << "  " << Spelled(member.Name()) << " " << member.Get(place).Text() << "\n";
    std::cout << "\n" << FleetHelp;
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

// None when something is missing. Nothing of what was written is shown: it might hold a password.
std::unique_ptr<RedisFleet> OpenFleet(const Options& options) {
    constexpr std::string_view scheme = "redis://";
    const auto redis = options.fleet.starts_with(scheme) ? RoomAddress::Parse(options.fleet.substr(scheme.size()), 6379)
                                                         : std::nullopt;
    const auto login = RedisFleet::Login::FromEnvironment();
    if (!redis || !login || !RoomAddress::Parse(options.address)) return nullptr;
    return std::make_unique<RedisFleet>(*redis, *login, RoomConnectNumber(uint16_t(options.gameVersion)));
}

// Takes no new rooms until its last match is over, unless it is asked again.
void Drain(RoomServer& server) {
    server.Drain();
    while (askedToEnd < 2 && server.RoomCount() > 0) server.Serve(LongestWait);
    const double end = SteadyNow() + LongestFarewell;
    while (askedToEnd < 2 && server.ClientCount() > 0 && SteadyNow() < end) server.Serve(LongestWait);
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
        PrintHelp();
        if (option == "--help") return 0;
        std::cerr << "\nThis option is unknown, or its value does not fit: " << option.substr(0, option.find('='))
                  << "\n";
        return 2;
    }

    std::signal(SIGPIPE, SIG_IGN);  // whoever reads the log may be gone
    for (const int signal : {SIGTERM, SIGINT}) std::signal(signal, [](int) { askedToEnd = askedToEnd + 1; });
    std::unique_ptr<RedisFleet> fleet;
    if (!options.fleet.empty()) {
        fleet = OpenFleet(options);
        if (!fleet) return std::cerr << FleetHelp, 2;
        if (const auto fault = fleet->FindFault(options.address))
            return std::cerr << "This server cannot join the fleet: " << *fault << "\n", 1;
    }
    RoomServer server(CallTable(), limits, uint16_t(options.gameVersion), options.region);
    if (options.port > 65535 || !server.Open(uint16_t(options.port))) {
        std::cerr << "Port " << options.port << " cannot be used\n";
        return 1;
    }
    if (fleet) server.JoinFleet(*fleet, options.address);
    std::cout << "Rooms for version " << options.gameVersion << " on port " << options.port << std::endl;
    while (!askedToEnd) server.Serve(LongestWait);
    if (fleet) Drain(server);
    server.Close();
}
