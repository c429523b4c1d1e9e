// What can hurt a ship.
#pragma once

#include "runtime/core/Enum.h"

enum class eHarm {
    NONE,
    GUNS,
    LET_LOOSE,
    TURRET,
    DRAGONS_BREATH,
    BLUNDERBUSS,
    BURN_EM,
    SIREN_SCREAM,
    LIFESTEAL,
    METEOR_SHOWER,
    BANANAGEDDON,
    STORM,  // from here on it is the sea's own doing
    KRAKEN,
    VOLCANO,
    BLIZZARD,
    GHOST_SHIP
};
DESCRIBE_ENUM(eHarm, NONE, GUNS, LET_LOOSE, TURRET, DRAGONS_BREATH, BLUNDERBUSS, BURN_EM, SIREN_SCREAM, LIFESTEAL,
              METEOR_SHOWER, BANANAGEDDON, STORM, KRAKEN, VOLCANO, BLIZZARD, GHOST_SHIP)
