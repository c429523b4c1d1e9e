// Not built yet: how far the player has come: each level of trophies has its arena.
#pragma once

#include "engine/core/TovakAssetSingleton.h"
#include "progression/GlobalDefines.h"

class ControllerTrophyRoad : public TovakAssetSingleton<ControllerTrophyRoad> {
    DESCRIBED(ControllerTrophyRoad)
public:
    struct TrophyLevelData {
        int _pStartRange = 0, _pEndRange = 0;  // trophies, both included
        eArena _pArenaId = eArena::TROPICAL_SANDS;
    };

    TrophyLevelData _currentLevelData;
};
