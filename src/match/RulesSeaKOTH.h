// Not built yet, but for what others ask of it: the fight for the points of the arena.
#pragma once

#include "match/BaseSeaGameModeRules.h"

class RulesSeaKOTH : public BaseSeaGameModeRules {
public:
    virtual float GetTeamScore(int teamId) const = 0;  // 0 for a team without one
};
