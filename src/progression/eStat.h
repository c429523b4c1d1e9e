// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

enum class eStat { SPEED = 0, HEALTH = 1, DAMAGE = 2, NUM_STATS = 3 };
DESCRIBE_ENUM(eStat, SPEED, HEALTH, DAMAGE, NUM_STATS)
