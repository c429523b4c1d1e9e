// A fleet of four room servers for a long time: players come, play and leave, while servers and Redis fail.
//
//     fleet_load [SECONDS [PLAYERS [SERVERS]]]
#include <algorithm>
#include <iostream>

#include "../TestFleet.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/SteadyTime.h"

namespace {

constexpr float Interval = 15;  // seconds between two lines

// Takes a copy because it sorts. The place of a share is rounded down: of 200 values, 0.99 takes
// the one at 197 and 1 the last. An empty list returns first, since size() - 1 would wrap around.
std::string Spread(std::vector<float> milliseconds) {
    if (milliseconds.empty()) return "      -";
    std::sort(milliseconds.begin(), milliseconds.end());
    const auto part = [&](double share) { return milliseconds[size_t(double(milliseconds.size() - 1) * share)]; };
    char text[80];
    std::snprintf(text, sizeof text, "%5zu %4.0f %4.0f %5.0f ms", milliseconds.size(), part(0.5), part(0.99), part(1));
    return text;
}

// main goes through the events by index, so they must be listed with rising shares.
struct Event {
    double share;  // of the whole time
    const char* name;
    std::function<void()> happen;
};

}  // namespace

int main(int count, char** arguments) {
    const double seconds = count > 1 ? std::stod(arguments[1]) : 600;
    const int players = count > 2 ? std::stoi(arguments[2]) : 2000, servers = count > 3 ? std::stoi(arguments[3]) : 4;
    TestFleet fleet(servers, {.players = players, .matchSeconds = 40});

    std::vector<Event> events;
    // The events take away servers 0 and 1 by their places. With two servers or fewer the run goes
    // without any failures.
    if (servers > 2)
        events = {{0.2, "a server is killed", [&] { fleet.Kill(0); }},
                  {0.3, "another one joins", [&] { fleet.Open(); }},
                  {0.4, "a server is told to stop", [&] { fleet.Drain(1); }},
                  {0.5, "another one joins", [&] { fleet.Open(); }},
                  {0.6, "Redis is restarted", [&] { fleet.redis.Stop(), fleet.redis.Start(); }},
                  {0.7, "Redis is cut off", [&] { fleet.redis.Freeze(); }},
                  {0.8, "Redis is back", [&] { fleet.redis.GoOn(); }}};

    std::cout << "        players          searches, median, 99%, slowest                                       full\n"
              << " time  in rooms  rooms   in a room here        on another server      with a new room      matches\n";
    const double begin = SteadyNow();
    size_t happened = 0;
    const auto report = [&] {
        // This empties the figures, so each line shows the searches and matches since the line
        // before.
        const TestFleet::Figures figures = fleet.TakeFigures();
        const TestFleet::News told = fleet.Told();
        std::printf("%4.0f s  %5d  %d/%4d  %s  %s  %s  %4.1f of %d\n", SteadyNow() - begin, fleet.InRooms(),
                    told.servers, told.rooms, Spread(figures.here).c_str(), Spread(figures.elsewhere).c_str(),
                    Spread(figures.made).c_str(),
                    figures.matches ? double(figures.matchPlayers) / figures.matches : 0.0, figures.matches);
        std::fflush(stdout);
    };
    for (double next = begin + Interval; SteadyNow() - begin < seconds; usleep(200000)) {
        // Called on every turn and not just for a report, so the listener keeps telling and
        // hearing.
        fleet.Told();
        // In a run of 600 seconds the share 0.2 falls at 120. At most one event happens in a turn,
        // and it runs on this thread, so the loop stands still meanwhile.
        if (happened < events.size() && SteadyNow() - begin >= events[happened].share * seconds) {
            std::printf("        %s\n", events[happened].name);
            events[happened++].happen();
        }
        if (SteadyNow() < next) continue;
        // Moves on from the planned time, so lines do not drift. After a long event the overdue
        // ones follow on the next turns.
        next += Interval;
        report();
    }
    fleet.SendHome();
    // Allows at least 30 seconds for the players to leave and for the servers' news to show no
    // more seats.
    for (int i = 0; i < 150 && (fleet.Told().seats > 0 || fleet.InRooms() > 0); ++i) usleep(200000);
    report();
    const TestFleet::News told = fleet.Told();
    const std::string faults = fleet.Faults();
    std::cout << told.seats << " seats are left behind\n" << (faults.empty() ? "No faults\n" : faults);
    // Seats that remain fail the run even when no player noted a fault.
    return faults.empty() && told.seats == 0 ? 0 : 1;
}
