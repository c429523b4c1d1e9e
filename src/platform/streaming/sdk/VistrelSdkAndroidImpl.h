// The service on Android: each operation is a call of its library there, and answers come on that library's threads.
#pragma once

#include "platform/streaming/sdk/VistrelSdkImpl.h"
#include "runtime/services/Java.h"

namespace Vistrel {

// The base class drives this one: crash reporter set-up, handled exceptions and breadcrumbs are
// inherited, and call back into GetCrashReporterConfig, GetNativeSdkVersion and
// GetWrapperSdkVersion for what differs by platform.
class VistrelSdkAndroidImpl : public VistrelSdkImpl {
public:
    // The library's package: its interfaces for answers lie below it.
    static constexpr const char* PACKAGE = "com.vistrel.games.bridge.";
    // Written out in full, not built from PACKAGE: if the package moves, both constants must
    // change.
    static constexpr const char* BRIDGE_CLASS = "com.vistrel.games.bridge.SdkBridge";

    void ShowVistrelMenu(int location) override;
    void HideVistrelMenu() override;
    void ShowVistrelAccessButton() override;
    void HideVistrelAccessButton() override;
    void SetLocale(const VistrelSdk::Locale& locale) override;
    // Asked again at every UpdateCrashReporterConfig, so the guid has to be that of the current
    // player; a value kept from the first call would put later crashes under the wrong one.
    CrashReporterConfig GetCrashReporterConfig() override;
    void OnPushToken(const std::string& token) override;
    void OnMessagingEvent(VistrelMessaging::MessagingEventType type, const std::string& json) override;
    void OnDeeplinkReceived(const std::string& url, bool processedByGame) override;
    void SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson) override;
    std::string GetNativeSdkVersion() override;
    std::unique_ptr<Leaderboards> GetLeaderboards() override;
    std::unique_ptr<Stats> GetStats() override;
    Pending<VistrelCloudSave::GetSlotIdsResult> GetSlotIds() override;
    Pending<VistrelCloudSave::SaveSlotResult> SaveSlot(const std::string& slotId,
                                                       const VistrelCloudSave::SlotInfo& slotInfo) override;
    Pending<VistrelCloudSave::ReadSlotResult> ReadSlot(const std::string& slotId) override;
    Pending<VistrelCloudSave::DeleteSlotResult> DeleteSlot(const std::string& slotId) override;
    Pending<VistrelCloudSave::ResolveConflictResult> ResolveConflict(
        const std::string& slotId, VistrelCloudSave::CloudSaveResolution resolution) override;
    // Answers at once where GetPlayerIdentities gives a Pending; callers must be ready for no
    // player.
    std::optional<PlayerIdentity> GetCurrentPlayer() override;
    Pending<GetPlayerIdentitiesResult> GetPlayerIdentities(const std::vector<std::string>& playerIds) override;
    void PublishToEventSink(const std::string& name, const std::string& data) override;

protected:
    // Asked once, in SetupCrashReporter; every later report carries that text.
    std::string GetWrapperSdkVersion() override;

private:
    // Static, so all instances share one library object.
    static JavaObject& vslgSdk();  // the library; begun by whoever asks first, from any thread
};

}  // namespace Vistrel
