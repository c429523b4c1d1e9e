#include "ui/hud/UILeadPlayerBanner.h"

#include "engine/core/ViewExtensions.h"
#include "match/GameTypeConfig.h"

DESCRIBE(UILeadPlayerBanner, Component, _txtScore, _txtPlayersName, _imgIcon)

void UILeadPlayerBanner::SetData(const std::string& name, const std::string& score, const GameTypeConfig& game) {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, game._scoreIcon);
    Extensions::Write(_txtPlayersName, name);
    Extensions::Write(_txtScore, score);
}
