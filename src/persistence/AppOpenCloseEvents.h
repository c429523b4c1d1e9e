// Two clean events out of pauses, lost focus, quitting and destruction: the app was opened, the app was closed.
#pragma once

#include "engine/core/ControllerBase.h"
#include "persistence/EnsuringEvent.h"
#include "runtime/core/DateTime.h"

namespace TovakEngine {

// Each comes once for a change. What must survive is saved with the second one.
class AppOpenCloseEvents : public ControllerBase<AppOpenCloseEvents> {
    DESCRIBED(AppOpenCloseEvents)
public:
    static void EnsureInstance() { MakeInstance("AppOpenCloseEvents"); }
    // Adding a handler brings the component into being.
    static auto& _pOnAppOpen() { return _onAppOpen; }
    static auto& _pOnAppClose() { return _onAppClose; }
    static bool _pHasHandledAppOpen() { return _hasHandledAppOpen; }
    static bool _pHasHandledAppClose() { return _hasHandledAppClose; }

    // Of the last closing; while the app opens, still of the one before.
    static bool _pHasAppClosedTime();
    static TimeSpan _pAppClosedTimeSpan();
    static float _pAppOpenLength();  // seconds in all runs
    static TimeSpan _pAppOpenTimeSpan() { return TimeSpan::FromSeconds(_pAppOpenLength()); }
    static bool _pClosedForPopup() { return false; }  // there are no adverts and purchases that cover the game

    void OnCreation() override;
    void BeforeFirstFrame() override;
    void EachFrame() override;
    void OnPause(bool isPaused) override { isPaused ? OnQuit() : Notice(true); }
    void OnFocus(bool hasFocus) override { Notice(hasFocus); }
    void OnQuit() override;
    void OnDestruction() override;

private:
    void Notice(bool isOpen);
    static void OnAppOpened();
    static void OnAppClosed();
    static void OnSave();

    static inline EnsuringEvent<&EnsureInstance> _onAppOpen, _onAppClose;
    static inline bool _hasHandledAppOpen = false, _hasHandledAppClose = false;
    static inline bool _wasJustResumed = false;  // the next frame is as long as the pause
    static inline float _appOpenLengthSinceSave = 0;
};

}  // namespace TovakEngine
