// A line over the network.
#pragma once

#include <memory>
#include <string>

#include "runtime/rooms/RoomLink.h"

struct _ENetHost;
struct _ENetPeer;

class EnetLink : public RoomLink {
public:
    // The connect number must be the server's own: see RoomConnectNumber.
    EnetLink(const std::string& address, uint16_t port, uint32_t connectNumber, int timeoutMs);
    ~EnetLink() override;

    bool IsOpen() const override { return _isOpen && !_isClosing && !_ended; }
    void Send(const RoomPacket& packet, bool isReliable) override;
    void Flush() override;
    std::vector<Arrival> Receive() override;
    std::optional<RoomCause> Ended() const override { return _ended; }
    void KeepAlive() override;
    void Close() override;
    int PingMs() const override;
    std::string Address() const override { return _address; }

private:
    struct Lookup;

    void Connect();
    void Ask(uint32_t number);
    void OnAnswer(uint32_t answer);
    void NoteService();
    void NoteSilence();

    const std::string _address;
    const uint32_t _connectNumber;
    const int _timeoutMs;
    std::shared_ptr<Lookup> _lookup;
    std::shared_ptr<void> _realTime;  // the other side does not wait for a game that runs faster or slower
    _ENetHost* _host = nullptr;
    _ENetPeer* _peer = nullptr;
    uint32_t _asked = 0;  // the number of the last request for the line
    bool _isOpen = false, _isClosing = false;
    uint32_t _closingSince = 0, _servicedAt = 0, _heardAt = 0, _questionedAt = 0;  // milliseconds
    std::optional<RoomCause> _ended;
};
