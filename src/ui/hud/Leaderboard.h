// One list of the results: a team, or all who took part.
#pragma once

#include "ui/hud/LeaderboardEntry.h"
#include "ui/hud/OwnResult.h"
#include "ui/hud/PlayerBoard.h"

enum class eArena;

class Leaderboard : public PlayerBoard<LeaderboardEntry> {
    DESCRIBED(Leaderboard)
public:
    // The best player first.
    void Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx, bool isWinningLeaderboard,
                   bool isTeamGame, eArena trophyArena);
    const std::optional<OwnResult::Result>& _pOwnResult() const { return _ownResult; }  // none: he isn't in this list
    // That of two who get different trophies for it, the player before all others; "": there are none.
    const std::string& _pLevelScore() const { return _levelScore; }

private:
    std::optional<OwnResult::Result> _ownResult;
    std::string _levelScore;
};
