/*
 * Answers the game's requests with fixed, empty results and writes most of them to the log.
 * Requests that return a Pending log on the caller's thread and then go through Answer, which
 * completes them from a task given to Threads::Run. ReportProfile works on two static profiles,
 * the current one and the last reported, and turns the pair into an event for the game. The
 * objects from GetStats and GetLeaderboards can be had without trouble, but throw as soon as one
 * of their operations is called.
 */
#include "platform/streaming/sdk/VistrelSdkDummyImpl.h"

#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/data/JsonRecord.h"

namespace Vistrel {
namespace {

using CloudSaveStatus = VistrelCloudSave::CloudSaveStatus;

// The task owns the moved result and a copy of the Pending, so neither depends on this call's
// stack. Both copies of the Pending must stand for the same answer, or the caller would wait for
// ever. The completion may come before or after the return.
template <class Result>
Pending<Result> Answer(Result result) {
    Pending<Result> pending;
    Threads::Run([pending, result = std::move(result)] { pending.Complete(result); });
    return pending;
}

// Being noreturn, it lets the overrides below promise a Pending without a return statement. The
// exception leaves the call itself; it does not arrive through a Pending.
[[noreturn]] void Refuse() { throw std::logic_error("Not implemented"); }

// Callers that need an answer instead of an exception use the static functions of the same names
// in VistrelSdkDummyImpl.
class DummyVistrelStats : public SdkApi::Stats {
    Pending<Vistrel::Stats::SubmitStatResult> SubmitStatNow(const StatItem&) override { Refuse(); }
    void SubmitStat(const StatItem&) override { Refuse(); }
    Pending<Vistrel::Stats::AggregatedStatResult> GetAggregatedStat(const std::string&) override { Refuse(); }
};

class DummyLeaderboards : public SdkApi::Leaderboards {
    using Entries = Pending<LeaderboardEntriesResult>;
    Entries GetTopEntries(const std::string&, int32_t) override { Refuse(); }
    Entries GetMoreEntries(const std::string&, int32_t, const std::string&, FetchDirection) override { Refuse(); }
    Entries GetEntriesAroundCurrentPlayer(const std::string&, int32_t) override { Refuse(); }
    Pending<LeaderboardEntryResult> GetCurrentPlayerEntry(const std::string&) override { Refuse(); }
    Pending<LeaderboardInfoResult> GetLeaderboardInfo(const std::string&) override { Refuse(); }
};

}  // namespace

void VistrelSdkDummyImpl::ReportProfile() {
    // Must be built before the next line overwrites the last profile, or both halves would be the
    // same. After a new instance, reporting A gives the pair A and empty; reporting B next gives B
    // and A.
    const VistrelSdk::VistrelSdkState state{EditorCurrentProfile, mLastSentProfile};
    mLastSentProfile = EditorCurrentProfile;
    // The state is written to JSON first and then carried as a text inside the event, which is
    // written once more: a reader has to parse twice.
    const Event::VistrelEvent event{Event::ON_USER_STATE_CHANGE, JsonRecord::Write(state)};
    VistrelEventSenderImpl::AddVistrelEvent(JsonRecord::Write(event));
}

void VistrelSdkDummyImpl::ShowVistrelMenu(int) { VslLog::Log("VistrelSdkDummyImpl ShowVistrelMenu."); }
void VistrelSdkDummyImpl::HideVistrelMenu() { VslLog::Log("VistrelSdkDummyImpl HideVistrelMenu."); }
void VistrelSdkDummyImpl::ShowVistrelAccessButton() { VslLog::Log("VistrelSdkDummyImpl ShowVistrelAccessButton."); }
void VistrelSdkDummyImpl::HideVistrelAccessButton() { VslLog::Log("VistrelSdkDummyImpl HideVistrelAccessButton."); }
// The locale is not kept here; VistrelSdkLinuxImpl calls this for the log line and stores it
// itself.
void VistrelSdkDummyImpl::SetLocale(const VistrelSdk::Locale&) { VslLog::Log("VistrelSdkDummyImpl SetLocale."); }

void VistrelSdkDummyImpl::SetupCrashReporter() { VslLog::Log("SetupCrashReporter"); }
SdkApi::CrashReporterConfig VistrelSdkDummyImpl::GetCrashReporterConfig() {
    // The count comes first: 32 times the character '0'. With braces instead of the parentheses it
    // would be a text of two characters.
    return {std::string(32, '0'), "guid1", {}};
}
void VistrelSdkDummyImpl::UpdateCrashReporterConfig() { VslLog::Log("UpdateCrashReporterConfig"); }
void VistrelSdkDummyImpl::LogHandledException(const std::exception&) {
    VslLog::Log("VistrelSdkDummyImpl LogHandledException");
}
void VistrelSdkDummyImpl::LeaveBreadcrumb(const std::string&) { VslLog::Log("VistrelSdkDummyImpl LeaveBreadcrumb."); }

void VistrelSdkDummyImpl::OnPushToken(const std::string&) {
    // The log gets the mark in place of the token; the parameter stays unnamed because nothing
    // reads it.
    VslLog::Log(std::string("OnPushToken: ") + VslLog::Hidden);
}
void VistrelSdkDummyImpl::OnMessagingEvent(VistrelMessaging::MessagingEventType type, const std::string&) {
    // Only the type is logged, not the event's JSON.
    VslLog::Log("OnMessagingEvent: " + ToText(type));
}
void VistrelSdkDummyImpl::OnDeeplinkReceived(const std::string& url, bool) {
    VslLog::Log("OnDeeplinkReceived: " + url);
}
void VistrelSdkDummyImpl::SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson) {
    VslLog::Log("VistrelSdkDummyImpl SendCLEvent: " + clTypeName + " " + eventDataJson);
}

