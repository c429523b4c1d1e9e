#include "ui/hud/UILeadPlayerBanner.h"

#include "engine/core/ViewExtensions.h"
#include "match/GameTypeConfig.h"

DESCRIBE(UILeadPlayerBanner, Component, _txtScore, _txtPlayersName, _imgIcon)

void UILeadPlayerBanner::SetData(const std::string& name, const std::string& score, const GameTypeConfig& game) {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, game._scoreIcon);
    if (_txtPlayersName) Extensions::SetTextIfChanged(*_txtPlayersName, name);
    if (_txtScore) Extensions::SetTextIfChanged(*_txtScore, score);
}
