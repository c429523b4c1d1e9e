// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

// Actors that all players of a room share.
enum class ePooledTypeNetwork {
    ACTOR_BOAT_DEFAULT = 0,
    ACTOR_BOAT_00 = 1,
    ACTOR_BOAT_01 = 2,
    ACTOR_BOAT_02 = 3,
    ACTOR_BOAT_03 = 4,
    ACTOR_CHARACTER = 5,
    ACTOR_BOAT_04 = 6,
    ACTOR_STORM = 7,
    ACTOR_BOAT_05 = 8,
    NUM_TYPES = 9,
    INVALID = 9
};
DESCRIBE_ENUM(ePooledTypeNetwork, ACTOR_BOAT_DEFAULT, ACTOR_BOAT_00, ACTOR_BOAT_01, ACTOR_BOAT_02, ACTOR_BOAT_03,
              ACTOR_CHARACTER, ACTOR_BOAT_04, ACTOR_STORM, ACTOR_BOAT_05, NUM_TYPES, INVALID)
