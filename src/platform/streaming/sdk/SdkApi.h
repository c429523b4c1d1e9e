// What the streaming service can do, whatever the platform.
#pragma once

#include <memory>

#include "platform/streaming/sdk/Leaderboards.h"
#include "platform/streaming/sdk/Stats.h"
#include "platform/streaming/sdk/VistrelCloudSave.h"
#include "platform/streaming/sdk/VistrelMessaging.h"
#include "platform/streaming/sdk/VistrelSdk.h"

namespace Vistrel {

// Pending results are completed once, on any thread.
class SdkApi {
public:
    // Inside SdkApi the plain name Stats means this class, hence the full Vistrel::Stats for the
    // results.
    class Stats {
    public:
        using StatItem = Vistrel::Stats::StatItem;

        virtual ~Stats() = default;
        virtual Pending<Vistrel::Stats::SubmitStatResult> SubmitStatNow(const StatItem& stat) = 0;
        virtual void SubmitStat(const StatItem& stat) = 0;
        virtual Pending<Vistrel::Stats::AggregatedStatResult> GetAggregatedStat(const std::string& name) = 0;
    };
    class Leaderboards {
    public:
        virtual ~Leaderboards() = default;
        // Names and counts arrive as the game gave them: Leaderboards checks neither for an empty
        // name nor for a maxEntries of zero or less.
        virtual Pending<LeaderboardEntriesResult> GetTopEntries(const std::string& name, int32_t maxEntries) = 0;
        virtual Pending<LeaderboardEntriesResult> GetMoreEntries(const std::string& name, int32_t maxEntries,
                                                                 const std::string& cursor,
                                                                 FetchDirection direction) = 0;
        virtual Pending<LeaderboardEntriesResult> GetEntriesAroundCurrentPlayer(const std::string& name,
                                                                                int32_t maxEntries) = 0;
        virtual Pending<LeaderboardEntryResult> GetCurrentPlayerEntry(const std::string& name) = 0;
        virtual Pending<LeaderboardInfoResult> GetLeaderboardInfo(const std::string& name) = 0;
    };

    struct CrashReporterConfig {
        struct AbInfo {
            std::string testId, cellId;
        };
        std::string projectId;  // the crash reporter's key of this game; never goes into a log
        std::string guid;       // tells the reports of one player apart
        std::vector<AbInfo> abList;
    };

    // SdkProvider holds implementations as unique_ptr<SdkApi>, so deleting one goes through this
    // base.
    virtual ~SdkApi() = default;
    virtual void ShowVistrelMenu(int location) = 0;
    virtual void HideVistrelMenu() = 0;
    virtual void ShowVistrelAccessButton() = 0;
    virtual void HideVistrelAccessButton() = 0;
    virtual void SetLocale(const VistrelSdk::Locale& locale) = 0;
    // Called by SdkProvider::GetSdk right after the making, before that first caller gets the SDK.
    virtual void SetupCrashReporter() = 0;
    virtual CrashReporterConfig GetCrashReporterConfig() = 0;
    // The exception is only lent for the call: what an implementation needs later, it must copy.
    virtual void LogHandledException(const std::exception& exception) = 0;
    virtual void LeaveBreadcrumb(const std::string& message) = 0;
    virtual void UpdateCrashReporterConfig() = 0;
    virtual void OnPushToken(const std::string& token) = 0;
    virtual void OnMessagingEvent(VistrelMessaging::MessagingEventType type, const std::string& json) = 0;
    virtual void OnDeeplinkReceived(const std::string& url, bool processedByGame) = 0;
    virtual void SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson) = 0;
    virtual std::string GetNativeSdkVersion() = 0;
    // The caller owns the object. Leaderboards and Stats ask for one per call and destroy it when
    // the call returns, perhaps before the answer has come, so work under way must not point back
    // into it.
    virtual std::unique_ptr<Leaderboards> GetLeaderboards() = 0;
    virtual std::unique_ptr<Stats> GetStats() = 0;
    virtual Pending<VistrelCloudSave::GetSlotIdsResult> GetSlotIds() = 0;
    // With the status SlotConflict the result carries the device's side and the service's in
    // conflictResolution, and the slot waits for a choice through ResolveConflict.
    virtual Pending<VistrelCloudSave::SaveSlotResult> SaveSlot(const std::string& slotId,
                                                               const VistrelCloudSave::SlotInfo& slotInfo) = 0;
    // With a conflict the slot's own info stays blank, at least on Android, and both versions are
    // in the conflict part, so look at the status before the data.
    virtual Pending<VistrelCloudSave::ReadSlotResult> ReadSlot(const std::string& slotId) = 0;
    virtual Pending<VistrelCloudSave::DeleteSlotResult> DeleteSlot(const std::string& slotId) = 0;
    virtual Pending<VistrelCloudSave::ResolveConflictResult> ResolveConflict(
        const std::string& slotId, VistrelCloudSave::CloudSaveResolution resolution) = 0;
    // The answer comes with the return, not through a Pending; empty stands for no player.
    virtual std::optional<PlayerIdentity> GetCurrentPlayer() = 0;
    virtual Pending<GetPlayerIdentitiesResult> GetPlayerIdentities(const std::vector<std::string>& playerIds) = 0;
    virtual void PublishToEventSink(const std::string& name, const std::string& data) = 0;
};

}  // namespace Vistrel
