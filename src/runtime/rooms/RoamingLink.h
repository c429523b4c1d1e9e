// A line to a service of one server or many: it begins at any of them and goes where the service sends it, unnoticed by
// whoever talks over it.
#pragma once

#include <functional>

#include "runtime/rooms/RoomAddress.h"
#include "runtime/rooms/RoomLink.h"

class RoamingLink : public RoomLink {
public:
    using MakeLink = std::function<std::unique_ptr<RoomLink>(const RoomAddress& server)>;

    RoamingLink(std::vector<RoomAddress> servers, MakeLink make);

    bool IsOpen() const override { return _link && _link->IsOpen(); }
    void Send(const RoomPacket& packet, bool isReliable) override;
    void Flush() override;
    std::vector<Arrival> Receive() override;
    std::optional<RoomCause> Ended() const override;
    void KeepAlive() override;
    void Close() override;
    int PingMs() const override { return _link ? _link->PingMs() : 0; }
    std::string Address() const override;

private:
    void Note(const RoomPacket& packet);
    void Begin();
    void TryBeginning();
    void GoOn(const RoomPacket& answer);
    std::vector<Arrival> TryNext();
    bool HasFailed(const RoomLink& link) const;
    void Leave(std::unique_ptr<RoomLink> link);

    const MakeLink _make;
    std::vector<RoomAddress> _beginnings;  // not tried yet
    std::unique_ptr<RoomLink> _link;       // none until the first server has answered
    std::unique_ptr<RoomLink> _next;       // to where it goes, until the server there has answered
    double _triedSince = 0;
    bool _hasAsked = false;                           // there
    std::vector<std::unique_ptr<RoomLink>> _leaving;  // until what was sent has gone out
    bool _isClosing = false, _isMisled = false;

    // What another server must be told.
    ToService::Me _me;
    RoomPacket _request;
    std::string _sought;  // by the search before it, when it is to make a room
    int _moves = 0;
};
