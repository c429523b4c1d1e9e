// Not built yet: pictures of the player's ships as they are rigged now.
#pragma once

#include <string>

struct ShipRenderTextureManager {
    static void UpdateMainTextures() {}                                 // of all ships: other sails
    static void UpdateMainTexture(const std::string& /*internalId*/) {}  // of one: another skin
};
