// Messages that wait for the one thread that serves all rooms.
#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <unordered_map>
#include <utility>

// Every room gets the same share of the work: however much one has waiting, the next message of another comes soon.
// The messages of one line keep their order.
template <class Message>
class FairQueue {
public:
    struct Waiting {
        int line;
        Message message;
    };

    // Messages of one room follow each other at the distance of their work; a room that was silent begins at once.
    void Add(int line, uint64_t room, double work, Message message) {
        Line& its = _lines[line];
        double& roomEnds = _roomEnds[room];
        its.lastTurn = std::max({_now, roomEnds, its.lastTurn});
        roomEnds = its.lastTurn + work;
        its.waiting.push_back(std::move(message));
        _turns.emplace(its.lastTurn, line);
    }

    std::optional<Waiting> TakeFirst() {
        while (!_turns.empty()) {
            const auto [turn, line] = *_turns.begin();
            _turns.erase(_turns.begin());
            _now = turn;
            std::deque<Message>& waiting = _lines[line].waiting;
            if (waiting.empty()) continue;  // they were taken together
            Waiting first{line, std::move(waiting.front())};
            waiting.pop_front();
            return first;
        }
        _now = 0;
        _roomEnds.clear();
        _lines.clear();
        return std::nullopt;
    }

    // The newest one of the room that has the most waiting.
    std::optional<Waiting> TakeLast() {
        while (!_turns.empty()) {
            const int line = std::prev(_turns.end())->second;
            _turns.erase(std::prev(_turns.end()));
            std::deque<Message>& waiting = _lines[line].waiting;
            if (waiting.empty()) continue;
            Waiting last{line, std::move(waiting.back())};
            waiting.pop_back();
            return last;
        }
        return std::nullopt;
    }

    std::deque<Message> TakeAllOf(int line) {
        const auto found = _lines.find(line);
        return found == _lines.end() ? std::deque<Message>() : std::exchange(found->second.waiting, {});
    }

    size_t Count() const { return _turns.size(); }

private:
    struct Line {
        std::deque<Message> waiting;
        double lastTurn = 0;
    };

    double _now = 0;  // the present turn; turns are counted in work
    std::multimap<double, int> _turns;
    std::unordered_map<int, Line> _lines;
    std::unordered_map<uint64_t, double> _roomEnds;  // turn after the room's last message
};
