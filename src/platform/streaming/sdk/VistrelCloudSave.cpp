/*
 * Forwards each slot request to the SDK object that SdkProvider returns at the moment of the call.
 * The Pending it gives goes back unchanged, so the caller waits on the implementation's own
 * answer.
 */
#include "platform/streaming/sdk/VistrelCloudSave.h"

#include "platform/streaming/sdk/SdkProvider.h"

namespace Vistrel {

Pending<VistrelCloudSave::SaveSlotResult> VistrelCloudSave::SaveSlot(const std::string& slotId,
                                                                     const SlotInfo& slotInfo) {
    return SdkProvider::GetSdk().SaveSlot(slotId, slotInfo);
}
Pending<VistrelCloudSave::ReadSlotResult> VistrelCloudSave::ReadSlot(const std::string& slotId) {
    return SdkProvider::GetSdk().ReadSlot(slotId);
}
// DeleteSlotResult is the same type as SaveSlotResult, so a deletion too can report SlotConflict
// with both copies.
Pending<VistrelCloudSave::DeleteSlotResult> VistrelCloudSave::DeleteSlot(const std::string& slotId) {
    return SdkProvider::GetSdk().DeleteSlot(slotId);
}
Pending<VistrelCloudSave::GetSlotIdsResult> VistrelCloudSave::GetSlotIds() {
    return SdkProvider::GetSdk().GetSlotIds();
}
Pending<VistrelCloudSave::ResolveConflictResult> VistrelCloudSave::ResolveConflict(const std::string& slotId,
                                                                                   CloudSaveResolution resolution) {
    return SdkProvider::GetSdk().ResolveConflict(slotId, resolution);
}

}  // namespace Vistrel
