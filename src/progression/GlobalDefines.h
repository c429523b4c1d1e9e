// Words that the game's data, its screens and its texts share. Not built yet: the game's constants.
#pragma once

#include "runtime/core/Enum.h"

// The slots of a loadout, and what stands in them.
enum class eLoadOutObject { SHIP = 0, CREW_1 = 1, CREW_2 = 2, NUM_OBJECTS = 3 };
DESCRIBE_ENUM(eLoadOutObject, SHIP, CREW_1, CREW_2, NUM_OBJECTS)
enum class eCrewOrShip { CREW = 0, SHIP = 1 };
DESCRIBE_ENUM(eCrewOrShip, CREW, SHIP)

namespace Extensions {
inline eCrewOrShip CrewOrShip(eLoadOutObject slot) {
    return slot == eLoadOutObject::SHIP ? eCrewOrShip::SHIP : eCrewOrShip::CREW;
}
}  // namespace Extensions

enum class eLoadoutObjectRarity { COMMON = 0, UNCOMMON = 1, RARE = 2, EPIC = 3, LEGENDARY = 4, NUM_RARITIES = 5 };
DESCRIBE_ENUM(eLoadoutObjectRarity, COMMON, UNCOMMON, RARE, EPIC, LEGENDARY, NUM_RARITIES)

enum class eStat { SPEED = 0, HEALTH = 1, DAMAGE = 2, NUM_STATS = 3 };
DESCRIBE_ENUM(eStat, SPEED, HEALTH, DAMAGE, NUM_STATS)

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

enum class eAbility {
    BATTEN_DOWN = 0,
    HEAVE_HO = 1,
    LET_LOOSE = 2,
    SHIP_SHAPE = 3,
    REINFORCE_HULL = 4,
    AGAINST_THE_WIND = 5,
    NO_PREY_NO_PAY = 6,
    DIVE_DIVE_DIVE = 7,
    TELL_TALE = 8,
    SOUND_WAVES = 9,
    DRAGONS_BREATH = 10,
    BLUNDERBUSS = 11,
    BAD_MEDICINE = 12,
    BURN_EM = 13,
    SIREN_SCREAM = 14,
    LIFESTEAL = 15,
    WEIGH_ANCHOR = 16,
    TURRET = 17,
    METEOR_SHOWER = 18,
    BANANAGEDDON = 19,
    SAIL_HO = 20,
    NONE = 21,
    NUM_ABILITIES = 21
};
DESCRIBE_ENUM(eAbility, BATTEN_DOWN, HEAVE_HO, LET_LOOSE, SHIP_SHAPE, REINFORCE_HULL, AGAINST_THE_WIND, NO_PREY_NO_PAY,
              DIVE_DIVE_DIVE, TELL_TALE, SOUND_WAVES, DRAGONS_BREATH, BLUNDERBUSS, BAD_MEDICINE, BURN_EM, SIREN_SCREAM,
              LIFESTEAL, WEIGH_ANCHOR, TURRET, METEOR_SHOWER, BANANAGEDDON, SAIL_HO, NONE)
