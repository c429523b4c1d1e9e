// Not built yet, but for its name and ability: a ship or a member of its crew.
#pragma once

#include <string>

#include "progression/GlobalDefines.h"
#include "runtime/core/Referable.h"

class LoadoutObject : public Referable {
public:
    const std::string& _pInternalId() const { return _internalId; }
    eAbility _pAbility() const { return _abilityGranted; }

protected:
    std::string _internalId = "INVALID";  // such as "Ship00_DeadReconing"
    eAbility _abilityGranted = eAbility::NONE;
};
