// Not built yet, but for the loadout: a player or bot in the room.
#pragma once

#include <map>

#include "progression/LoadoutObject.h"

class UserData : public Referable {
public:
    std::map<eLoadOutObject, Ref<LoadoutObject>> _loadout;

    // None for an empty slot.
    Ref<LoadoutObject> GetLoadoutDataInstance(eLoadOutObject type) const {
        const auto found = _loadout.find(type);
        return found == _loadout.end() ? nullptr : found->second;
    }
};
