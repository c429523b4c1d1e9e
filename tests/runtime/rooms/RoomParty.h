// A room service with several clients, whose messages are written and read by hand.
#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <set>

#include "net/calls/CallTable.h"
#include "runtime/rooms/RoomService.h"

class RoomParty : public ServiceLines {
public:
    explicit RoomParty(const RoomLimits& limits = {}) : service(CallTable(), limits, *this, "test") {}

    void Send(int line, const RoomPacket& packet, RoomOrder order) override {
        inboxes[line].push_back(packet);
        if (!order.IsReliable()) isUnreliable.insert(packet);
    }
    void Close(int line, RoomCause cause) override { closed[line] = cause; }

    template <class Message>
    void Say(int line, const Message& message, bool isReliable = true) {
        service.Receive(line, *Pack(message), isReliable);
    }
    // The line's next message of that type; those before it are skipped.
    template <class Message>
    std::optional<Message> Next(int line) {
        auto& inbox = inboxes[line];
        while (!inbox.empty()) {
            const auto packet = inbox.front();
            inbox.pop_front();
            if (auto message = Unpack<Message>(*packet)) return message;
        }
        return std::nullopt;
    }
    // Types of all waiting messages, which are taken away.
    std::vector<int> Types(int line) {
        std::vector<int> types;
        for (const auto& packet : std::exchange(inboxes[line], {})) types.push_back(packet->front());
        return types;
    }

    void Meet(int line, const RoomTable& properties = {}) {
        service.Open(line);
        Say(line, ToService::Me{"player " + std::to_string(line), properties});
    }
    // The first one makes the room "Cove", the others join it; lines and numbers are 1, 2, 3 ...
    void Gather(int count) {
        for (int line = 1; line <= count; ++line) Join(line);
        for (int line = 1; line <= count; ++line) Types(line);
    }
    void Join(int line) {
        Meet(line);
        if (service.RoomCount()) Say(line, ToService::Join{"Cove"});
        else Say(line, ToService::Create{.name = "Cove"});
    }

    std::map<int, std::deque<RoomPacket>> inboxes;
    std::set<RoomPacket> isUnreliable;
    std::map<int, RoomCause> closed;
    RoomService service;
};