std::unique_ptr<SdkApi::Leaderboards> VistrelSdkDummyImpl::GetLeaderboards() {
    // Each call makes a new object, which the caller owns.
    return std::make_unique<DummyLeaderboards>();
}
std::unique_ptr<SdkApi::Stats> VistrelSdkDummyImpl::GetStats() { return std::make_unique<DummyVistrelStats>(); }

void VistrelSdkDummyImpl::SubmitStat(const Vistrel::Stats::StatItem& statItem) {
    VslLog::Log(Format("SubmitStat statName {0} statValue {1}", statItem.name, statItem.value));
}
Pending<Vistrel::Stats::SubmitStatResult> VistrelSdkDummyImpl::SubmitStatNow(const Vistrel::Stats::StatItem& statItem) {
    // The numbers in the text follow the order of the arguments, and here the value comes first,
    // unlike in SubmitStat.
    VslLog::Log(Format("SubmitStatNow statValue {0} statName {1}", statItem.value, statItem.name));
    return Answer(Vistrel::Stats::SubmitStatResult(SerializableStatModels::SerializedSubmitStatResponse()));
}
Pending<Vistrel::Stats::AggregatedStatResult> VistrelSdkDummyImpl::GetAggregatedStat(const std::string& name) {
    VslLog::Log("GetAggregatedStat statValue " + name);
    return Answer(Vistrel::Stats::AggregatedStatResult(SerializableStatModels::SerializedAggregatedStatResult()));
}

Pending<VistrelCloudSave::GetSlotIdsResult> VistrelSdkDummyImpl::GetSlotIds() {
    VslLog::Log("GetSlotIds: ");
    // Stays an empty list even after a SaveSlot that was answered with Ok.
    return Answer(VistrelCloudSave::GetSlotIdsResult{CloudSaveStatus::Ok, {}});
}
Pending<VistrelCloudSave::SaveSlotResult> VistrelSdkDummyImpl::SaveSlot(const std::string& slotId,
                                                                        const VistrelCloudSave::SlotInfo&) {
    VslLog::Log("SaveSlot: " + slotId);
    // The inner braces hold the status and the error text; what follows them is left empty.
    return Answer(VistrelCloudSave::SaveSlotResult{{CloudSaveStatus::Ok, ""}, {}});
}
Pending<VistrelCloudSave::ReadSlotResult> VistrelSdkDummyImpl::ReadSlot(const std::string& slotId) {
    VslLog::Log("ReadSlot: " + slotId);
    // Ok here does not mean that there is data: the slot's content is empty for any id, so callers
    // must look at both. VistrelSdkLinuxImpl answers ErrorUnknownSlotId for a slot it lacks.
    return Answer(VistrelCloudSave::ReadSlotResult{{{CloudSaveStatus::Ok, ""}, {}}, {}});
}
Pending<VistrelCloudSave::DeleteSlotResult> VistrelSdkDummyImpl::DeleteSlot(const std::string& slotId) {
    VslLog::Log("DeleteSlot: " + slotId);
    return Answer(VistrelCloudSave::DeleteSlotResult{{CloudSaveStatus::Ok, ""}, {}});
}
Pending<VistrelCloudSave::ResolveConflictResult> VistrelSdkDummyImpl::ResolveConflict(
    const std::string& slotId, VistrelCloudSave::CloudSaveResolution) {
    VslLog::Log("ResolveConflict: " + slotId);
    // The chosen resolution has no effect; every conflict counts as settled.
    return Answer(VistrelCloudSave::ResolveConflictResult{CloudSaveStatus::Ok, ""});
}

std::optional<PlayerIdentity> VistrelSdkDummyImpl::GetCurrentPlayer() {
    VslLog::Log("GetCurrentPlayer");
    return std::nullopt;
}
Pending<GetPlayerIdentitiesResult> VistrelSdkDummyImpl::GetPlayerIdentities(const std::vector<std::string>&) {
    VslLog::Log("GetPlayerIdentities");
    // The ids are not looked at; the result is a default one.
    return Answer(GetPlayerIdentitiesResult());
}

}  // namespace Vistrel
