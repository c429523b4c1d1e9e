// Not built yet: the match at sea. Its arenas are those of the trophy road.
#pragma once

#include "progression/ControllerTrophyRoad.h"

struct ControllerNetworkGame {
    static eArena _pCurrentArena() { return _pTrophyArenaAtStart(); }  // where the match is sailed
    static eArena _pTrophyArenaAtStart() { return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId; }
    static bool _pGameActive() { return false; }  // it is being played
};
