// The game's line into a party of players that are written by hand.
#pragma once

#include "RoomParty.h"
#include "runtime/rooms/RoomLink.h"

// What comes back waits for some dispatches.
class PartyLink : public RoomLink {
public:
    // Players written by hand in the same party need other numbers.
    static constexpr int OwnLine = 1;

    // Opens the line at once; the party is only referred to and must outlive the link.
    PartyLink(RoomParty& party, int delay) : _party(party), _delay(delay) { _party.service.Open(OwnLine); }

    bool IsOpen() const override { return true; }
    void Send(const RoomPacket& packet, bool isReliable) override {
        _party.service.Receive(OwnLine, *packet, isReliable);
    }
    std::vector<Arrival> Receive() override {
        // Every call adds a round, even an empty one, so the delay counts calls: with a delay of 2
        // the first two return nothing and the third returns what the first one found.
        _rounds.emplace_back();
        for (const auto& packet : std::exchange(_party.inboxes[OwnLine], {}))
            _rounds.back().push_back({packet, !_party.isUnreliable.contains(packet)});
        if (int(_rounds.size()) <= _delay) return {};
        const auto arrived = _rounds.front();
        _rounds.pop_front();
        return arrived;
    }
    // A line closed by the service shows here at once, without the delay that messages have.
    std::optional<RoomCause> Ended() const override {
        if (_isClosed) return RoomCause::Asked;
        const auto closed = _party.closed.find(OwnLine);
        return closed == _party.closed.end() ? std::nullopt : std::optional(closed->second);
    }
    void Close() override {
        _isClosed = true;
        _party.service.Closed(OwnLine);
    }

private:
    RoomParty& _party;
    const int _delay;
    std::deque<std::vector<Arrival>> _rounds;
    bool _isClosed = false;
};
