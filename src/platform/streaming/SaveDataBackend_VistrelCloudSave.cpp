/*
 * Saves and loads the player's progress as one text in a single slot of the service. Requests
 * start on the main thread, and each answer is handed back in a later update, wherever the service
 * delivered it. A conflict between device and service is settled within the same request, for the
 * device when saving and for the service when loading, and only then is the caller told.
 */
#include "platform/streaming/SaveDataBackend_VistrelCloudSave.h"

#include "engine/core/StaticUpdateMessages.h"
#include "platform/streaming/sdk/VistrelCloudSave.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/services/Java.h"

namespace TovakEngine {

using Vistrel::VistrelCloudSave;
using CloudSaveStatus = VistrelCloudSave::CloudSaveStatus;

namespace {

constexpr const char* LOG_TAG = "[SaveDataBackend_VistrelCloudSave] ";
constexpr const char* SLOT = SaveDataBackend_VistrelCloudSave::CLOUD_SAVE_SLOT_ID;

// Work asked for on the main thread runs before this returns; from another thread it waits for the
// next update.
void InMainThread(const Callback<void()>& work) {
    if (StaticUpdateMessages::_pIsOnMainThread()) work();
    else StaticUpdateMessages::OnNextUpdate.Add(work);
}

// Logs and decides in one step; the status is appended to step, which therefore ends in a colon
// and a space.
bool IsOk(CloudSaveStatus status, const char* step) {
    if (status != CloudSaveStatus::Ok) Log::Error(std::string(LOG_TAG) + step + ToText(status));
    return status == CloudSaveStatus::Ok;
}

// Called on the worker thread, which the phone's side does not know.
Pending<VistrelCloudSave::ResolveConflictResult> Resolve(VistrelCloudSave::CloudSaveResolution resolution) {
    // Attached only while the request is made; its outcome arrives later through pending.
    Java::AttachThread();
    const auto pending = VistrelCloudSave::ResolveConflict(SLOT, resolution);
    Java::DetachThread();
    return pending;
}

}  // namespace

SaveDataBackend_VistrelCloudSave::SaveDataBackend_VistrelCloudSave(IReadOnlySignInService* signInService)
    : SaveDataBackend_RemoteSaveSerializedBase("VistrelCloudSave", signInService, true) {
    Game::WhileQuitting({this, &SaveDataBackend_VistrelCloudSave::_pIsTransferring});
}

void SaveDataBackend_VistrelCloudSave::RemoteSaveImpl(const std::string& serializedData,
                                                      const DOnRemoteSaveImplResult& onResult) {
    // The captures are copies, since the work may run after the caller's references are gone.
    // SaveToCloudAsync is static, so no pointer to this object is kept.
    InMainThread([=] { SaveToCloudAsync(serializedData, onResult); });
}
void SaveDataBackend_VistrelCloudSave::RemoteLoadImpl(const DOnRemoteLoadImplResult& onResult) {
    InMainThread([=] { ReadFromCloudAsync(onResult); });
}

void SaveDataBackend_VistrelCloudSave::SaveToCloudAsync(const std::string& serializedData,
                                                        const DOnRemoteSaveImplResult& onResult) {
    // Puts off even the check and its log line to the next update, so onResult is never called
    // from within the service's callback.
    const auto answer = [onResult](CloudSaveStatus status, const char* step) {
        StaticUpdateMessages::OnNextUpdate.Add([=] { onResult(IsOk(status, step)); });
    };
    VistrelCloudSave::SaveSlot(SLOT, VistrelCloudSave::SlotInfo(serializedData)).Then([answer](const auto& saved) {
        // Every status but a conflict is final, success and failure alike.
        if (saved.status != CloudSaveStatus::SlotConflict)
            return answer(saved.status, "SaveToCloudAsync.OnSaveResult: Error: ");
        // KeepLocal lets the data just sent win. The save then counts as successful exactly when
        // this second request returns Ok.
        Resolve(VistrelCloudSave::CloudSaveResolution::KeepLocal).Then([answer](const auto& resolved) {
            answer(resolved.status, "SaveToCloudAsync.OnConflictResult: Conflict resolution error: ");
        });
    });
}

void SaveDataBackend_VistrelCloudSave::ReadFromCloudAsync(const DOnRemoteLoadImplResult& onResult) {
    // On failure the text is dropped, so the caller never gets data together with success false.
    const auto answer = [onResult](CloudSaveStatus status, const char* step, const SaveText& text) {
        StaticUpdateMessages::OnNextUpdate.Add([=] {
            const bool success = IsOk(status, step);
            onResult(success, success ? text : std::nullopt);
        });
    };
    VistrelCloudSave::ReadSlot(SLOT).Then([answer](const VistrelCloudSave::ReadSlotResult& read) {
        // A slot that was never written is an empty one.
        const auto status = read.status == CloudSaveStatus::ErrorUnknownSlotId ? CloudSaveStatus::Ok : read.status;
        // For an unknown slot the status is Ok by now; without slotInfo the caller gets success
        // with none for the text, which differs from a failed load.
        if (status != CloudSaveStatus::SlotConflict)
            return answer(status, "ReadFromCloudAsync.OnReadResult: Error: ",
                          read.slotInfo ? read.slotInfo->GetDataBytes() : std::nullopt);
        // Copied out before resolving, because the callback below runs later and takes its own
        // copy along.
        const SaveText remote = read.conflictResolution ? read.conflictResolution->remote.GetDataBytes() : std::nullopt;
        // The remote text is handed on only if the service accepts the choice; otherwise the load
        // fails.
        Resolve(VistrelCloudSave::CloudSaveResolution::KeepRemote).Then([answer, remote](const auto& resolved) {
            answer(resolved.status, "ReadFromCloudAsync.OnConflictResult: Conflict resolution error: ", remote);
        });
    });
}

}  // namespace TovakEngine
