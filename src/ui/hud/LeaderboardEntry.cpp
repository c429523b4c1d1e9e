/*
 * Fills one row of the results and lets its score pop in. `Configure` has the base class show the
 * player first, then sets place, score and trophies on top. That order matters for the background,
 * where the colour of a loss replaces the one set before. The authored labels and images are used
 * without a check, so they have to be set.
 */
#include "ui/hud/LeaderboardEntry.h"

#include "engine/core/Extensions.h"
#include "runtime/animation/Tween.h"

DESCRIBE(LeaderboardEntry, PlayerRow, _txtPlace_LocalPlayer, _txtPlace_RemotePlayer, _goWinner, _goSecond, _goThird,
         _txtScore, _imgScoreBackground, _imgScoreIcon, _imgBgLossColour, _goTrophyLossHolder, _goTrophyWinHolder,
         _goTrophyDividerHolder, _txtTophyLost, _txtTrophyGained, _txtDebugMessage)

void LeaderboardEntry::Configure(int listIndex, const BaseSeaGameModeRules& rules,
                                 const LeaderboardEntryUserData& userData, std::optional<Colour> bgColor,
                                 int trophiesLost, int trophiesGained, bool isTeamGame) {
    Show(listIndex, userData, bgColor);
    for (const Ref<Label>& place : {_txtPlace_LocalPlayer, _txtPlace_RemotePlayer})
        place->SetText(ToText(listIndex + 1));
    ShowScore(listIndex, rules.GetGameTypeConfig());
    // The sign of the loss does not matter: -5 and 5 both read "-5".
    ShowTrophies(listIndex, std::abs(trophiesLost), trophiesGained, isTeamGame);
    _goTrophyDividerHolder->SetActive(listIndex == 10 && !rules._pHasCurse());
    _txtDebugMessage->Object().SetActive(_showDebugText);
    if (rules._pHasCurse())
        _txtDebugMessage->SetText(Format("ZKills {0}, sTime {1}", userData._kills, ToText(userData._timeAlive)));
}

void LeaderboardEntry::ShowScore(int listIndex, const GameTypeConfig& game) {
    _imgScoreIcon->SetSprite(game._scoreIcon);
    _imgScoreBackground->SetColour(InRow(listIndex, game._scoreBackgroundCol));
    _txtScore->SetText(_userData._score);
}

void LeaderboardEntry::ShowTrophies(int listIndex, int lost, int gained, bool isTeamGame) {
    // Never both: with a loss of 2 and a gain of 3 the holder of the gain stays hidden.
    const bool isLoss = lost > 0, isGain = !isLoss && gained > 0;
    const Ref<SceneObject> badges[] = {_goWinner, _goSecond, _goThird};
    // The badges hang on a gain, so the first three go without when they won nothing.
    for (int place = 0; place < 3; ++place) badges[place]->SetActive(gained > 0 && listIndex == place);
    _goTrophyLossHolder->SetActive(isLoss);
    _goTrophyWinHolder->SetActive(isGain);
    _txtTophyLost->SetText("-" + ToText(lost));
    _txtTrophyGained->SetText("+" + ToText(gained));
    if (isLoss && !isTeamGame) _imgBg->SetColour(InRow(listIndex, _imgBgLossColour));
}

void LeaderboardEntry::AnimateIn(float delay) {
    PlayerRow::AnimateIn(delay);
    // Shrunk to nothing first, so that the score is unseen until its turn: with a delay of 1 it
    // starts to grow at 1.4 seconds.
    _txtScore->transform().SetLocalScale({});
    Tweens::Scale(_txtScore, 1, 0.2f).Ease(Ease::OutBack).Overshoot(8).Delay(delay + 0.4f);
}
