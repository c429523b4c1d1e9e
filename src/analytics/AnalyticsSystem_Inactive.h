// Further services that the game has a place for. None is connected: they start nothing and take no event. What each
// brings along beyond that is ready for whoever connects it.
#pragma once

#include <array>
#include <map>

#include "analytics/IAnalyticsSystem.h"
#include "engine/core/ControllerBase.h"
#include "persistence/BoundValue.h"

namespace TovakEngine::Analytics {

class AnalyticsSystem_Inactive : public Component, public IAnalyticsSystem {
    DESCRIBED(AnalyticsSystem_Inactive)
public:
    const char* _pSystemID() const override { return "Inactive"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return EGlobalDataHandling::NONE; }
    bool Initialise(std::optional<bool> /*hasUserConsent*/, const Callback<void()>& /*onComplete*/) override {
        return false;
    }
    bool CustomEvent(const std::string& /*eventId*/, const AnalyticsData& /*eventData*/) override { return false; }
};

class AnalyticsSystem_EngineAnalytics : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_EngineAnalytics)
public:
    const char* _pSystemID() const override { return "Engine"; }
    bool Initialise(std::optional<bool> /*hasUserConsent*/, const Callback<void()>& onComplete) override {
        onComplete();  // there is nothing to wait for
        return true;
    }
};

class AnalyticsSystem_Attribution : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_Attribution)
public:
    const char* _pSystemID() const override { return "Attribution"; }
};

class AnalyticsSystem_CampaignAttribution : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_CampaignAttribution)
public:
    const char* _pSystemID() const override { return "Campaign"; }
};

class AnalyticsSystem_ProductAnalytics : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_ProductAnalytics)
public:
    const char* _pSystemID() const override { return "Product"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return EGlobalDataHandling::SET_ALL; }
};

class AnalyticsSystem_AppPlatform : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_AppPlatform)
public:
    const char* _pSystemID() const override { return "AppPlatform"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return EGlobalDataHandling::SET_ONE; }
    // What an advert has brought in; an error, as nobody takes it.
    static void AdImpression(const std::string& platform, const std::string& source, const std::string& unitName,
                             const std::string& format, const std::string& currency, double value);
};

class AnalyticsSystem_UsageAnalytics : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_UsageAnalytics)
public:
    const char* _pSystemID() const override { return "Usage"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return EGlobalDataHandling::SET_ONE; }
    static std::map<std::string, std::string> TextsOf(const AnalyticsData& eventData);  // it knows nothing else
};

// Where a player has come from, and what he buys.
class AnalyticsSystem_InstallAttribution : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_InstallAttribution)
public:
    enum class EReceiptValidationResult { NULL_ = 0, VALID = 1, INVALID = 2, ERROR_ = 3 };
    using OnValidated = Callback<void(EReceiptValidationResult)>;

    const char* _pSystemID() const override { return "Install"; }

    static std::string _pConversionData();  // empty until it is known; later runs know it
    static void _pConversionData(const std::string& data);
    static inline Event<> _OnConversionDataReceived;
    // Until it is known, or for so many seconds.
    void WaitForConversionData(float seconds, const Callback<void()>& onComplete);
    void EachFrame() override;

    // One that nobody could check is an error at once. A whole one gets its answer from the service.
    void ReportPurchase(const std::string& receipt, const OnValidated& onResult) const;

private:
    std::string _purchaseVerificationKey;  // authored
    float _waitTimer = 0;
    Callback<void()> _onWaitComplete;
};
DESCRIBE_ENUM(AnalyticsSystem_InstallAttribution::EReceiptValidationResult, NULL_, VALID, INVALID, ERROR_)

// Knows steps on the player's way, and events whose names have up to five parts.
class AnalyticsSystem_DesignAnalytics : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_DesignAnalytics)
public:
    static constexpr size_t MAX_DESIGN_EVENT_NAME_SEG_LENGTH = 16;
    enum class EDesignAnalyticsEventType { NULL_ = 0, PROGRESSION = 1, DESIGN = 2 };
    enum class EProgression { UNDEFINED = 0, START = 1, COMPLETE = 2, FAILED = 3 };
    enum class EVerdict { NULL_ = 0, DONT_SEND = 1, SEND_AS_IS = 2, SEND_CONVERTED = 3, SEND_CONVERTED_AND_REPEAT = 4 };
    using NameParts = std::array<std::string, 5>;
    struct ConvertedEvent {
        EDesignAnalyticsEventType _type = EDesignAnalyticsEventType::NULL_;
        NameParts _name;
        EProgression _progression = EProgression::UNDEFINED;
        std::optional<int> _score;
        std::optional<float> _value;
    };

    const char* _pSystemID() const override { return "Design"; }
    static std::string DesignEventName(const NameParts& parts);  // "Shop:Ship:Bought"

    static inline std::function<EVerdict(const std::string& eventId, const AnalyticsData&, ConvertedEvent&)> _convert;
    static bool ConvertAndSend(const std::string& eventId, const AnalyticsData& eventData);  // whether it is done with
};
DESCRIBE_ENUM(AnalyticsSystem_DesignAnalytics::EDesignAnalyticsEventType, NULL_, PROGRESSION, DESIGN)

class AnalyticsSystem_SocialAppEvents : public AnalyticsSystem_Inactive {
    DESCRIBED(AnalyticsSystem_SocialAppEvents)
public:
    const char* _pSystemID() const override { return "Social"; }
    void CheckLaunch() const;  // remembers the first one, if the game tells of itself
    void PurchaseEvent() const;

private:
    bool _logsManually = false;  // authored
};

// Asks the facade for global data when it wants some.
class AnalyticsSystem_PublisherKit : public ControllerBase<AnalyticsSystem_PublisherKit, AnalyticsSystem_Inactive> {
    DESCRIBED(AnalyticsSystem_PublisherKit)
public:
    const char* _pSystemID() const override { return "Publisher"; }
    EGlobalDataHandling _pGlobalDataHandling() const override { return EGlobalDataHandling::REQUEST; }
};

}  // namespace TovakEngine::Analytics
