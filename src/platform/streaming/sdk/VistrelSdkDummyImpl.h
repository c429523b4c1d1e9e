// Stands in for the service where nothing is to be kept: logs each call and forgets every save.
#pragma once

#include "platform/streaming/sdk/SdkApi.h"

namespace Vistrel {

class VistrelSdkDummyImpl : public SdkApi {
public:
    VistrelSdkDummyImpl() { mLastSentProfile = {}; }  // a new one has reported nobody yet

    // Who plays as far as the service knows; none at first.
    static inline VistrelSdk::VistrelProfile EditorCurrentProfile;
    // Tells the game.
    static void ReportProfile();

    void ShowVistrelMenu(int location) override;
    void HideVistrelMenu() override;
    void ShowVistrelAccessButton() override;
    void HideVistrelAccessButton() override;
    void SetLocale(const VistrelSdk::Locale& locale) override;
    void SetupCrashReporter() override;
    CrashReporterConfig GetCrashReporterConfig() override;
    void LogHandledException(const std::exception& exception) override;
    void LeaveBreadcrumb(const std::string& message) override;
    void UpdateCrashReporterConfig() override;
    void OnPushToken(const std::string& token) override;
    void OnMessagingEvent(VistrelMessaging::MessagingEventType type, const std::string& json) override;
    void OnDeeplinkReceived(const std::string& url, bool processedByGame) override;
    void SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson) override;
    std::string GetNativeSdkVersion() override { return "unversioned"; }
    std::unique_ptr<Leaderboards> GetLeaderboards() override;
    std::unique_ptr<Stats> GetStats() override;
    Pending<VistrelCloudSave::GetSlotIdsResult> GetSlotIds() override;
    Pending<VistrelCloudSave::SaveSlotResult> SaveSlot(const std::string& slotId,
                                                       const VistrelCloudSave::SlotInfo& slotInfo) override;
    Pending<VistrelCloudSave::ReadSlotResult> ReadSlot(const std::string& slotId) override;
    Pending<VistrelCloudSave::DeleteSlotResult> DeleteSlot(const std::string& slotId) override;
    Pending<VistrelCloudSave::ResolveConflictResult> ResolveConflict(
        const std::string& slotId, VistrelCloudSave::CloudSaveResolution resolution) override;
    std::optional<PlayerIdentity> GetCurrentPlayer() override;
    Pending<GetPlayerIdentitiesResult> GetPlayerIdentities(const std::vector<std::string>& playerIds) override;
    void PublishToEventSink(const std::string&, const std::string&) override {}

    // Unlike those of GetStats they take a number; there is none to give back.
    static void SubmitStat(const Vistrel::Stats::StatItem& statItem);
    static Pending<Vistrel::Stats::SubmitStatResult> SubmitStatNow(const Vistrel::Stats::StatItem& statItem);
    static Pending<Vistrel::Stats::AggregatedStatResult> GetAggregatedStat(const std::string& name);

protected:
    static inline VistrelSdk::VistrelProfile mLastSentProfile;  // that was reported
};

}  // namespace Vistrel
