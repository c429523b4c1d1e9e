#include "persistence/AppSessionEvents.h"

#include "persistence/AppOpenCloseEvents.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

DESCRIBE(AppSessionEvents, Component, _appClosedLengthMaxSecs)

void AppSessionEvents::EnsureInstance() {
    constexpr const char* RESOURCE_NAME = "AppSessionEvents";
    if (_pExists()) return;
    const auto made = Clone(Resources::Load<AppSessionEvents>(RESOURCE_NAME));
    if (!made) {
        SceneObject::Create(RESOURCE_NAME).Add<AppSessionEvents>();
        return;
    }
    made->Object().Name = RESOURCE_NAME;
    made->Object().SetActive(true);
}

// ---- lengths ----

bool AppSessionEvents::HasOpened() { return _pExists() && AppOpenCloseEvents::_pHasHandledAppOpen(); }

float AppSessionEvents::OpenSinceLastOpening() const {
    return _openLengthAtOpening ? AppOpenCloseEvents::_pAppOpenLength() - *_openLengthAtOpening : 0;
}
float AppSessionEvents::_pEndSessionLength() { return _pExists() ? _pInstance()->_currSessionLength._pValue() : 0; }
float AppSessionEvents::_pSessionLength() {
    return _pExists() ? _pEndSessionLength() + _pInstance()->OpenSinceLastOpening() : 0;
}
float AppSessionEvents::_pAllSessionsLength() {
    return _pExists() ? _pInstance()->_prevSessionsLength._pValue() + _pSessionLength() : 0;
}

// ---- the component ----

void AppSessionEvents::OnCreation() {
    Object().KeepAcrossScenes();
    AppOpenCloseEvents::_pOnAppOpen().Add(this, &AppSessionEvents::OnAppOpened);
    AppOpenCloseEvents::_pOnAppClose().Add(this, &AppSessionEvents::OnAppClosed);
}

// May have come too late for the event.
void AppSessionEvents::BeforeFirstFrame() {
    if (HasOpened() && !_openLengthAtOpening) OnAppOpened();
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
