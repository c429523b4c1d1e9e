// A ship or a member of its crew.
#pragma once

#include <string>

#include "ships/Ability.h"

class LoadoutObject : public Referable {
public:
    std::string internalId;  // such as "Ship00_DeadReconing"
    eAbility abilityGranted = eAbility::NONE;
};
