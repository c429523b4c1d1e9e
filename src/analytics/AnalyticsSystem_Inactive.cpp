/*
 * Does the local work of services that are not connected, so nothing here passes an event on.
 * Conversion data is kept in a stored value, and its arrival or a countdown run frame by frame
 * ends a wait. Receipts are checked for their shape, and design events go through a replaceable
 * converter whose result is examined. What cannot be used ends in the error log.
 */
#include "analytics/AnalyticsSystem_Inactive.h"

#include "engine/data/ExtensionsJson.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

namespace TovakEngine::Analytics {

DESCRIBE(AnalyticsSystem_Inactive, Component)
DESCRIBE(AnalyticsSystem_EngineAnalytics, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_Attribution, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_CampaignAttribution, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_ProductAnalytics, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_AppPlatform, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_UsageAnalytics, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_InstallAttribution, AnalyticsSystem_Inactive, _purchaseVerificationKey)
DESCRIBE(AnalyticsSystem_DesignAnalytics, AnalyticsSystem_Inactive)
DESCRIBE(AnalyticsSystem_SocialAppEvents, AnalyticsSystem_Inactive, _logsManually)
DESCRIBE(AnalyticsSystem_PublisherKit, AnalyticsSystem_Inactive)

std::map<std::string, std::string> AnalyticsSystem_UsageAnalytics::TextsOf(const AnalyticsData& eventData) {
    std::map<std::string, std::string> texts;
    // Whichever type a value holds at the moment picks its ToText. The map sorts by key, so the
    // order of the event is lost.
    for (const auto& [key, value] : eventData) texts[key] = std::visit([](const auto& v) { return ToText(v); }, value);
    return texts;
}

void AnalyticsSystem_AppPlatform::AdImpression(const std::string& platform, const std::string& source,
                                               const std::string& unitName, const std::string& format,
                                               const std::string& currency, double value) {
    Log::Error(
        Format("[AnalyticsSystem_AppPlatform] Not sent: ad_platform={0} ad_source={1} ad_unit_name={2} "
               "ad_format={3} currency={4} value={5}",
               platform, source, unitName, format, currency, value));
}

// ---- where players come from ----

using Install = AnalyticsSystem_InstallAttribution;

namespace {

PlayerPrefsValue<SaveText>& ConversionData() {
    // Made on first use and never deleted, so it can still be read while other static objects are
    // being destroyed.
    static auto& data = *new PlayerPrefsValue<SaveText>("ASIACD", SaveText(""), true);
    return data;
}

}  // namespace

std::string Install::_pConversionData() { return ConversionData()._pValue().value_or(""); }
void Install::_pConversionData(const std::string& data) {
    // Stored before the event is raised, so that a listener who reads it back gets the new data.
    ConversionData()._pValue(data);
    _OnConversionDataReceived();
}

void Install::WaitForConversionData(float seconds, const Callback<void()>& onComplete) {
    // There is room for one wait: a further call replaces both the time and the callback. Even
    // when the data is already there, the callback comes from EachFrame and not from here.
    _waitTimer = seconds;
    _onWaitComplete = onComplete;
}
void Install::EachFrame() {
    if (!_onWaitComplete) return;
    _waitTimer -= Time::Delta();
    // The member is emptied before the call, so the callback may start a new wait without losing
    // it. With 0.03 seconds left and frames of 0.02, it runs in the second frame.
    if (_waitTimer <= 0 || !_pConversionData().empty()) std::exchange(_onWaitComplete, nullptr)();
}

void Install::ReportPurchase(const std::string& receipt, const OnValidated& onResult) const {
    using enum JsonNode::Kind;
    // The payload is text that holds JSON itself, hence the second parse.
    const auto outer = Extensions::TryParseJson(receipt);
    const auto payload = Extensions::TryParseJson(Extensions::TryGetString(outer, "Payload"));
    const bool isWhole =
        Extensions::TryGet(payload, "json", String) && Extensions::TryGet(payload, "signature", String);
    if (isWhole && !_purchaseVerificationKey.empty()) return;
    Log::Error(std::string("[AnalyticsSystem_InstallAttribution] ") +
               (isWhole ? "There is no key to check purchases with" : "This is no receipt"));
    // Both failures give the same result, before this method returns; only the log tells them
    // apart.
    onResult(EReceiptValidationResult::ERROR_);
}

// ---- design events ----

using Design = AnalyticsSystem_DesignAnalytics;

std::string Design::DesignEventName(const NameParts& parts) {
    std::string name;
    for (const std::string& part : parts) {
        // Skipped parts leave no double colon: "Shop", "", "Bought" becomes "Shop:Bought". A part
        // of 20 characters is logged and goes in with its first 16.
        if (part.empty()) continue;
        if (part.size() > MAX_DESIGN_EVENT_NAME_SEG_LENGTH)
            Log::Error("[AnalyticsSystem_DesignAnalytics] This part of a name is too long: " + part);
        name += (name.empty() ? "" : ":") + part.substr(0, MAX_DESIGN_EVENT_NAME_SEG_LENGTH);
    }
    return name;
}

bool Design::ConvertAndSend(const std::string& eventId, const AnalyticsData& eventData) {
    ConvertedEvent event;
    const EVerdict verdict = _convert ? _convert(eventId, eventData, event) : EVerdict::NULL_;
    // Relies on the order of the enum: the three verdicts below SEND_CONVERTED need no look at the
    // event, and of these DONT_SEND alone counts as done.
    if (verdict < EVerdict::SEND_CONVERTED) return verdict == EVerdict::DONT_SEND;
    const auto complain = [&](const std::string& problem) {
        Log::Error("[AnalyticsSystem_DesignAnalytics] " + eventId + ": " + problem);
    };
    const bool isProgression = event._type == EDesignAnalyticsEventType::PROGRESSION;
    // The defaults of ConvertedEvent reveal what the converter left out. Only the first problem
    // found is logged, and a missing step matters to a progression alone.
    if (event._type == EDesignAnalyticsEventType::NULL_) complain("Unexpected kind: " + ToText(event._type));
    else if (event._name[0].empty()) complain("The first part of the name is missing");
    else if (isProgression && event._progression == EProgression::UNDEFINED) complain("The step is missing");
    return false;  // there is nobody to send it to
}

// ---- others ----

void AnalyticsSystem_SocialAppEvents::CheckLaunch() const {
    constexpr const char* HasToldOfInstallation = "ASSAEI";
    if (_logsManually && !PlayerPrefsUtils::GetBool(HasToldOfInstallation))
        PlayerPrefsUtils::SetBool(HasToldOfInstallation, true);
}
void AnalyticsSystem_SocialAppEvents::PurchaseEvent() const {
    if (!_logsManually) Log::Error("[AnalyticsSystem_SocialAppEvents] The game does not tell of purchases itself");
}

}  // namespace TovakEngine::Analytics
