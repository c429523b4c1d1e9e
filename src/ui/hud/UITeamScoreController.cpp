/*
 * Passes scores and the icon of the game type on to the holders of the teams, which write them to
 * their own label and image.
 */
#include "ui/hud/UITeamScoreController.h"

#include "engine/core/ViewExtensions.h"
#include "match/GameTypeConfig.h"
#include "progression/eTeamId.h"

DESCRIBE(UITeamScoreHolder, Component, _imgIcon, _txtScoreLabel, _teamId)
DESCRIBE(UITeamScoreController, Component, _scoreHolders)

void UITeamScoreHolder::SetScore(const std::string& score) { Extensions::Write(_txtScoreLabel, score); }
void UITeamScoreHolder::SetGameMode(const GameTypeConfig& game) {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, game._scoreIcon);
}

void UITeamScoreController::SetScore(eTeamId team, const std::string& score) {
    // The first holder with this team takes the score and ends the search, so a second one for the
    // same team is not written. A team without a holder is passed over.
    for (const Ref<UITeamScoreHolder>& holder : _scoreHolders)
        if (holder && holder->_pTeamId() == team) return holder->SetScore(score);
}
void UITeamScoreController::SetGameType(const GameTypeConfig& game) {
    for (const Ref<UITeamScoreHolder>& holder : _scoreHolders)
        if (holder) holder->SetGameMode(game);
}
void UITeamScoreController::ResetScores() {
    for (const Ref<UITeamScoreHolder>& holder : _scoreHolders)
        if (holder) holder->ResetScores();
}
