/*
 * Turns network users into list entries, makes up entries for trials, and dresses the team header
 * of a board.
 */
#include "ui/hud/PlayerBoard.h"

#include "progression/GameData.h"
#include "runtime/core/Random.h"

DESCRIBE(PlayerBoardBase, Component, _entriesContainer, _transTeamLabel, _imgTeamColor, _txtTeamName)

PlayerBoardBase::Players PlayerBoardBase::UserDatasToEntryDatas(const std::vector<Ref<UserData>>& userDatas) {
    Players players;
    // A user without a readable entry is skipped and the order is kept, so an index into the
    // answer need not match one into userDatas.
    for (const Ref<UserData>& userData : userDatas)
        if (auto player = LeaderboardEntryUserData::FromNetworkUserData(userData)) players.push_back(*player);
    return players;
}

PlayerBoardBase::Players PlayerBoardBase::GetTestPlayerList(int count) {
    Players players;
    // Drawn once before the loop, so no more than one entry is made as the local player.
    const int local = LooksRandom::Int(0, count);
    for (int i = 0; i < count; ++i) players.push_back(LeaderboardEntryUserData::GetTestData(i == local));
    return players;
}

std::optional<Colour> PlayerBoardBase::ShowTeam(const BaseSeaGameModeRules& rules, int teamIdx, bool isTeamGame) {
    _transTeamLabel->Object().SetActive(isTeamGame);
    // Leaves before asking the rules for a team; the empty answer lets rows keep their authored
    // colour.
    if (!isTeamGame) return {};
    const TeamData team = rules.GetTeamData(teamIdx);
    _txtTeamName->SetText(team._pNameLocalised());
    _imgTeamColor->SetColour(team._color);
    return team._color;
}
