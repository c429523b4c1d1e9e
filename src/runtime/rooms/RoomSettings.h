// Where the room service is.
#pragma once

#include "runtime/core/DataAsset.h"

class RoomSettings : public DataAsset {
    DESCRIBED(RoomSettings)
public:
    std::string _address;  // name or number of the machine; empty: the service inside the game
    int _port = 47800;
    int _gameVersion = 1;  // players meet only those with the same; raise it with every change of calls or scenes
};
