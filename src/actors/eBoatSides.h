// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

enum class eBoatSides { PORT = 0, STARBOARD = 1, BOW = 2, STERN = 3, NUM_SIDES = 4 };
DESCRIBE_ENUM(eBoatSides, PORT, STARBOARD, BOW, STERN, NUM_SIDES)
