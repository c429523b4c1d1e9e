// Not built yet, but for what ships ask of it: the hunt for the skull.
#pragma once

struct RulesSeaSkullHunt {
    // Who carries the skull gets slower, by such a share each second, down to this one.
    static constexpr float SKULL_SPEED_FALL_RATE = 0.02f, MIN_SKULL_SPEED = 0.5f;
};
