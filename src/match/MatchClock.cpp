#include "match/MatchClock.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "islands/ControllerIslandHop.h"
#include "islands/IslandData.h"
#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/core/Time.h"
#include "weather/ControllerBattleArea.h"

void MatchClock::Advance(float seconds) {
    const GameModeData* const rules = SeaMatch::_pRuleData();
    if (rules && rules->_pIsShrinkingBoundary && ControllerBattleArea::_pExists())
        ControllerBattleArea::_pInstance()->UpdateSize(seconds);
    _gameTimer += seconds;
}

void MatchClock::CountMissed() { _missed = std::max(_missed + Time::UnscaledDelta() - Time::Delta(), 0.f); }

// Whoever loaded the arena for longer began later: the clock, and with it the storm, would stay behind for the match.
void MatchClock::CatchUp(double hostTime) {
    constexpr float Tolerated = 1;                 // seconds: less is the way that messages take
    constexpr float AtOnce = 300, Longest = 1e6f;  // a host may tell anything
    constexpr float Step = 0.1f;
    if (hostTime - _gameTimer < Tolerated || hostTime > Longest) return;
    for (const double end = std::min(hostTime, _gameTimer + AtOnce); _gameTimer < end;) Advance(Step);
}

void MatchClock::Tell() {
    constexpr float Apart = 5, Noticed = 1;  // seconds
    // The others have played on while the host stood still.
    if (_missed > Noticed && Rooms::CanMeetOthers()) CatchUp(_gameTimer + std::exchange(_missed, 0.f));
    if (_gameTimer < _nextTold) return;
    _nextTold = _gameTimer + Apart;
    MoveLifts(_gameTimer);
    NetworkConnectionManager::WriteRoomProperties(
        {{ControllerNetworkGame::KEY_CURRENT_GAME_TIME, float(_gameTimer)},
         {ControllerNetworkGame::KEY_BORDER_PROGRESS, ControllerBattleArea::_pStepsShrunken()}});
}

void MatchClock::Follow(float hostTime) {
    const double before = _gameTimer;
    CatchUp(hostTime);
    // What this frame has missed is added later. The rest of it counts if this machine becomes the host.
    _missed = std::min(_missed, 0.f) + float(before - _gameTimer);
    if (std::isfinite(hostTime)) MoveLifts(hostTime);
}

// Or whoever rides one would stand in the air for all others. The host's word may be late, but never early: who believed
// each would let riders fall through.
void MatchClock::MoveLifts(double time) {
    constexpr double MostEarly = 0.3, MostLate = 1;  // seconds
    const double began = Time::Now() - time, late = began - _liftsBegan;
    if (!IslandData::_pExists() || (late > -MostEarly && late < MostLate)) return;
    _liftsBegan = began;
    for (const Ref<ControllerIslandHop>& island : IslandData::_pInstance()->_pChestIslands())
        for (const TweenPlayer* lift :
             island ? island->Object().GetAllBelow<TweenPlayer>() : std::vector<TweenPlayer*>())
            if (lift->OtherEnd()) lift->Tween().MoveTo(float(time));
}
