// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

// Through which door a player goes into a match.
enum class eGameModes {
    BATTLE_ROYALE_TREASURE = 0,
    RANKED_MODE = 1,
    EVENTS = 2,
    FREE_MODE = 3,
    CUSTOM_GAME = 4,
    FTUE = 5
};
DESCRIBE_ENUM(eGameModes, BATTLE_ROYALE_TREASURE, RANKED_MODE, EVENTS, FREE_MODE, CUSTOM_GAME, FTUE)
