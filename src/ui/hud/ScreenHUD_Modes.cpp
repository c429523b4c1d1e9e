// What the HUD shows in each way to fight: its rules say it.
#include "engine/core/ViewExtensions.h"
#include "match/ControllerCTF.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "ui/BackgroundMusic.h"
#include "ui/hud/ScreenHUD.h"

using Extensions::Show;

Ref<BaseSeaGameModeRules> ScreenHUD::Rules() { return ControllerGameRules::_pInstance()->GetCurrentRules()._rules; }

void ScreenHUD::HideModeWidgets() {
    for (const Ref<SceneObject>& widget : {_goKillsHolder, _goPlayerCount, _goTimer, _goCoinScore, _goHuntScore,
                                           _goFFAScore, _goScoreHolder, _goCurseHolder, _goLeaveBtn, _goStormHolder})
        Show(widget, false);
    Show(_teamScoreController, false);
}

void ScreenHUD::ShowWidget(eHudWidget widget) const {
    const auto showScore = [this](const Ref<SceneObject>& score) {
        Show(_goScoreHolder, true);
        Show(score, true);
    };
    switch (widget) {
        case eHudWidget::KILLS: return Show(_goKillsHolder, true);
        case eHudWidget::PLAYER_COUNT: return Show(_goPlayerCount, true);
        case eHudWidget::TIMER: return Show(_goTimer, true);
        case eHudWidget::COIN_SCORE: return showScore(_goCoinScore);
        case eHudWidget::HUNT_SCORE: return showScore(_goHuntScore);
        case eHudWidget::FFA_SCORE: return showScore(_goFFAScore);
        case eHudWidget::CURSE: return Show(_goCurseHolder, true);
        case eHudWidget::TEAM_SCORES: return Show(_teamScoreController, true);
    }
}

void ScreenHUD::UpdateHudForGameMode() {
    HideModeWidgets();
    _leadPlayerBanner->Hide();
    const auto& roster = ControllerNetworkUsers::_pInstance();
    SetPlayerPosition(roster ? roster->_pNumberOfUsersWithBoatAssigned() : 0);
    __pReadyToShow = true;
    const Ref<BaseSeaGameModeRules> rules = Rules();
    if (!rules) return;

    const GameTypeConfig& game = rules->GetGameTypeConfig();
    for (const eHudWidget widget : game._hudWidgets) ShowWidget(widget);
    Show(_goStormHolder, rules->_pRuleData()._pIsShrinkingBoundary);
    if (_teamScoreController) _teamScoreController->SetGameType(game);
    if (_imgFFAScore) Extensions::SetSpriteIfChanged(*_imgFFAScore, game._scoreIcon);
    if (_goalPointer) _goalPointer->SetIcon(game._goalIcon ? game._goalIcon : game._scoreIcon);
    const Ref<ControllerCTF>& flags = ControllerCTF::_pInstance();
    if (flags && _flagPointer) _flagPointer->SetTeamFlag(flags->_pOpposingTeam());
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(game._hasEventMusic, 1);
}

void ScreenHUD::ShowRoundStartMessage() {
    const Ref<BaseSeaGameModeRules> rules = Rules();
    if (!ControllerNetworkGame::_pExists() || !rules || rules->GetGameTypeConfig()._startMessage.empty()) return;
    const std::string message = "IN_GAME_MESSAGING." + rules->GetGameTypeConfig()._startMessage;
    ShowLocalisedBannerMessage(message + ".TITLE", message + ".SUBTITLE");
}
