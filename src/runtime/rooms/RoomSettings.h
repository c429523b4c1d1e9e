// Where the room service is.
#pragma once

#include "runtime/core/DataAsset.h"

class RoomSettings : public DataAsset {
    DESCRIBED(RoomSettings)
public:
    // Name or number of the machine; of a fleet any few, separated by blanks. Each may have its own port, as in
    // "sea1.example:47801". Empty: the service inside the game.
    std::string _address;
    int _port = 47800;
    int _gameVersion = 1;  // players meet only those with the same; doc/online.md tells when to raise it
};
