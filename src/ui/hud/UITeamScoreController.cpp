#include "ui/hud/UITeamScoreController.h"

#include "engine/core/ViewExtensions.h"
#include "progression/eGameTypes.h"
#include "progression/eTeamId.h"

DESCRIBE(UITeamScoreHolder, Component, _goFlagIcon, _goStrongHoldIcon, _txtScoreLabel, _teamId)
DESCRIBE(UITeamScoreController, Component, _scoreHolders)

void UITeamScoreHolder::SetScore(const std::string& score) {
    if (_txtScoreLabel) Extensions::SetTextIfChanged(*_txtScoreLabel, score);
}
void UITeamScoreHolder::SetGameMode(eGameTypes type) {
    if (_goFlagIcon) _goFlagIcon->SetActive(type == eGameTypes::CAPTURE_THE_FLAG);
    if (_goStrongHoldIcon) _goStrongHoldIcon->SetActive(type != eGameTypes::CAPTURE_THE_FLAG);
}

void UITeamScoreController::SetScore(eTeamId team, const std::string& score) {
    for (const Ref<UITeamScoreHolder>& holder : _scoreHolders)
        if (holder && holder->_pTeamId() == team) return holder->SetScore(score);
}
void UITeamScoreController::SetGameType(eGameTypes type) {
    for (const Ref<UITeamScoreHolder>& holder : _scoreHolders)
        if (holder) holder->SetGameMode(type);
}
void UITeamScoreController::ResetScores() {
    for (const Ref<UITeamScoreHolder>& holder : _scoreHolders)
        if (holder) holder->ResetScores();
}
