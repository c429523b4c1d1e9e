// A room for those who make the game.
#pragma once

#include "runtime/core/DataAsset.h"

// Has getters but no setters. NetworkConnectionManager::CreateRoomWithProperties copies the values
// into RoomOptions when a room is made.
class RoomProperties : public DataAsset {
    DESCRIBED(RoomProperties)
public:
    int _pMaxSize() const { return _maxSize; }
    int _pSkillLevelMin() const { return _skillLevelMin; }
    // Any negative number means not set, while 0 is a real limit.
    bool _pSkillLevelHasBeenSet() const { return _skillLevelMin >= 0; }
    bool _pVisible() const { return _visible; }
    bool _pCleanCacheOnPlayerLeave() const { return _cleanCacheOnPlayerLeave; }
    const std::string& _pRoomName() const { return _name; }

private:
    int _maxSize = 10;
    int _skillLevelMin = -1;  // -1: anybody
    bool _visible = true, _cleanCacheOnPlayerLeave = false;
    std::string _name = "DevRoomTovak";
};
