// Constants and small helpers that all of the game shares.
#pragma once

#include <cmath>
#include <limits>
#include <string>

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

namespace GlobalDefines {

// ---- rooms and players: names of their properties ----

inline constexpr const char *KEY_CURRENT_GAMETYPE_ID = "C1", *KEY_CURRENT_MAP_ID = "C2",
                            *KEY_CURRENT_SKILL_LEVEL = "C3";
inline constexpr const char *CUSTOM_PROPS_KEY__SHIP = "SHIP", *CUSTOM_PROPS_KEY__SHIP_SKIN = "SHIP_SKIN",
                            *CUSTOM_PROPS_KEY__AVATAR_ID = "AVATAR_ID", *CUSTOM_PROPS_KEY__CREW1 = "CREW_1",
                            *CUSTOM_PROPS_KEY__CREW2 = "CREW_2";

// ---- stats and the world ----

inline constexpr int STAT_AVERAGE_VALUE = 600;  // of a whole loadout
inline constexpr float STAT_SPEED_PERCENT_PER_STAT = 0.001f, STAT_LIFE_DELTA_PER_STAT = 0.25f,
                       STAT_DAMAGE_DELTA_PER_STAT = 0.02f;

inline constexpr float RADAR_DISTANCE = 100, BOUNDARY_MAX_SIZE = 170, BOUNDARY_MAX_SIZE_SQRD = 28900;
inline constexpr float SPEED_SPIN_LOADERS = 270;  // degrees a second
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

inline constexpr const char *NAME_SCENE_FRONT_END = "TitleScreen3D", *NAME_SCENE_FRONT_END_TROPICAL = "TitleScreen3D",
                            *NAME_SCENE_FRONT_END_VOLCANO = "TitleScreen3D_Volcano_Cove",
                            *NAME_SCENE_FRONT_END_ARTIC = "TitleScreen3D_Arctic_Ice",
                            *NAME_SCENE_FRONT_END_CORAL = "TitleScreen3D_Coral_Labyrinth",
                            *NAME_SCENE_FRONT_END_RUINS = "TitleScreen3D_Sunken_Ruins",
                            *NAME_SCENE_BATTLE_TROPICAL = "Sea_Arena_Tropical_TropicalSands",
                            *NAME_SCENE_INTERIM_LOBBY = "InterimLobby",
                            *NAME_SCENE_ISLAND_RUN_DEV = "TropicalSands_Run";
inline constexpr const char *NAME_SCREEN_LOAD_GENERIC = "ScreenLoadingGeneric",
                            *NAME_SCREEN_DEV_FRONT_END = "ScreenDevFrontEnd",
                            *NAME_SCREEN_PLAYER_HOME = "ScreenPlayerHome",
                            *NAME_SCREEN_REWARD_CHEST_OPEN = "ScreenOpenRewardChest",
                            *NAME_SCREEN_INGAME = "ScreenIslandInGame";

// ---- animation: layers of characters, parameters and clips of screens ----

inline constexpr int ANIMLAYER_IDLE = 0, ANIMLAYER_MOVEMENT = 1, ANIMLAYER_ATTACK = 2, ANIMLAYER_CELEBRATIONS = 3;
inline constexpr const char* ANIM_NAME_BUTTON_CLICK = "BtnClicked";
extern const int ANIMTRIG_SHOW, ANIMTRIG_HIDE, ANIMTRIG_PULSE, ANIMTRIG_GO, ANIMTRIG_REVEAL;

// ---- tags ----

inline constexpr const char *TAG__SKINNABLE_SHIP_OBJECT = "SkinnableShipObject", *TAG__SAIL_FRONT = "SailFront",
                            *TAG__SAIL_REAR = "SailRear", *TAG_NO_PUSHBACK = "NoPushback",
                            *TAG_WAYPOINTING = "Waypoint";

// ---- texts ----

inline constexpr const char *PLAYER_NAMES_RESOURCE_FOLDER = "PlayerNames", *DEFAULT_PLAYER_NAMES_RESOURCE = "Original";
inline constexpr const char *DEFAULT_LANGUAGE = "EN", *EMPTY_STRING = "", *CLONE_NAME_SUFFIX = "(Clone)";

inline constexpr int DEBUG_TEXT_HIEGHT = 25;
inline constexpr Colour COLOUR_SILOUETTE_DEV_SCREENS{0.3921f, 0.813137f, 1, 1},
    COLOUR_SILOUETTE_PRODUCTION_SCREENS{0.24313f, 0.11373f, 0.34509f, 1};

// ---- numbers ----

inline constexpr float NEVER = std::numeric_limits<float>::lowest(),
                       INFINITE_DISTANCE = std::numeric_limits<float>::max();
inline constexpr float QUARTER = 0.25f, HALF = 0.5f, THREE_QUARTERS = 0.75f, THIRD = 1 / 3.f, TWO_THIRDS = 2 / 3.f;
inline constexpr float SECONDS_MILI_TO_WHOLE = 0.001f;

// Values that mark "nothing here" where a type has no such value.
inline constexpr const char* INVALID_STRING = "INVALID";
inline constexpr int INVALID_INT = 9898989, INVALID_ID = -1, INVALID_INDEX = -1;
inline constexpr uint32_t INVALID_UID = 9898989, INVALID_UINT = 989898989;
inline constexpr float INVALID_FLOAT = 98989896;
inline constexpr Vec2 INVALID_VECTOR_2{9.666f, 9.666f};
inline constexpr Vec3 INVALID_VECTOR_3{9.666f, 9.666f, 9.666f};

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
