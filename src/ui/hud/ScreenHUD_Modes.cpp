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

void ScreenHUD::UpdateHudForGameMode() {
    // Both go before the rules are looked up, so when there are none the early return below leaves
    // nothing standing from the mode before.
    _counters->Hide();
    _leadPlayerBanner->Hide();
    const auto& roster = ControllerNetworkUsers::_pInstance();
    SetPlayerPosition(roster ? roster->_pNumberOfUsersWithBoatAssigned() : 0);
    // Set ahead of the early return, so the HUD counts as ready even while no rules are to be had.
    __pReadyToShow = true;
    const Ref<BaseSeaGameModeRules> rules = Rules();
    if (!rules) return;

    _counters->ShowFor(*rules);
    const GameTypeConfig& game = rules->GetGameTypeConfig();
    // A mode without a goal icon of its own marks its goal with the score icon.
    if (_goalPointer) _goalPointer->SetIcon(game._goalIcon ? game._goalIcon : game._scoreIcon);
    const Ref<ControllerCTF>& flags = ControllerCTF::_pInstance();
    if (flags && _flagPointer) _flagPointer->SetTeamFlag(flags->_pOpposingTeam());
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(game._hasEventMusic, 1);
}

void ScreenHUD::ShowRoundStartMessage() {
    const Ref<BaseSeaGameModeRules> rules = Rules();
    if (!ControllerNetworkGame::_pExists() || !rules || rules->GetGameTypeConfig()._startMessage.empty()) return;
    // The rules give only the middle of the key: a _startMessage of "RACE" is looked up as
    // IN_GAME_MESSAGING.RACE.TITLE and IN_GAME_MESSAGING.RACE.SUBTITLE.
    const std::string message = "IN_GAME_MESSAGING." + rules->GetGameTypeConfig()._startMessage;
    ShowLocalisedBannerMessage(message + ".TITLE", message + ".SUBTITLE");
}
