// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

// Teams run from 0 to 22, which makes TEAM_COUNT their number, 23. NONE is -1 and thus lies below
// TEAM_COUNT, so a range check needs a lower bound of 0 as well.
enum class eTeamId {
    TEAM_0 = 0,
    TEAM_1 = 1,
    TEAM_2 = 2,
    TEAM_3 = 3,
    TEAM_4 = 4,
    TEAM_5 = 5,
    TEAM_6 = 6,
    TEAM_7 = 7,
    TEAM_8 = 8,
    TEAM_9 = 9,
    TEAM_10 = 10,
    TEAM_11 = 11,
    TEAM_12 = 12,
    TEAM_13 = 13,
    TEAM_14 = 14,
    TEAM_15 = 15,
    TEAM_16 = 16,
    TEAM_17 = 17,
    TEAM_18 = 18,
    TEAM_19 = 19,
    TEAM_20 = 20,
    TEAM_21 = 21,
    TEAM_22 = 22,
    TEAM_COUNT = 23,
    NONE = -1
};
DESCRIBE_ENUM(eTeamId, TEAM_0, TEAM_1, TEAM_2, TEAM_3, TEAM_4, TEAM_5, TEAM_6, TEAM_7, TEAM_8, TEAM_9, TEAM_10, TEAM_11,
              TEAM_12, TEAM_13, TEAM_14, TEAM_15, TEAM_16, TEAM_17, TEAM_18, TEAM_19, TEAM_20, TEAM_21, TEAM_22,
              TEAM_COUNT, NONE)
