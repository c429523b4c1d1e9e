// Has the place of a further service, which is not told anything as long as this stands there.
#pragma once

#include "analytics/IAnalyticsSystem.h"
#include "runtime/core/Component.h"

namespace TovakEngine::Analytics {

class AnalyticsSystem_Inactive : public Component, public IAnalyticsSystem {
    DESCRIBED(AnalyticsSystem_Inactive)
public:
    enum class EService {
        EngineAnalytics,
        Attribution,
        InstallAttribution,
        CampaignAttribution,
        ProductAnalytics,
        AppPlatform,
        UsageAnalytics,
        DesignAnalytics,
        SocialAppEvents,
        PublisherKit
    };

    const char* _pSystemID() const override;
    EGlobalDataHandling _pGlobalDataHandling() const override;
    // Only the first has something to start, and is ready at once.
    bool Initialise(std::optional<bool> hasUserConsent, const Callback<void()>& onComplete) override;
    bool CustomEvent(const std::string& /*eventId*/, const AnalyticsData& /*eventData*/) override { return false; }

private:
    EService _service = EService::EngineAnalytics;  // authored
};
DESCRIBE_ENUM(AnalyticsSystem_Inactive::EService, EngineAnalytics, Attribution, InstallAttribution, CampaignAttribution,
              ProductAnalytics, AppPlatform, UsageAnalytics, DesignAnalytics, SocialAppEvents, PublisherKit)

}  // namespace TovakEngine::Analytics
