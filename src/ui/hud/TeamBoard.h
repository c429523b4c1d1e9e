// A team before the battle: its name, its colour, and who is in it.
#pragma once

#include "ui/hud/PlayerBoard.h"

class TeamEntry : public PlayerRow {
    DESCRIBED(TeamEntry)
public:
    void Configure(int listIndex, const LeaderboardEntryUserData& userData, std::optional<Colour> bgColor) {
        Show(listIndex, userData, bgColor);
    }
};

class TeamBoard : public PlayerBoard<TeamEntry> {
    DESCRIBED(TeamBoard)
public:
    void Configure(const BaseSeaGameModeRules& rules, const Players& playerList, int teamIdx, bool isTeamGame);
};
