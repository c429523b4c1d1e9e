// What the HUD shows in each way to fight.
#include "actors/users/ControllerNetworkUsers.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerCTF.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "ui/BackgroundMusic.h"
#include "ui/hud/ScreenHUD.h"

eGameTypes ScreenHUD::GameType() {
    const Ref<BaseSeaGameModeRules> rules = ControllerGameRules::_pInstance()->GetCurrentRules()._rules;
    return rules ? rules->_pGameType() : eGameTypes::NONE;
}

void ScreenHUD::HideModeWidgets() {
    for (const Ref<SceneObject>& widget : {_goKillsHolder, _goPlayerCount, _goTimer, _goCoinScore, _goHuntScore,
                                           _goFFAScore, _goScoreHolder, _goCurseHolder, _goLeaveBtn, _goStormHolder})
        if (widget) widget->SetActive(false);
    if (_teamScoreController) _teamScoreController->Object().SetActive(false);
}

void ScreenHUD::UpdateHudForGameMode() {
    using enum eGameTypes;
    HideModeWidgets();
    _leadPlayerBanner->Hide();
    const auto& roster = ControllerNetworkUsers::_pInstance();
    SetPlayerPosition(roster ? roster->_pNumberOfUsersWithBoatAssigned() : 0);

    const eGameTypes type = GameType();
    const auto show = [&](std::initializer_list<Ref<SceneObject>> widgets) {
        for (const Ref<SceneObject>& widget : widgets)
            if (widget) widget->SetActive(true);
    };
    switch (type) {
        case BATTLE_ROYALE:
        case BATTLE_ROYALE_TREASURE: show({_goKillsHolder, _goPlayerCount}); break;
        case HUNT: show({_goTimer, _goHuntScore, _goScoreHolder}); break;
        case MONEY_DASH: show({_goTimer, _goCoinScore, _goScoreHolder}); break;
        case DEATH_MATCH: show({_goTimer, _goFFAScore, _goScoreHolder}); break;
        case CURSE: show({_goTimer, _goCurseHolder}); break;
        case CAPTURE_THE_FLAG:
        case KING_OF_THE_HILL:
            show({_goTimer});
            if (_teamScoreController) {
                _teamScoreController->Object().SetActive(true);
                _teamScoreController->SetGameType(type);
            }
            break;
        default: break;
    }
    const Ref<BaseSeaGameModeRules> rules = ControllerGameRules::_pInstance()->GetCurrentRules()._rules;
    if (rules && rules->_pRuleData()._pIsShrinkingBoundary) show({_goStormHolder});
    const Ref<ControllerCTF>& flags = ControllerCTF::_pInstance();
    if (type == CAPTURE_THE_FLAG && flags && _flagPointer) _flagPointer->SetTeamFlag(flags->_pOpposingTeam());
    const bool isEvent = type != BATTLE_ROYALE && type != BATTLE_ROYALE_TREASURE && type != FREE_SAIL;
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(isEvent, 1);
    __pReadyToShow = true;
}

void ScreenHUD::ShowRoundStartMessage() {
    using enum eGameTypes;
    const eGameTypes type = GameType();
    if (!ControllerNetworkGame::_pExists() || type == NONE || type == FREE_SAIL) return;
    static const std::pair<eGameTypes, const char*> events[] = {
        {BATTLE_ROYALE, "EVENT_BR_START"},      {FTUE, "EVENT_BR_START"},
        {CAPTURE_THE_FLAG, "EVENT_FLAG_START"}, {HUNT, "EVENT_SKULL_START"},
        {MONEY_DASH, "EVENT_DASH_START"},       {CURSE, "EVENT_CURSE_START"},
        {DEATH_MATCH, "EVENT_FREE_START"},      {KING_OF_THE_HILL, "EVENT_STRONG_START"}};
    std::string event = "ROUND_START";
    for (const auto& [of, name] : events)
        if (of == type) event = name;
    ShowLocalisedBannerMessage("IN_GAME_MESSAGING." + event + ".TITLE", "IN_GAME_MESSAGING." + event + ".SUBTITLE");
}
