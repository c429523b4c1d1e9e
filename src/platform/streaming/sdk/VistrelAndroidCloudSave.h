// Hands the answers of the service's library on Android about slots to whoever waits for them.
#pragma once

#include "platform/streaming/sdk/VistrelCloudSave.h"
#include "runtime/services/Java.h"

namespace Vistrel::VistrelAndroidCloudSave {

// Objects to give to the library with a request.
JavaRef SaveSlotCallback(const Pending<VistrelCloudSave::SaveSlotResult>& pending);  // also for a deletion
JavaRef ReadSlotCallback(const Pending<VistrelCloudSave::ReadSlotResult>& pending);
JavaRef ResolveConflictCallback(const Pending<VistrelCloudSave::ResolveConflictResult>& pending);
JavaRef GetSlotIdsCallback(const Pending<VistrelCloudSave::GetSlotIdsResult>& pending);

}  // namespace Vistrel::VistrelAndroidCloudSave
