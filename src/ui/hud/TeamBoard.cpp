/*
 * Fills the board of one team: ShowTeam gives the colour, ShowEntries the rows, and each row gets
 * its player and that colour.
 */
#include "ui/hud/TeamBoard.h"

DESCRIBE(TeamEntry, PlayerRow)
DESCRIBE(TeamBoard, PlayerBoard<TeamEntry>)

void TeamBoard::Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx, bool isTeamGame) {
    const std::optional<Colour> colour = ShowTeam(rules, teamIdx, isTeamGame);
    const auto entries = ShowEntries(playerList.size());
    for (size_t i = 0; i < entries.size(); ++i) entries[i]->Configure(int(i), playerList[i], colour);
}
