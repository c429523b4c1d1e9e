// The numbers travel in messages and stand in files.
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
