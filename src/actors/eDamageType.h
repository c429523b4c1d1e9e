// The numbers travel in messages and stand in files.
#pragma once

#include "runtime/core/Enum.h"

enum class eDamageTypeCore { DEFAULT = 0, FIRE = 1, BULLET = 2, IMPACT = 3, PROJECTILE = 4, NUM_DAMAGE_TYPES_CORE = 5 };
DESCRIBE_ENUM(eDamageTypeCore, DEFAULT, FIRE, BULLET, IMPACT, PROJECTILE, NUM_DAMAGE_TYPES_CORE)

// Goes on where eDamageTypeCore ends.
enum class eDamageTypeProject {
    CANNON_BALL = 5,
    STORM = 6,
    DISCO = 7,
    GAS = 8,
    BURNEM = 9,
    DOT = 10,
    BLUNDERBUSS = 11,
    MEDICINE = 12,
    METEOR = 13,
    ABSORBED = 14
};
DESCRIBE_ENUM(eDamageTypeProject, CANNON_BALL, STORM, DISCO, GAS, BURNEM, DOT, BLUNDERBUSS, MEDICINE, METEOR, ABSORBED)
