/*
 * Shows a board for each team and closes itself when the time is up. Configure fills the boards
 * and sets the time, OnShowScreen starts the clock at 0, and Tick counts until it ends the flow.
 */
#include "ui/hud/ScreenLayerTeamBoards.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

DESCRIBE(ScreenLayerTeamBoards, ScreenBaseProject<ScreenLayerTeamBoards>, _teamboards)

void ScreenLayerTeamBoards::Configure(const BaseSeaGameModeRules& rules,
                                      const std::vector<std::vector<Ref<UserData>>>& leaderboards, float showTime) {
    std::vector<TeamBoard::Players> lists;
    for (const auto& users : leaderboards) lists.push_back(TeamBoard::UserDatasToEntryDatas(users));
    Configure(rules, lists, showTime);
}

void ScreenLayerTeamBoards::Configure(const BaseSeaGameModeRules& rules,
                                      const std::vector<TeamBoard::Players>& leaderboards, float showTime) {
    _showTime = showTime;
    // Too many lists are logged but do no harm: the loop runs over the boards, so of three lists
    // on two boards the third is simply not shown.
    if (leaderboards.size() > _teamboards.size())
        Log::Error("Not enough leaderboards set up! Add some more to the screen and add them to the _teamboards array");
    for (size_t i = 0; i < _teamboards.size(); ++i) {
        const bool isShown = i < leaderboards.size();
        if (isShown) _teamboards[i]->Configure(rules, leaderboards[i], int(i), leaderboards.size() > 1);
        _teamboards[i]->Object().SetActive(isShown);
    }
}

void ScreenLayerTeamBoards::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _time = 0;
}

void ScreenLayerTeamBoards::Tick() {
    ScreenBaseProject::Tick();
    _time += Time::Delta();
    // A layer already on its way out isn't ended a second time.
    if (_time <= _showTime || _pCurrentTweenType() == ScreenTweenType::TweenOut) return;
    _time = 0;
    EndFlow();
}
