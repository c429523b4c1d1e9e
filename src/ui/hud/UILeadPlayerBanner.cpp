/*
 * Writes name, score and icon of the banner, and sets the icon only when it differs from the one
 * shown.
 */
#include "ui/hud/UILeadPlayerBanner.h"

#include "engine/core/ViewExtensions.h"

DESCRIBE(UILeadPlayerBanner, Component, _txtScore, _txtPlayersName, _imgIcon)

void UILeadPlayerBanner::SetData(const std::string& name, const std::string& score, const Ref<Sprite>& icon) {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, icon);
    Extensions::Write(_txtPlayersName, name);
    Extensions::Write(_txtScore, score);
}
