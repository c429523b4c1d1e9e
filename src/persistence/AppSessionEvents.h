// Groups openings of the app into sessions: a short absence goes on with the old one.
#pragma once

#include "engine/core/ControllerBase.h"
#include "persistence/BoundValue.h"

namespace TovakEngine {

class AppSessionEvents : public ControllerBase<AppSessionEvents> {
    DESCRIBED(AppSessionEvents)
public:
    // Adding a handler brings the component into being.
    static Event<>& _pOnBeginSession() { return EnsureInstance(), _onBeginSession; }
    static Event<>& _pOnEndSession() { return EnsureInstance(), _onEndSession; }
    static Event<>& _pOnResumeSession() { return EnsureInstance(), _onResumeSession; }
    static void EnsureInstance();

    static bool _pHasAlreadyBegunNewSession() { return HasOpened() && _pInstance()->_isNewSession._pValue(); }
    static bool _pHasAlreadyResumedOldSession() { return HasOpened() && !_pInstance()->_isNewSession._pValue(); }
    // Seconds of open time.
    static float _pSessionLength();
    static float _pAllSessionsLength();
    static float _pEndSessionLength();  // in the end event: of the session that ends

    void OnCreation() override;
    void BeforeFirstFrame() override;

private:
    static bool HasOpened();
    float OpenSinceLastOpening() const;
    void OnAppOpened();
    void OnAppClosed();
    void BeginSession();

    float _appClosedLengthMaxSecs = 600;  // authored: longest absence within a session
    PlayerPrefsValue<bool> _isNewSession{"SSFC_INS", true, true};
    PlayerPrefsValue<float> _currSessionLength{"SSFC_CSLN", 0.0f, true};
    PlayerPrefsValue<float> _prevSessionsLength{"SSFC_PSLN", 0.0f, true};
    std::optional<float> _openLengthAtOpening;  // none: closed

    static inline Event<> _onBeginSession, _onEndSession, _onResumeSession;
};

}  // namespace TovakEngine
