/*
 * Finds the authored object and label for each kind of counter, shows those that a game mode asks
 * for, and writes their values. Hide, ShowFor and Write all go through Of, so a new counter needs
 * its case there. ShowFor switches the listed counters on but none off, so Hide has to come before
 * it when the mode changes.
 */
#include "ui/hud/HUDCounters.h"

#include "engine/core/ViewExtensions.h"
#include "match/BaseSeaGameModeRules.h"
#include "presentation/screens/ScreenBase.h"
#include "runtime/core/Text.h"
#include "weather/ControllerBattleArea.h"
#include "weather/ControllerWindDirection.h"

DESCRIBE(HUDCounters, Component, _kills, _afloat, _timer, _coins, _hunt, _ffa, _curse, _storm, _leave, _txtKills,
         _txtAfloat, _txtTimer, _txtCoins, _txtHunt, _txtFFA, _txtCurse, _txtStorm, _txtWind, _scores, _txtPosition,
         _imgFFA, _teams, _timerPulse)

using Extensions::Show;

HUDCounters::Counter HUDCounters::Of(eHudWidget counter) const {
    switch (counter) {
        case eHudWidget::KILLS: return {_kills, _txtKills};
        case eHudWidget::PLAYER_COUNT: return {_afloat, _txtAfloat};
        case eHudWidget::TIMER: return {_timer, _txtTimer};
        case eHudWidget::COIN_SCORE: return {_coins, _txtCoins};
        case eHudWidget::HUNT_SCORE: return {_hunt, _txtHunt};
        case eHudWidget::FFA_SCORE: return {_ffa, _txtFFA};
        case eHudWidget::CURSE: return {_curse, _txtCurse};
        // Team scores have no single label, so Write has nowhere to put text for them.
        // WriteTeamScore passes it to _teams instead.
        case eHudWidget::TEAM_SCORES: return {_teams ? &_teams->Object() : nullptr, nullptr};
    }
    // A value outside the cases gives an empty pair.
    return {};
}

void HUDCounters::Hide() {
    for (const eHudWidget counter : Enum<eHudWidget>::Values()) Show(Of(counter).holder, false);
    // These three belong to no single counter, so the loop above doesn't reach them.
    for (const Ref<SceneObject>& other : {_scores, _storm, _leave}) Show(other, false);
}

void HUDCounters::ShowFor(const BaseSeaGameModeRules& rules) {
    const GameTypeConfig& game = rules.GetGameTypeConfig();
    for (const eHudWidget counter : game._hudWidgets) {
        const Ref<SceneObject> holder = Of(counter).holder;
        Show(holder, true);
        // A counter directly under _scores can't be seen while that parent is off. The first such
        // counter switches it on, and a mode without one leaves it as it was.
        if (holder && _scores && holder->Parent() == _scores.Get()) Show(_scores, true);
    }
    // Unlike the counters, this is set either way, by whether the boundary shrinks.
    Show(_storm, rules._pRuleData()._pIsShrinkingBoundary);
    if (_teams) _teams->SetGameType(game);
    if (_imgFFA) Extensions::SetSpriteIfChanged(*_imgFFA, game._scoreIcon);
}

// Before the start, too, or the clocks of the last battle would stand there.
void HUDCounters::FollowWeather() {
    if (_txtStorm && ControllerBattleArea::_pExists())
        Extensions::Write(_txtStorm, ControllerBattleArea::_pInstance()->_pTimeTillNextShrinkPrint());
    if (_txtWind && ControllerWindDirection::_pExists())
        Extensions::Write(_txtWind, ControllerWindDirection::_pInstance()->_pTimeTillNextChangePrint());
}

void HUDCounters::Write(eHudWidget counter, const std::string& text) const {
    Extensions::Write(Of(counter).text, text);
}
void HUDCounters::WriteShips(eHudWidget counter, int remaining, int total) const {
    // The localised pattern gets the remaining ships first and the total second.
    Write(counter, Format(ScreenBase::Localise("SCREEN_HUD.PLACE"), remaining, total));
}
// Position 3 is written as "#3", without localisation.
void HUDCounters::WritePosition(int position) const { Extensions::Write(_txtPosition, "#" + std::to_string(position)); }
void HUDCounters::WriteTeamScore(eTeamId team, const std::string& score) const {
    if (_teams) _teams->SetScore(team, score);
}
void HUDCounters::PulseTimer() const {
    // Restarted rather than played, so a pulse begins from its start at each call.
    if (_timerPulse) _timerPulse->Restart();
}
