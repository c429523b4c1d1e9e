// Players in processes of their own, with a slow line to the server.
#pragma once

#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <algorithm>
#include <functional>

#include "../runtime/rooms/Datagrams.h"
#include "../runtime/rooms/Process.h"
#include "runtime/rooms/SteadyTime.h"

// Half of them are below `half`, and 95 % below `nearlyAll`. A single lost message decides neither.
struct Spread {
    explicit Spread(std::vector<float> values) {
        std::ranges::sort(values);
        if (values.empty()) return;
        half = values[values.size() / 2];
        nearlyAll = values[values.size() * 19 / 20];
        most = values.back();
    }
    friend std::ostream& operator<<(std::ostream& out, const Spread& it) {
        return out << "half the time " << it.half << " m, 95 % " << it.nearlyAll << " m, at most " << it.most << " m";
    }
    float half = 0, nearlyAll = 0, most = 0;
};

// One of them. What it sees, frame by frame, comes through a pipe: plain data with a `time`.
template <class Sight>
class Machine {
public:
    using Tell = std::function<void(const Sight&)>;

    // `play` runs in the new process, and gets the port through which the server is reached.
    Machine(int server, int percentLost, const std::function<void(int port, const Tell&)>& play)
        : _line(server, 0.1f, percentLost) {
        int ends[2];
        if (pipe(ends)) return;
        _id = fork();
        if (_id == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            try {
                play(_line.Port(), [&](const Sight& sight) {
                    if (write(ends[1], &sight, sizeof sight) != sizeof sight) _exit(1);
                });
            } catch (const std::exception& error) {
                std::cerr << error.what() << "\n";
                _exit(1);
            }
            _exit(0);
        }
        close(ends[1]);
        _out = ends[0];
        fcntl(_out, F_SETFL, O_NONBLOCK);
    }
    ~Machine() {
        int status = 0;
        if (_id > 0) kill(_id, SIGKILL), waitpid(_id, &status, 0);
        close(_out);
        EXPECT_EQ(status, 0) << "a player was not able to play to his end";
    }

    // Until both players have ended, or for so many seconds.
    static void RunBoth(Machine& one, Machine& other, const Process& server, double seconds) {
        const double end = SteadyNow() + seconds;
        double waited = server.SecondsWaited();
        for (bool isOn = true; isOn && SteadyNow() < end; usleep(1000)) {
            const bool first = one.Pump(), second = other.Pump();
            isOn = first || second;
            const double before = std::exchange(waited, server.SecondsWaited());
            if (waited - before > LONGEST_WAIT)
                for (Machine* const machine : {&one, &other}) machine->_lineWaits.push_back(SteadyNow());
        }
    }
    // The last sight before that time.
    const Sight& At(double time) const {
        const auto later = std::partition_point(sights.begin(), sights.end(), [&](auto& s) { return s.time < time; });
        return later == sights.begin() ? *later : later[-1];
    }

    // In the second before, neither he nor his line nor the server had to wait long for a turn of the processor. Else he is
    // late himself.
    bool WasOnTime(double time) const {
        for (const Sight* sight = &At(time); sight > &sights.front() && sight->time > time - 1; --sight)
            if (sight->time - sight[-1].time > LONGEST_WAIT) return false;
        return std::ranges::none_of(_lineWaits, [&](double wait) { return wait > time - 1 && wait < time + 1; });
    }

    std::vector<Sight> sights;

private:
    // False when the player has ended.
    bool Pump() {
        const double now = SteadyNow();
        if (now - std::exchange(_pumped, now) > LONGEST_WAIT) _lineWaits.push_back(now);
        _line.Pump();
        Sight sight;
        ssize_t count;
        while ((count = read(_out, &sight, sizeof sight)) == sizeof sight) sights.push_back(sight);
        return count != 0;
    }

    static constexpr double LONGEST_WAIT = 0.06;  // seconds

    BadLine _line;
    double _pumped = SteadyNow();
    std::vector<double> _lineWaits;  // when they ended
    pid_t _id = -1;
    int _out = -1;
};
