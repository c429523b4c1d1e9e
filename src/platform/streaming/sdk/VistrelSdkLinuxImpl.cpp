/*
 * Keeps the player's cloud saves as files in a folder of their own, and answers each request
 * through a Pending. Slot requests become tasks on the worker thread, and so does a change of
 * folder, so the order in which they are queued decides whose folder a request meets. InSlot
 * checks the player, the id and the folder before any single slot is touched. A new profile takes
 * effect in two steps: SetProfile changes it at once, while the slots follow only when it is
 * reported.
 */
#include "platform/streaming/sdk/VistrelSdkLinuxImpl.h"

#include <fmt/format.h>

#include "platform/streaming/sdk/ResponseManager.h"
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/core/DateTime.h"
#include "runtime/http/Http.h"

namespace Vistrel {
namespace {

using CloudSaveStatus = VistrelCloudSave::CloudSaveStatus;

Files::Path slotFolder;  // of whom the game knows to play, or none; for the worker thread only

// Whatever the name: it stays in its folder, and no two share a file.
std::string FileName(std::string_view name) {
    // Escapes each byte that is not a plain letter, digit or underscore: "a.b" becomes "a%2eb" and
    // "%" becomes "%25". With dots and slashes gone, ".." cannot climb out of the folder.
    std::string safe;
    for (const char c : name) {
        const bool isPlain = c == '_' || (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        // Without the cast a byte above 127 could be negative where char is signed, and would be
        // written with a minus sign.
        safe += isPlain ? std::string(1, c) : fmt::format("%{:02x}", uint8_t(c));
    }
    return safe;
}

// Without its folder a slot is not empty but out of reach: the disk may be back next time.
bool EnsureFolder(const Files::Path& folder) {
    const auto problem = Files::MakeFolder(folder);
    if (problem) VslLog::Log(*problem);
    return !problem;
}

// The work fills the result, on the worker thread and in the order of the requests.
template <class Result>
Pending<Result> InSlot(const std::string& slotId, std::function<void(const Files::Path& file, Result& result)> work) {
    Pending<Result> pending;
    // Copies the id and the work, since the caller's may be gone when the task runs. slotFolder is
    // a global and is read only then.
    Threads::Run([=] {
        Result result;
        result.status = CloudSaveStatus::Ok;
        if (slotFolder.empty()) result.status = CloudSaveStatus::ErrorUserProfileNotSelected;
        else if (slotId.empty()) result.status = CloudSaveStatus::ErrorValidation;
        else if (!EnsureFolder(slotFolder)) result.status = CloudSaveStatus::ErrorIO;
        else work(slotFolder / FileName(slotId), result);
        pending.Complete(result);
    });
    return pending;
}

bool IsMissing(const Files::Path& file) {
    std::error_code error;
    // Does not follow links, so a link to nowhere counts as present. If the status cannot be found
    // out, the type is not not_found and the answer is false.
    return std::filesystem::symlink_status(file, error).type() == std::filesystem::file_type::not_found;
}

std::string TimeOf(const Files::Path& file) {
    std::error_code error;
    // The file clock may count from another start than Unix time, hence the conversion before the
    // seconds are taken.
    const auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file, error));
    return ToText(
        DateTime::FromUnixSeconds(std::chrono::floor<std::chrono::seconds>(written).time_since_epoch().count()));
}

}  // namespace

// ---- the player ----

VistrelSdkLinuxImpl::VistrelSdkLinuxImpl() {
    // The profile is static, so one set before the construction is kept. The base constructor has
    // just cleared the last reported one, so this report names nobody as the player before.
    if (!EditorCurrentProfile) SetProfile("LOCAL");
    VistrelSdkDummyImpl::ReportProfile();
    UseSlotsOfReported();
}

void VistrelSdkLinuxImpl::SetProfile(const std::string& id, const std::string& name, const std::string& language,
                                     const std::string& country) {
    EditorCurrentProfile = {id, "", "", {language, country, ""}};
    _playerName = name;
}

void VistrelSdkLinuxImpl::ReportProfile() {
    // The order matters: whatever the game saves while it handles the old events is queued ahead
    // of the change of folder.
    ResponseManager::AddNewResponseFromAnyThread([] {
        VistrelEventSenderImpl::DispatchEventsToGameApp();  // of the player before, as long as the slots are theirs
        VistrelSdkDummyImpl::ReportProfile();
        UseSlotsOfReported();
    });
}

