#include "ui/hud/UILeadPlayerBanner.h"

#include "engine/core/ViewExtensions.h"

DESCRIBE(UILeadPlayerBanner, Component, _txtScore, _txtPlayersName, _goDeathMatchIcon, _goDDIcon, _goHuntIcon)

void UILeadPlayerBanner::SetData(const std::string& name, const std::string& score, eGameTypes gameType) {
    if (std::exchange(_currentGametype, gameType) != gameType) ShowIcon(gameType);
    if (_txtPlayersName) Extensions::SetTextIfChanged(*_txtPlayersName, name);
    if (_txtScore) Extensions::SetTextIfChanged(*_txtScore, score);
}

void UILeadPlayerBanner::ShowIcon(eGameTypes gameType) const {
    if (_goDeathMatchIcon) _goDeathMatchIcon->SetActive(gameType == eGameTypes::DEATH_MATCH);
    if (_goDDIcon) _goDDIcon->SetActive(gameType == eGameTypes::MONEY_DASH);
    if (_goHuntIcon) _goHuntIcon->SetActive(gameType == eGameTypes::HUNT);
}
