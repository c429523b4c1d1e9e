// One list of the results: a team, or all who took part.
#pragma once

#include "ui/hud/LeaderboardEntry.h"
#include "ui/hud/PlayerBoard.h"

enum class eArena;

class Leaderboard : public PlayerBoard<LeaderboardEntry> {
    DESCRIBED(Leaderboard)
public:
    // The best player first.
    void Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx, bool isWinningLeaderboard,
                   bool isTeamGame, eArena trophyArena);
};
