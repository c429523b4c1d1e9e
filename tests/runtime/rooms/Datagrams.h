// Datagrams between the room server and its clients, as a test wants them.
#pragma once

#include <fcntl.h>

#include <atomic>
#include <chrono>
#include <deque>
#include <optional>
#include <random>
#include <vector>

#include "FreePort.h"

// Owns one UDP socket and closes it at the end. Copying is forbidden, since two owners would close
// the same descriptor twice.
class DatagramSocket {
public:
    explicit DatagramSocket(uint32_t address = INADDR_LOOPBACK) : _socket(socket(AF_INET, SOCK_DGRAM, 0)) {
        // Port 0 lets the system choose a free port, which Port then asks for.
        const sockaddr_in own = Address(0, address);
        bind(_socket, reinterpret_cast<const sockaddr*>(&own), sizeof own);
        // Without this, Receive would block on an empty socket and the loops in Pump would never
        // come to their end.
        fcntl(_socket, F_SETFL, O_NONBLOCK);
    }
    ~DatagramSocket() { close(_socket); }
    DatagramSocket(const DatagramSocket&) = delete;
    DatagramSocket& operator=(const DatagramSocket&) = delete;

    int Port() const {
        sockaddr_in own{};
        socklen_t size = sizeof own;
        getsockname(_socket, reinterpret_cast<sockaddr*>(&own), &size);
        return ntohs(own.sin_port);
    }
    // Sends to this machine whatever address the socket itself is bound to.
    void Send(int port, const std::vector<uint8_t>& bytes) {
        const sockaddr_in to = Address(port, INADDR_LOOPBACK);
        sendto(_socket, bytes.data(), bytes.size(), 0, reinterpret_cast<const sockaddr*>(&to), sizeof to);
    }
    struct Arrival {
        int port;
        std::vector<uint8_t> bytes;
    };
    std::optional<Arrival> Receive() {
        // A datagram longer than 5000 bytes would be cut off here.
        Arrival arrival{0, std::vector<uint8_t>(5000)};
        sockaddr_in from{};
        socklen_t size = sizeof from;
        const ssize_t count =
            recvfrom(_socket, arrival.bytes.data(), arrival.bytes.size(), 0, reinterpret_cast<sockaddr*>(&from), &size);
        // A negative count means that nothing is waiting. An empty datagram has count 0 and is
        // still returned, without bytes.
        if (count < 0) return std::nullopt;
        arrival.port = ntohs(from.sin_port);
        arrival.bytes.resize(size_t(count));
        return arrival;
    }

private:
    // Takes port and address in the machine's byte order and stores them in that of the network.
    static sockaddr_in Address(int port, uint32_t address) {
        sockaddr_in result{};
        result.sin_family = AF_INET;
        result.sin_port = htons(uint16_t(port));
        result.sin_addr.s_addr = htonl(address);
        return result;
    }

    const int _socket;
};

// Stands between the server and one client, and hands every second datagram of the server on before the first.
class MixingRelay {
public:
    explicit MixingRelay(int server) : _server(server) {}

    int Port() const { return _outside.Port(); }
    // Nothing travels between calls, so a test has to pump again and again. The client's port is
    // learned from what it sends, which means that the client must speak first.
    void Pump() {
        while (const auto arrival = _outside.Receive()) {
            _client = arrival->port;
            _inside.Send(_server, arrival->bytes);
        }
        while (auto arrival = _inside.Receive()) {
            // While mixing, 1 2 3 4 goes out as 2 1 4 3. A datagram without a successor stays held
            // until another arrives, even if mixing has been switched off by then.
            if (isMixing && !_held) {
                _held = std::move(arrival->bytes);
                continue;
            }
            _outside.Send(_client, arrival->bytes);
            // The exchange empties _held in the same step. Moving the bytes out alone would leave
            // the optional set, and the next datagram would not be held.
            if (_held) _outside.Send(_client, *std::exchange(_held, std::nullopt));
        }
    }
    bool isMixing = false;

private:
    const int _server;
    int _client = 0;
    DatagramSocket _outside, _inside;  // towards the client, towards the server
    std::optional<std::vector<uint8_t>> _held;
};

// Stands between the server and one client: each datagram arrives late, and some not at all.
class BadLine {
public:
    BadLine(int server, float delay, int itsLossPercent)
        : lossPercent(itsLossPercent), _server(server), _delay(delay) {}

    int Port() const { return _outside.Port(); }
    void Pump() {
        while (auto arrival = _outside.Receive()) {
            _client = arrival->port;
            // It will leave through the inner socket, so that the server sees one and the same
            // sender for this client throughout.
            Take(_inside, _server, std::move(arrival->bytes));
        }
        while (auto arrival = _inside.Receive()) Take(_outside, _client, std::move(arrival->bytes));
        // The delay is the same for all, so the queue is in order of due time by itself, and
        // looking at its front is enough.
        for (; !_travelling.empty() && _travelling.front().due <= Clock::now(); _travelling.pop_front())
            _travelling.front().from->Send(_travelling.front().port, _travelling.front().bytes);
    }
    // As if each of the two had sent it to the other.
    void Forge(const std::vector<uint8_t>& bytes) {
        // Forged bytes skip the delay and the loss, and come from the very ports that the two
        // sides already know.
        _inside.Send(_server, bytes);
        _outside.Send(_client, bytes);
    }
    // Atomic, so that a test may change it while another thread pumps.
    std::atomic<int> lossPercent;

private:
    using Clock = std::chrono::steady_clock;
    struct Datagram {
        Clock::time_point due;
        // Points to one of the relay's own two sockets, which live as long as the queue. The relay
        // cannot be copied because its sockets cannot, so the pointer never leads into another
        // relay.
        DatagramSocket* from;
        int port;
        std::vector<uint8_t> bytes;
    };

    void Take(DatagramSocket& from, int port, std::vector<uint8_t> bytes) {
        // The draw is from 0 to 99: at 30 the values 0 to 29 are lost, at 0 nothing is and at 100
        // everything.
        if (int(_chance() % 100) < lossPercent) return;
        // The delay is in fractions of a second and the clock counts whole ticks, which needs an
        // explicit cast.
        const auto due = Clock::now() + std::chrono::duration_cast<Clock::duration>(_delay);
        _travelling.push_back({due, &from, port, std::move(bytes)});
    }

    const int _server;
    const std::chrono::duration<float> _delay;
    int _client = 0;
    DatagramSocket _outside, _inside;  // towards the client, towards the server
    std::deque<Datagram> _travelling;
    // A fixed seed repeats the same sequence of draws in each run.
    std::minstd_rand _chance{7};
};
