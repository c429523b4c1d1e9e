// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

enum class ePowerUp {
    SPEED = 0,
    HEALTH = 1,
    DAMAGE = 2,
    SHIELD = 3,
    ICE = 4,
    FIRE_RATE = 5,
    PUSHBACK = 6,
    RAMPAGE = 7,
    RADIUS = 8,
    COOLDOWN = 9,
    NUM_POWERUPS = 10
};
DESCRIBE_ENUM(ePowerUp, SPEED, HEALTH, DAMAGE, SHIELD, ICE, FIRE_RATE, PUSHBACK, RAMPAGE, RADIUS, COOLDOWN,
              NUM_POWERUPS)
