// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

// Arenas are numbered from 0 without gaps, so NUM_ARENAS is their count and not a place; a new one
// takes 10 and moves the count to 11.
enum class eArena {
    TROPICAL_SANDS = 0,
    VOLCANO_COVE = 1,
    ARCTIC_ICE = 2,
    CORAL_LABYRINTH = 3,
    SUNKEN_RUINS = 4,
    ZORIVED_PARADISE = 5,
    LAVA_FALLS = 6,
    FROZEN_SHORES = 7,
    CRYSTAL_COAST = 8,
    LOST_LANDS = 9,
    NUM_ARENAS = 10
};
DESCRIBE_ENUM(eArena, TROPICAL_SANDS, VOLCANO_COVE, ARCTIC_ICE, CORAL_LABYRINTH, SUNKEN_RUINS, ZORIVED_PARADISE,
              LAVA_FALLS, FROZEN_SHORES, CRYSTAL_COAST, LOST_LANDS, NUM_ARENAS)
