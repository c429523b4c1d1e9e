// How much of the player's eye a ship may claim in a battle, with all that is drawn of it.
#pragma once

enum class eLoudness {
    FIRST,  // his own ship, who hits it or aims at it, and whom his guns would hit; all, when he doesn't fight
    NEAR,   // others within reach
    REST
};

// Shares of what there is to see of a ship.
struct Loudness {
    float foam, tricks, bar, sizeOfBar;

    static const Loudness& Of(eLoudness level) {
        static constexpr Loudness Levels[] = {{0.5f, 1, 1, 1}, {0.3f, 0.7f, 0.6f, 0.6f}, {0.2f, 0.4f, 0.25f, 0.6f}};
        return Levels[int(level)];
    }
};
