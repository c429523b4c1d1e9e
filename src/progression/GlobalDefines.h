// Constants and small helpers that all of the game shares.
#pragma once

#include <cmath>
#include <limits>
#include <string>

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

namespace GlobalDefines {

// ---- rooms and players: names of their properties ----

inline constexpr const char *CUSTOM_PROPS_KEY__SHIP = "SHIP", *CUSTOM_PROPS_KEY__SHIP_SKIN = "SHIP_SKIN",
                            *CUSTOM_PROPS_KEY__AVATAR_ID = "AVATAR_ID", *CUSTOM_PROPS_KEY__CREW1 = "CREW_1",
                            *CUSTOM_PROPS_KEY__CREW2 = "CREW_2", *CUSTOM_PROPS_KEY__SHIP_LEVEL = "lvlShip",
                            *CUSTOM_PROPS_KEY__CREW1_LEVEL = "lvlCrew1", *CUSTOM_PROPS_KEY__CREW2_LEVEL = "lvlCrew2";

// ---- stats and the world ----

inline constexpr int STAT_AVERAGE_VALUE = 600;  // of a whole loadout

inline constexpr float BOUNDARY_MAX_SIZE = 170, BOUNDARY_MAX_SIZE_SQRD = 28900;
inline constexpr float TIME_BEFORE_1ST_RELEASE = 3, TIME_BETWEEN_EACH_POSITION_RELEASE = 1.5f, TIME_FROZEN = 3;
inline constexpr float DISTANCE_ABOVE_GROUND_TO_RESPAWN = 1;

// ---- physics layers, as Layers.json names them, and masks of them ----

inline constexpr int LAYER_DEFAULT = 0, LAYER_ISLAND = 9, LAYER_BOAT = 10, LAYER_CANNONBALL = 11, LAYER_GROUND = 14,
                     LAYER_OBSTACLE_STATIC = 15, LAYER_IR_OBSTACLE_STATIC = 15, LAYER_IR_TRIGGER = 17,
                     LAYER_KILLFLOOR = 18, LAYER_OBSTACLE_INTERACT = 19, LAYER_SUBMARINE = 20, LAYER_BOAT_TRIGGER = 23,
                     LAYER_WAYPOINTS = 26;

inline constexpr int LAYERMASK_DEFAULT = 1 << LAYER_DEFAULT, LAYERMASK_ISLANDS = LAYERMASK_DEFAULT,
                     LAYERMASK_WAYPOINTING = LAYERMASK_DEFAULT, LAYERMASK_PROJECTILE_ENVIRO = LAYERMASK_DEFAULT,
                     LAYERMASK_GROUND_CHECK = 1 << LAYER_GROUND | 1 << LAYER_OBSTACLE_STATIC,
                     LAYERMASK_SHIP_COLLISION_DIVING = LAYERMASK_DEFAULT | 1 << LAYER_BOAT_TRIGGER,
                     LAYERMASK_SHIP_COLLISION = LAYERMASK_SHIP_COLLISION_DIVING | 1 << LAYER_BOAT,
                     LAYERMASK_WAYPOINTS = 1 << LAYER_WAYPOINTS;

// ---- scenes and screens ----

inline constexpr const char *NAME_SCENE_ISLAND_RUN_DEV = "TropicalSands_Run",
                            *NAME_SCENE_INTERIM_LOBBY = "InterimLobby";
inline constexpr const char *NAME_SCREEN_DEV_FRONT_END = "ScreenDevFrontEnd",
                            *NAME_SCREEN_INGAME = "ScreenIslandInGame";

// ---- animation: layers of characters, parameters and clips of screens ----

inline constexpr int ANIMLAYER_IDLE = 0, ANIMLAYER_MOVEMENT = 1, ANIMLAYER_ATTACK = 2, ANIMLAYER_CELEBRATIONS = 3;
extern const int ANIMTRIG_SHOW, ANIMTRIG_HIDE, ANIMTRIG_PULSE, ANIMTRIG_GO, ANIMTRIG_REVEAL;

// ---- tags ----

inline constexpr const char *TAG_NO_PUSHBACK = "NoPushback", *TAG_WAYPOINTING = "Waypoint";

// ---- developers' screens ----

inline constexpr int DEBUG_TEXT_HIEGHT = 25;

// ---- numbers ----

inline constexpr float INFINITE_DISTANCE = std::numeric_limits<float>::max();
inline constexpr float QUARTER = 0.25f, HALF = 0.5f, TWO_THIRDS = 2 / 3.f;

// Values that mark "nothing here" where a type has no such value.
inline constexpr const char* INVALID_STRING = "INVALID";
inline constexpr int INVALID_INT = 9898989, INVALID_ID = -1, INVALID_INDEX = -1;
inline constexpr float INVALID_FLOAT = 98989896;

inline bool IsValidString(const std::string& toCheck) { return toCheck != INVALID_STRING; }
constexpr bool IsValidInt(int toCheck) { return toCheck != INVALID_INT; }
constexpr bool IsValidId(int toCheck) { return toCheck != INVALID_ID; }
constexpr bool IsValidIndex(int toCheck) { return toCheck != INVALID_INDEX; }
constexpr bool IsValidFloat(float toCheck) { return toCheck != INVALID_FLOAT; }

inline bool IsApproximately(float a, float b, float tolerance = 0.01f) { return std::abs(a - b) < tolerance; }
inline bool IsApproximately(Vec3 a, Vec3 b, float tolerance = 0.01f) {
    return IsApproximately(a.x, b.x, tolerance) && IsApproximately(a.y, b.y, tolerance) &&
           IsApproximately(a.z, b.z, tolerance);
}

// "999", "1.5K", "2.0M"; `appendColour`, such as a colour tag, comes before the letter.
std::string DoubleToFormattedString(double value, const std::string& appendColour = "");
std::string RemoveSpaces(std::string stringWithSpacesMaybe);

// Ignores letter case; the value 0 for an unknown name.
template <Enumeration T>
T ParseEnum(std::string_view value) {
    return Enum<T>::Parse(value, true).value_or(T());
}

}  // namespace GlobalDefines