void VistrelSdkLinuxImpl::UseSlotsOfReported() {
    Files::Path folder;
    // Goes by the reported profile, not the current one, which SetProfile may already have
    // changed. With nobody reported the path stays empty, and slot requests end in
    // ErrorUserProfileNotSelected.
    if (mLastSentProfile) folder = Files::Persistent() / "CloudSave" / FileName(mLastSentProfile.gamerProfileId);
    // Assigned on the worker thread: a save queued earlier still lands in the old folder, and
    // slotFolder needs no lock.
    Threads::Run([folder] { slotFolder = folder; });
}

std::optional<PlayerIdentity> VistrelSdkLinuxImpl::GetCurrentPlayer() {
    VistrelSdkDummyImpl::GetCurrentPlayer();
    // A profile without a name counts as no identity; that holds for the default "LOCAL" as well.
    if (_playerName.empty()) return std::nullopt;
    return PlayerIdentity{EditorCurrentProfile.gamerProfileId, _playerName};
}

void VistrelSdkLinuxImpl::SetLocale(const VistrelSdk::Locale& locale) {
    VistrelSdkDummyImpl::SetLocale(locale);
    _locale = locale;
}

// ---- the slots ----

Pending<VistrelCloudSave::SaveSlotResult> VistrelSdkLinuxImpl::SaveSlot(const std::string& slotId,
                                                                        const VistrelCloudSave::SlotInfo& slotInfo) {
    VslLog::Log("SaveSlot: " + slotId);
    return InSlot<VistrelCloudSave::SaveSlotResult>(slotId, [slotInfo](const Files::Path& file, auto& result) {
        // A slot without data still becomes a file, an empty one, so that it is listed and can be
        // read.
        const auto problem = Files::WriteBytes(file, slotInfo.GetDataBytes().value_or(""));
        if (!problem) return;
        VslLog::Log(*problem);
        result.status = CloudSaveStatus::ErrorIO;
        result.errorDescription = *problem;
    });
}

Pending<VistrelCloudSave::ReadSlotResult> VistrelSdkLinuxImpl::ReadSlot(const std::string& slotId) {
    VslLog::Log("ReadSlot: " + slotId);
    return InSlot<VistrelCloudSave::ReadSlotResult>(slotId, [](const Files::Path& file, auto& result) {
        auto bytes = Files::ReadBytes(file);
        if (!bytes) {
            // Asked only after the read has failed, to tell a slot that does not exist from one
            // that cannot be read.
            result.status = IsMissing(file) ? CloudSaveStatus::ErrorUnknownSlotId : CloudSaveStatus::ErrorIO;
            return;
        }
        // The counterpart to SaveSlot: an empty file means no data. A slot saved with zero bytes
        // therefore also comes back without data.
        if (bytes->empty()) bytes.reset();
        result.slotInfo.emplace(std::move(bytes)).SetServerSyncTimestamp(TimeOf(file));
    });
}

Pending<VistrelCloudSave::DeleteSlotResult> VistrelSdkLinuxImpl::DeleteSlot(const std::string& slotId) {
    VslLog::Log("DeleteSlot: " + slotId);
    return InSlot<VistrelCloudSave::DeleteSlotResult>(slotId, [](const Files::Path& file, auto& result) {
        std::error_code error;
        if (std::filesystem::remove(file, error)) return;
        // remove also returns false, without an error, when there was no such file.
        result.status = error ? CloudSaveStatus::ErrorIO : CloudSaveStatus::ErrorUnknownSlotId;
    });
}

Pending<VistrelCloudSave::GetSlotIdsResult> VistrelSdkLinuxImpl::GetSlotIds() {
    VslLog::Log("GetSlotIds: ");
    Pending<VistrelCloudSave::GetSlotIdsResult> pending;
    // Does not use InSlot, which would refuse the request for want of a slot id.
    Threads::Run([pending] {
        VistrelCloudSave::GetSlotIdsResult result;
        result.status = slotFolder.empty() ? CloudSaveStatus::ErrorUserProfileNotSelected : CloudSaveStatus::Ok;
        // FileName escapes dots, so a file with an extension is no slot and is skipped. Unescape
        // brings back the id: "a%2eb" is listed as "a.b".
        for (const Files::Path& file : Files::List(slotFolder))
            if (!file.has_extension()) result.slotIds.push_back(Http::Unescape(file.filename().string()));
        pending.Complete(result);
    });
    return pending;
}

}  // namespace Vistrel
