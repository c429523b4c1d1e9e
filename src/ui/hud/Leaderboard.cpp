#include "ui/hud/Leaderboard.h"

#include "progression/GameData.h"

DESCRIBE(Leaderboard, PlayerBoard<LeaderboardEntry>)

namespace {

struct Trophies {
    int won = 0, lost = 0;
};

Trophies InTeam(eGameTypes gameType, const LeaderboardEntryUserData& player, int place, int teamIdx, bool isWinner,
                eArena arena) {
    const GameData& data = *GameData::_pInstance();
    if (gameType == eGameTypes::CURSE) {
        const int kills = teamIdx == 0 ? player._kills : 0;
        return {.won = data.GetCurseScore(kills, float(player._timeAlive.TotalSeconds())) *
                       GameData::ArenaMultiplier(arena)};
    }
    if (gameType == eGameTypes::KING_OF_THE_HILL) {
        const int trophies = data.KOTHTrophiesWonLost(place, isWinner) * GameData::ArenaMultiplier(arena);
        return isWinner ? Trophies{.won = trophies} : Trophies{.lost = trophies};
    }
    return isWinner ? Trophies{.won = data.TrophiesWonInArenaAtPosition(place, arena, true)}
                    : Trophies{.lost = data.TrophiesLostOnDeathInArenaAtPosition(place, arena, true)};
}

Trophies Alone(int place, eArena arena) {
    const GameData& data = *GameData::_pInstance();
    return {data.TrophiesWonInArenaAtPosition(place, arena), data.TrophiesLostOnDeathInArenaAtPosition(place, arena)};
}

}  // namespace

void Leaderboard::Configure(eGameTypes gameType, const Players& playerList, int teamIdx, bool isWinningLeaderboard,
                            bool isTeamGame, eArena trophyArena) {
    const std::optional<Colour> colour = ShowTeam(gameType, teamIdx, isTeamGame);
    const auto entries = ShowEntries(playerList.size());
    for (size_t i = 0; i < entries.size(); ++i) {
        const int place = int(i);
        const auto [won, lost] =
            isTeamGame ? InTeam(gameType, playerList[i], place, teamIdx, isWinningLeaderboard, trophyArena)
                       : Alone(place, trophyArena);
        entries[i]->Configure(place, gameType, playerList[i], colour, lost, won, isTeamGame);
    }
}
