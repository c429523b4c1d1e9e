/*
 * Drives the living SafeTimer objects from one Updater. Constructors and destructors keep the
 * shared list _timers; each frame adds unscaled time to the timers that run, and a save moves the
 * counted time into their saved values. When the app opens, OnAppOpen marks the next frame to be
 * left out, and after a popup it adds the closed time to running timers that do not pause for
 * popups.
 */
#include "persistence/SafeTimer.h"

#include "engine/core/Utils.h"
#include "persistence/AppOpenCloseEvents.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace TovakEngine {

DESCRIBE(SafeTimer::Updater, Component)

namespace {

SaveDataFacade::Group TimerGroup() { return SaveDataFacade::FindOrCreateSaveDataGroup("SAFETIMER"); }

}  // namespace

SafeTimer::SafeTimer(const std::string& timerID, bool paused, bool pauseForPopups)
    : _timerID(timerID),
      _pauseForPopups(pauseForPopups),
      _savedTime(Utils::MakeSafeIDStr(timerID), 0.0f, TimerGroup()),
      _isPaused(Utils::MakeSafeIDStr(timerID) + "_PAUSED", paused, TimerGroup()) {
    // The list holds the bare address, so a timer must stay where it was built until its
    // destructor takes it out.
    _timers.push_back(this);
}
SafeTimer::~SafeTimer() { std::erase(_timers, this); }

void SafeTimer::ResetTime() {
    _pSavedTime(0);
    _timeSinceSave = 0;
}
void SafeTimer::Reset(bool andPause) {
    ResetTime();
    _pIsPaused(andPause);
}
void SafeTimer::SaveTime() {
    // The sum has to be stored before the counter is cleared: 100 saved and 5 counted become 105
    // and 0, and the total stays 105.
    _pSavedTime(_pTimeSecs());
    _timeSinceSave = 0;
}

// ---- all timers ----

void SafeTimer::StaticInit() {
    AppOpenCloseEvents::_pOnAppOpen().AddOnce(&SafeTimer::OnAppOpen);
    SaveDataFacade::_pOnSave.AddOnce(&SafeTimer::SaveTimers);
    SceneObject::Create("SafeTimersUpdater").Add<Updater>();
}
RUN_ON_LOAD(SafeTimer::StaticInit)

void SafeTimer::StaticUpdate(float dt) {
    for (SafeTimer* timer : _timers)
        if (timer->_pIsRunning()) timer->AddTime(dt);
}
void SafeTimer::SaveTimers() {
    for (SafeTimer* timer : _timers) timer->SaveTime();
}
void SafeTimer::CheckAddClosedForPopupTime(float closedForPopupTime) {
    for (SafeTimer* timer : _timers)
        if (timer->_pIsRunning() && !timer->_pauseForPopups) timer->AddTime(closedForPopupTime);
}

void SafeTimer::OnAppOpen() {
    _wasAppJustResumed = true;
    if (AppOpenCloseEvents::_pClosedForPopup())
        CheckAddClosedForPopupTime(float(AppOpenCloseEvents::_pAppClosedTimeSpan().TotalSeconds()));
}

void SafeTimer::Updater::EachFrame() {
    if (!AppOpenCloseEvents::_pHasHandledAppOpen()) return;
    // The exchange clears the mark, so one frame is left out and the next counts again.
    if (!std::exchange(_wasAppJustResumed, false)) StaticUpdate(Time::UnscaledDelta());
}

}  // namespace TovakEngine
