// Slots of bytes that the service keeps for each player, on whatever device they play.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Threads.h"

namespace Vistrel {

// Requests can be made from any thread. Nothing is retried, and no conflict resolved, unless the caller does it.
class VistrelCloudSave {
public:
    enum class CloudSaveStatus {
        Ok = 0,
        SlotConflict = 1,  // the copies of device and service differ: the result has both
        ErrorUnknown = 1000,
        ErrorUnknownSlotId = 1001,  // also: never written
        ErrorSlotLimitExceeded = 1002,
        ErrorNetwork = 1003,
        ErrorPlatformNotInitialized = 1004,
        ErrorUserProfileNotSelected = 1005,
        ErrorInterruptedByProfileSwitch = 1006,
        ErrorSizeLimitExceeded = 1007,
        ErrorIO = 1008,
        ErrorInternal = 1009,
        ErrorValidation = 1010
    };
    enum class CloudSaveResolution { KeepLocal = 0, KeepRemote = 1 };

    class SlotInfo {
    public:
        explicit SlotInfo(std::optional<std::string> data = std::nullopt) : _data(std::move(data)) {}
        const std::optional<std::string>& GetDataBytes() const { return _data; }
        // When the service got them; empty for bytes made here.
        const std::string& GetServerSyncTimestamp() const { return _serverSyncTimestamp; }
        void SetServerSyncTimestamp(std::string timestamp) { _serverSyncTimestamp = std::move(timestamp); }

    private:
        std::optional<std::string> _data;
        std::string _serverSyncTimestamp;
    };
    struct ConflictResolution {
        SlotInfo local, remote;
    };

    struct ResolveConflictResult {
        CloudSaveStatus status = CloudSaveStatus::ErrorUnknown;
        std::string errorDescription;
    };
    struct SaveSlotResult : ResolveConflictResult {
        std::optional<ConflictResolution> conflictResolution;  // with SlotConflict
    };
    using DeleteSlotResult = SaveSlotResult;
    struct ReadSlotResult : SaveSlotResult {
        std::optional<SlotInfo> slotInfo;
    };
    struct GetSlotIdsResult {
        CloudSaveStatus status = CloudSaveStatus::ErrorUnknown;
        std::vector<std::string> slotIds;
    };

    static Pending<SaveSlotResult> SaveSlot(const std::string& slotId, const SlotInfo& slotInfo);
    static Pending<ReadSlotResult> ReadSlot(const std::string& slotId);
    static Pending<DeleteSlotResult> DeleteSlot(const std::string& slotId);
    static Pending<GetSlotIdsResult> GetSlotIds();
    static Pending<ResolveConflictResult> ResolveConflict(const std::string& slotId, CloudSaveResolution resolution);
};
DESCRIBE_ENUM(VistrelCloudSave::CloudSaveStatus, Ok, SlotConflict, ErrorUnknown, ErrorUnknownSlotId,
              ErrorSlotLimitExceeded, ErrorNetwork, ErrorPlatformNotInitialized, ErrorUserProfileNotSelected,
              ErrorInterruptedByProfileSwitch, ErrorSizeLimitExceeded, ErrorIO, ErrorInternal, ErrorValidation)
DESCRIBE_ENUM(VistrelCloudSave::CloudSaveResolution, KeepLocal, KeepRemote)

}  // namespace Vistrel
