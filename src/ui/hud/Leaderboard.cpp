#include "ui/hud/Leaderboard.h"

#include "progression/ControllerPlayerProfile.h"

DESCRIBE(Leaderboard, PlayerBoard<LeaderboardEntry>)

void Leaderboard::Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx,
                            bool isWinningLeaderboard, bool isTeamGame, eArena trophyArena) {
    const std::optional<Colour> colour = ShowTeam(rules, teamIdx, isTeamGame);
    const auto entries = ShowEntries(playerList.size());
    for (size_t i = 0; i < entries.size(); ++i) {
        const int place = int(i) + 1;
        const int lost = rules.TrophiesLost(place, isWinningLeaderboard, trophyArena);
        entries[i]->Configure(
            int(i), rules, playerList[i], colour,
            playerList[i]._isLocalPlayer ? ControllerPlayerProfile::TrophiesToLose(lost) : std::abs(lost),
            rules.TrophiesWon(playerList[i], place, isWinningLeaderboard, trophyArena), isTeamGame);
    }
}
