// How a way to fight looks in the HUD and in the results. Part of its rules' data asset.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class Sprite;

// What stands above the sea: for the player, and for all.
enum class eHudWidget {
    KILLS,
    PLAYER_COUNT,
    TIMER,
    COIN_SCORE,  // this and the next two with the player's place
    HUNT_SCORE,
    FFA_SCORE,  // any other score; the icon is that of the way to fight
    CURSE,
    TEAM_SCORES
};
DESCRIBE_ENUM(eHudWidget, KILLS, PLAYER_COUNT, TIMER, COIN_SCORE, HUNT_SCORE, FFA_SCORE, CURSE, TEAM_SCORES)

struct GameTypeConfig {
    DESCRIBED(GameTypeConfig)

    std::vector<eHudWidget> _hudWidgets;
    std::string _startMessage = "ROUND_START";  // the first banner: a key below IN_GAME_MESSAGING; "": none
    bool _hasEventMusic = true;
    Ref<Sprite> _scoreIcon;
    Colour _scoreBackgroundCol{0, 0, 0, 0};  // in the results
};
