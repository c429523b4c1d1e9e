// Hands the events to the service that collects them, when the player allows it.
#pragma once

#include "analytics/IAnalyticsSystem.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine::Analytics {

// A player who said no is never heard, nor one who was not asked where that is required: for them the service is not
// even started. It knows players by their tracking id alone.
class AnalyticsSystem_EventService : public Component, public IAnalyticsSystem {
    DESCRIBED(AnalyticsSystem_EventService)
public:
    const char* _pSystemID() const override { return "EventService"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return EGlobalDataHandling::NONE; }
    bool Initialise(std::optional<bool> hasUserConsent, const Callback<void()>& onComplete) override;
    void SetUserConsent(std::optional<bool> hasConsent) override;
    bool CustomEvent(const std::string& eventId, const AnalyticsData& eventData) override;

private:
    void OnConsentAnswer(bool isRequired);
    void Collect(bool isWanted);
    void OnUserIDChanged();
    void StartService() const;
    void OnSessionConfigured(bool /*isCached*/) { _onReady(); }
    void OnSessionFailed() { _onReady(); }

    std::optional<bool> _hasConsent;
    bool _isCollecting = false;
    Callback<void()> _onReady;
};

}  // namespace TovakEngine::Analytics
