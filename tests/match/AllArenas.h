// The ten seas, as parameters of tests.
#pragma once

#include <gtest/gtest.h>

// Hands the names of the ten scenes to parameterised suites from one place, so that a test built
// on it runs once in each sea.
inline auto AllArenas() {
    return testing::Values("Sea_Arena_Arctic_ArcticIce", "Sea_Arena_Arctic_FrozenShores",
                           "Sea_Arena_Coral_CoralLabyrinth", "Sea_Arena_Coral_CrystalCoast",
                           "Sea_Arena_Ruins_LostLands", "Sea_Arena_Ruins_SunkenRuins",
                           "Sea_Arena_Tropical_TropicalSands", "Sea_Arena_Tropical_ZorivedParadise",
                           "Sea_Arena_Volcano_LavaFalls", "Sea_Arena_Volcano_VolcanoCove");
}
