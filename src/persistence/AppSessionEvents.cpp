#include "persistence/AppSessionEvents.h"

#include "persistence/AppOpenCloseEvents.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

DESCRIBE(AppSessionEvents, Component, _appClosedLengthMaxSecs)

void AppSessionEvents::EnsureInstance() {
    constexpr const char* RESOURCE_NAME = "AppSessionEvents";
    if (_instance) return;
    const auto made = Clone(Resources::Load<AppSessionEvents>(RESOURCE_NAME));
    if (made) made->Object().Name = RESOURCE_NAME;
    else SceneObject::Create(RESOURCE_NAME).Add<AppSessionEvents>();
}

// ---- lengths ----

bool AppSessionEvents::HasOpened() { return _instance && AppOpenCloseEvents::_pHasHandledAppOpen(); }

float AppSessionEvents::OpenSinceLastOpening() const {
    return _openLengthAtOpening ? AppOpenCloseEvents::_pAppOpenLength() - *_openLengthAtOpening : 0;
}
float AppSessionEvents::_pEndSessionLength() { return _instance ? _instance->_currSessionLength._pValue() : 0; }
float AppSessionEvents::_pSessionLength() {
    return _instance ? _pEndSessionLength() + _instance->OpenSinceLastOpening() : 0;
}
float AppSessionEvents::_pAllSessionsLength() {
    return _instance ? _instance->_prevSessionsLength._pValue() + _pSessionLength() : 0;
}

// ---- the component ----

void AppSessionEvents::OnCreation() {
    if (_instance) {
        Log::Error("[AppSessionEvents] Singleton instance already exists");
        return Destroy(this);
    }
    _instance = this;
    Object().KeepAcrossScenes();
    AppOpenCloseEvents::_pOnAppOpen().Add(this, &AppSessionEvents::OnAppOpened);
    AppOpenCloseEvents::_pOnAppClose().Add(this, &AppSessionEvents::OnAppClosed);
}

// May have come too late for the event.
void AppSessionEvents::BeforeFirstFrame() {
    if (HasOpened() && _instance == this && !_openLengthAtOpening) OnAppOpened();
}

void AppSessionEvents::OnDestruction() {
    if (_instance == this) _instance = nullptr;
}

void AppSessionEvents::OnAppOpened() {
    _openLengthAtOpening = AppOpenCloseEvents::_pAppOpenLength();
    if (!AppOpenCloseEvents::_pHasAppClosedTime()) return BeginSession();
    if (AppOpenCloseEvents::_pAppClosedTimeSpan().TotalSeconds() > _appClosedLengthMaxSecs) {
        _onEndSession();
        return BeginSession();
    }
    _isNewSession._pValue(false);
    _onResumeSession();
}

void AppSessionEvents::BeginSession() {
    _isNewSession._pValue(true);
    _prevSessionsLength._pValue(_prevSessionsLength._pValue() + _currSessionLength._pValue());
    _currSessionLength._pValue(0);
    _onBeginSession();
}

void AppSessionEvents::OnAppClosed() {
    _currSessionLength._pValue(_pSessionLength());
    _openLengthAtOpening.reset();
}

}  // namespace TovakEngine
