// A row of the results: who came where, with what score, and what it brought.
#pragma once

#include "progression/eGameTypes.h"
#include "ui/hud/PlayerRow.h"

class LeaderboardEntry : public PlayerRow {
    DESCRIBED(LeaderboardEntry)
public:
    static constexpr const char* SCORE_FORMAT__TIME = "m\\:ss";

    // How scores look in a way to fight.
    struct GameTypeConfig {
        DESCRIBED(GameTypeConfig)
        eGameTypes _gameType = eGameTypes::NONE;
        Colour _scoreBackgroundCol{0, 0, 0, 0};
        Ref<SceneObject> _scoreIcon;
    };

    static inline bool _showDebugText = false;

    // The place begins at 0. Without a colour the row keeps its own. A loss hides a gain.
    void Configure(int listIndex, eGameTypes gameType, const LeaderboardEntryUserData& userData,
                   std::optional<Colour> bgColor, int trophiesLost, int trophiesGained, bool isTeamGame);
    void AnimateIn(float delay) override;

private:
    const GameTypeConfig* GetGameTypeConfig(eGameTypes gameType) const;  // none, and an error, for others
    void ShowScore(int listIndex, eGameTypes gameType);
    std::string ScoreText(eGameTypes gameType) const;
    void ShowTrophies(int listIndex, int lost, int gained, bool isTeamGame);

    // Authored.
    Ref<Label> _txtPlace_LocalPlayer, _txtPlace_RemotePlayer;
    Ref<SceneObject> _goWinner, _goSecond, _goThird;
    Ref<Label> _txtScore;
    Ref<Image> _imgScoreBackground;
    std::vector<GameTypeConfig> _gameTypeConfigs;
    Colour _imgBgLossColour;  // of rows that cost trophies, in games without teams
    Ref<SceneObject> _goTrophyLossHolder, _goTrophyWinHolder;
    Ref<SceneObject> _goTrophyDividerHolder;  // above the eleventh
    Ref<Label> _txtTophyLost, _txtTrophyGained;
    Ref<Label> _txtDebugMessage;
};
