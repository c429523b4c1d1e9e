/*
 * Starts and stops the event service according to the player's consent, and records events while
 * it runs. Each change of consent asks the service whether consent is required, and the answer
 * decides on collecting. Readiness is reported when a new session is configured or has failed, or
 * at once if no session has to start.
 */
#include "analytics/AnalyticsSystem_EventService.h"

#include "engine/core/PellowBuildInfo.h"
#include "persistence/UserTrackingFacade.h"
#include "runtime/core/Log.h"

namespace TovakEngine::Analytics {

DESCRIBE(AnalyticsSystem_EventService, Component)

using Self = AnalyticsSystem_EventService;

bool Self::Initialise(std::optional<bool> hasUserConsent, const Callback<void()>& onComplete) {
    using enum EventService::LogLevel;
    EventService::SetLogLevel(PellowBuildInfo::_pIsDevelopersBuild() ? INFORMATION : SILENT);
    EventService::Configuration* const config = EventService::Config();
    if (!config) {
        Log::Error("[AnalyticsSystem_EventService] Initialise: No config");
        // False makes the facade count this service as ready, so the callback is not needed.
        return false;
    }
    constexpr int Live = 1;
    config->SetEnvironment(Live);
    // Stored before consent is handled, because the answer may already call it.
    _onReady = onComplete;
    EventService::OnSessionConfigured.AddOnce({this, &Self::OnSessionConfigured});
    EventService::OnSessionFailed.AddOnce({this, &Self::OnSessionFailed});
    UserTrackingFacade::_OnUserIDChanged.AddOnce({this, &Self::OnUserIDChanged});
    SetUserConsent(hasUserConsent);
    return true;
}

// A refusal does not wait for the service's answer.
void Self::SetUserConsent(std::optional<bool> hasConsent) {
    _hasConsent = hasConsent;
    if (hasConsent == false) Collect(false);
    EventService::AskConsentRequired({this, &Self::OnConsentAnswer});
}

void Self::OnConsentAnswer(bool isRequired) {
    if (isRequired) {
        EventService::SetDataUseConsent(_hasConsent.value_or(false));
        EventService::SetDataExportConsent(_hasConsent.value_or(false));
    }
    const bool wasCollecting = _isCollecting;
    // A given yes or no decides. Without either, collecting starts only where consent is not
    // required.
    Collect(_hasConsent.value_or(!isRequired));
    if (wasCollecting || !_isCollecting) _onReady();  // else the new session is awaited
}

void Self::Collect(bool isWanted) {
    // Repeating the present state does nothing, so the service is not started or stopped twice.
    if (std::exchange(_isCollecting, isWanted) == isWanted) return;
    if (isWanted) StartService();
    else EventService::Stop();
}

void Self::StartService() const { EventService::Start(UserTrackingFacade::_pUserID().value_or("")); }

void Self::OnUserIDChanged() {
    if (!_isCollecting) return;
    // The id is handed over only at the start, so a new one needs a restart.
    EventService::Stop();
    StartService();
}

bool Self::CustomEvent(const std::string& eventId, const AnalyticsData& eventData) {
    if (_isCollecting) EventService::Record(eventId, eventData);
    // True even when nothing is recorded, so that the facade does not report a missing consent as
    // a failure.
    return true;
}

}  // namespace TovakEngine::Analytics
