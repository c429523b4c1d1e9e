/*
 * Fills one list of results, row by row. The base class gives the team's colour and the rows; the
 * rules give what each place loses and wins, and the two are netted into one change that the row
 * gets as either a loss or a gain.
 */
#include "ui/hud/Leaderboard.h"

#include "progression/ControllerPlayerProfile.h"

DESCRIBE(Leaderboard, PlayerBoard<LeaderboardEntry>)

void Leaderboard::Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx,
                            bool isWinningLeaderboard, bool isTeamGame, eArena trophyArena) {
    const std::optional<Colour> colour = ShowTeam(rules, teamIdx, isTeamGame);
    const auto entries = ShowEntries(playerList.size());
    for (size_t i = 0; i < entries.size(); ++i) {
        const LeaderboardEntryUserData& player = playerList[i];
        const int place = int(i) + 1;
        const int loss = std::abs(rules.TrophiesLost(place, isWinningLeaderboard, trophyArena));
        const int lost = player._isLocalPlayer ? ControllerPlayerProfile::TrophiesToLose(loss) : loss;
        const int won = rules.TrophiesWon(player, place, isWinningLeaderboard, trophyArena);
        // Won 3 and lost 5 makes -2: the row gets a loss of 2 and a gain of 0.
        const int change = std::max(won, 0) - lost;  // a server may let the last ones win some, too
        entries[i]->Configure(int(i), rules, player, colour, std::max(-change, 0), std::max(change, 0), isTeamGame);
    }
}
