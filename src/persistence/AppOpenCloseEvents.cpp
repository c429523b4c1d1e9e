#include "persistence/AppOpenCloseEvents.h"

#include "persistence/BoundValue.h"
#include "persistence/InternetTime.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace TovakEngine {

DESCRIBE(AppOpenCloseEvents, Component)

namespace {

struct Stored {
    PlayerPrefsValue<DateTime> appClosedTime{"AOCE_ACT", DateTime()};  // the first moment: never closed
    PlayerPrefsValue<float> savedAppOpenLength{"AOCE_SAOL", 0.0f, true};
};
Stored& Get() {
    static Stored& stored = *new Stored();
    return stored;
}

}  // namespace

bool AppOpenCloseEvents::_pHasAppClosedTime() { return Get().appClosedTime._pValue() != DateTime(); }
TimeSpan AppOpenCloseEvents::_pAppClosedTimeSpan() {
    return InternetTime::_pFallbackNow() - Get().appClosedTime._pValue();
}
float AppOpenCloseEvents::_pAppOpenLength() { return Get().savedAppOpenLength._pValue() + _appOpenLengthSinceSave; }

// ---- the component ----

void AppOpenCloseEvents::OnCreation() {
    Object().KeepAcrossScenes();
    SaveDataFacade::_pOnSave.AddOnce(&AppOpenCloseEvents::OnSave);
}

void AppOpenCloseEvents::BeforeFirstFrame() { Notice(true); }

// Without focus the game goes on, but nobody plays.
void AppOpenCloseEvents::EachFrame() {
    if (!_hasHandledAppOpen || std::exchange(_wasJustResumed, false)) return;
    _appOpenLengthSinceSave += Time::UnscaledDelta();
}

// Without focus the game goes on, and the save that came with the closing may have failed.
void AppOpenCloseEvents::OnQuit() {
    if (_hasHandledAppClose) SaveDataFacade::Save();
    else Notice(false);
}

void AppOpenCloseEvents::OnDestruction() { OnAppClosed(); }

void AppOpenCloseEvents::Notice(bool isOpen) {
    if (isOpen) OnAppOpened();
    else OnAppClosed();
}

void AppOpenCloseEvents::OnAppOpened() {
    if (_hasHandledAppOpen) return;
    _wasJustResumed = true;
    _onAppOpen();
    _hasHandledAppOpen = true;
    _hasHandledAppClose = false;
}

void AppOpenCloseEvents::OnAppClosed() {
    if (_hasHandledAppClose) return;
    Get().appClosedTime._pValue(InternetTime::_pFallbackNow());
    _onAppClose();
    _hasHandledAppClose = true;
    _hasHandledAppOpen = false;
}

void AppOpenCloseEvents::OnSave() {
    Get().savedAppOpenLength._pValue(_pAppOpenLength());
    _appOpenLengthSinceSave = 0;
}

}  // namespace TovakEngine
