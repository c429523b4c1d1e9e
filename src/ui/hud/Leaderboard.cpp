#include "ui/hud/Leaderboard.h"

#include "progression/ControllerPlayerProfile.h"

DESCRIBE(Leaderboard, PlayerBoard<LeaderboardEntry>)

void Leaderboard::Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx,
                            bool isWinningLeaderboard, bool isTeamGame, eArena trophyArena) {
    const std::optional<Colour> colour = ShowTeam(rules, teamIdx, isTeamGame);
    if (isTeamGame && !playerList.empty() && !playerList.front()._teamScore.empty())
        _txtTeamName->SetText(_txtTeamName->Text() + "    " + playerList.front()._teamScore);
    const auto entries = ShowEntries(playerList.size());
    _ownResult.reset();
    _levelScore.clear();
    int before = 0;  // trophies of the row above
    for (size_t i = 0; i < entries.size(); ++i) {
        const LeaderboardEntryUserData& player = playerList[i];
        const int place = int(i) + 1;
        const int loss = rules.TrophiesLost(place, isWinningLeaderboard, trophyArena);
        const int lost = player._isLocalPlayer ? ControllerPlayerProfile::TrophiesToLose(loss) : std::abs(loss);
        const int won = rules.TrophiesWon(player, place, isWinningLeaderboard, trophyArena);
        const int trophies = lost != 0 ? -std::abs(lost) : won;
        const bool isLevel =
            i > 0 && player._exactScore && player._exactScore == playerList[i - 1]._exactScore && trophies != before;
        before = trophies;
        const bool isOwn = player._isLocalPlayer || (i > 0 && playerList[i - 1]._isLocalPlayer);
        if (isLevel && (isOwn || _levelScore.empty())) _levelScore = player._score;
        entries[i]->Configure(int(i), rules, player, colour, lost, won, isTeamGame);
        if (player._isLocalPlayer) _ownResult = {place, player._score, trophies, colour, player._kills};
    }
}
