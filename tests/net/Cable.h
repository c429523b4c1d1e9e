/*
 * Relays datagrams between a port of its own and the server, with delay and loss, on a thread that
 * pumps until the end. Players who join by Port() can be cut off and reconnected.
 */
#pragma once

#include <thread>

#include "../runtime/rooms/Datagrams.h"
#include "runtime/core/Text.h"

// A way to the server that can be cut.
class Cable {
public:
    explicit Cable(const std::string& server, float delay = 0, int lossPercent = 0)
        : _line(std::stoi(server), delay, lossPercent) {
        _pump = std::jthread([this](const std::stop_token& end) {
            for (; !end.stop_requested(); usleep(500)) _line.Pump();
        });
    }
    std::string Port() const { return ToText(_line.Port()); }
    void Cut(bool cut) { _line.lossPercent = cut ? 100 : 0; }

private:
    BadLine _line;
    // Declared after _line so that it is destroyed first: the thread is stopped and joined while
    // the line still exists.
    std::jthread _pump;
};
