// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

// What is played for; the rules of a match.
enum class eGameTypes {
    BATTLE_ROYALE = 0,
    BATTLE_ROYALE_TREASURE = 1,
    CAPTURE_THE_FLAG = 2,
    HUNT = 3,
    MONEY_DASH = 4,
    CURSE = 5,
    DEATH_MATCH = 6,
    KING_OF_THE_HILL = 7,
    FREE_SAIL = 8,
    FTUE = 9,
    GAME_MODE_COUNT = 10,
    NONE = 11
};
DESCRIBE_ENUM(eGameTypes, BATTLE_ROYALE, BATTLE_ROYALE_TREASURE, CAPTURE_THE_FLAG, HUNT, MONEY_DASH, CURSE, DEATH_MATCH,
              KING_OF_THE_HILL, FREE_SAIL, FTUE, GAME_MODE_COUNT, NONE)
