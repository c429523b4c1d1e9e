// A row of the results: who came where, with what score, and what it brought.
#pragma once

#include "match/BaseSeaGameModeRules.h"
#include "ui/hud/PlayerRow.h"

class LeaderboardEntry : public PlayerRow {
    DESCRIBED(LeaderboardEntry)
public:
    static inline bool _showDebugText = false;

    // The place begins at 0. Without a colour the row keeps its own. A loss hides a gain.
    void Configure(int listIndex, const BaseSeaGameModeRules& rules, const LeaderboardEntryUserData& userData,
                   std::optional<Colour> bgColor, int trophiesLost, int trophiesGained, bool isTeamGame);
    void AnimateIn(float delay) override;

private:
    void ShowScore(int listIndex, const GameTypeConfig& game);
    void ShowTrophies(int listIndex, int lost, int gained, bool isTeamGame);

    // Authored.
    Ref<Label> _txtPlace_LocalPlayer, _txtPlace_RemotePlayer;
    Ref<SceneObject> _goWinner, _goSecond, _goThird;
    Ref<Label> _txtScore;
    Ref<Image> _imgScoreBackground, _imgScoreIcon;
    Colour _imgBgLossColour;  // of rows that cost trophies, in games without teams
    Ref<SceneObject> _goTrophyLossHolder, _goTrophyWinHolder;
    Ref<SceneObject> _goTrophyDividerHolder;  // above the eleventh
    Ref<Label> _txtTophyLost, _txtTrophyGained;
    Ref<Label> _txtDebugMessage;
};
