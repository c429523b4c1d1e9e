/*
 * Answers where the match is played and how far the player had come on the trophy road. Both
 * questions go to the running match, or to the trophy road when there is none. A match that
 * overrides neither virtual method gives the road's arena too, since Arena falls back on
 * TrophyArenaAtStart.
 */
#include "progression/RunningMatch.h"

#include "progression/ControllerTrophyRoad.h"

DESCRIBE(GameModeData, void, _pGameTimer, _pRespawnTimer, _pMaxPlayers, _pIsShrinkingBoundary, _pIsBoundaryPain,
         _pIsTeamGame, _pHasIslandGameplay, _pMaxTeams, _pHasEnvironmentHazard, _pMinTimeBetweenHazard,
         _pMaxTimeBetweenHazard)

static eArena ArenaOnTheRoad() { return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId; }

eArena RunningMatch::TrophyArenaAtStart() const { return ArenaOnTheRoad(); }

eArena RunningMatch::_pCurrentArena() { return _running ? _running->Arena() : ArenaOnTheRoad(); }
eArena RunningMatch::_pTrophyArenaAtStart() { return _running ? _running->TrophyArenaAtStart() : ArenaOnTheRoad(); }
