// One client of a room.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "runtime/rooms/RoomTable.h"

class NetPlayer;
// Can be kept and read after the player has left.
using NetPlayerPtr = std::shared_ptr<NetPlayer>;

class NetPlayer {
public:
    NetPlayer(int number, std::string nickName, RoomTable properties, bool isLocal)
        : _number(number), _nickName(std::move(nickName)), _properties(std::move(properties)), _isLocal(isLocal) {}

    int Number() const { return _number; }  // from 1, never given twice in a room
    const std::string& NickName() const { return _nickName; }
    const RoomTable& Properties() const { return _properties; }
    bool IsLocal() const { return _isLocal; }
    bool IsHost() const;

    std::optional<uint8_t> Team() const;
    void SetTeam(uint8_t code);  // of the local player only

private:
    friend class RoomClient;

    const int _number;
    std::string _nickName;
    RoomTable _properties;
    const bool _isLocal;
};
