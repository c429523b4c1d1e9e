/*
 * Fills the banner from two sources: icon and title come from the rules handed in, the subtitle
 * from the running match, whose arena must therefore be set before SetBanner() is called.
 */
#include "ui/frontend/UIGameModeBanner.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "progression/RunningMatch.h"

DESCRIBE(UIGameModeBanner, Component, _imgGameIcon, _txtTitle, _txtSubtitle, OnBtnEventInfo)

void UIGameModeBanner::SetBanner(const ControllerGameRules::GameRuleData& gameRuleData) {
    _imgGameIcon->SetSprite(gameRuleData._icon);
    _txtTitle->SetText(LocalisationFacade::Instance().GetString(gameRuleData._locIdName));
    Extensions::SetTextIfChanged(*_txtSubtitle, GameData::GetArenaName(RunningMatch::_pCurrentArena()));
}
