// Numbers of a player that the service adds up.
#pragma once

#include <optional>
#include <string>

#include "runtime/core/Enum.h"
#include "runtime/core/Threads.h"

namespace Vistrel {

namespace SerializableStatModels {
// Declared ahead because both sides need each other: Stats takes these by reference, and their
// fields use types from inside Stats.
struct SerializedSubmitStatResponse;
struct SerializedAggregatedStatResult;
}  // namespace SerializableStatModels

class Stats {
public:
    // The numbers skip some values, so add a new status with its own number, and name it in
    // DESCRIBE_ENUM below as well.
    enum class StatsStatus {
        Ok = 0,
        ErrorUnknown = 1000,
        ErrorStatValueNotFound = 1001,
        ErrorNetwork = 1003,
        ErrorPlatformNotInitialized = 1004,
        ErrorUserProfileNotSelected = 1005,
        ErrorInterruptedByProfileSwitch = 1006,
        ErrorInternal = 1009,
        ErrorTimedOut = 1011,
        ErrorUnavailable = 1012,
        ErrorUnknownStat = 2000,
        ErrorArchivedStat = 2001
    };
    struct StatItem {
        std::string name;
        int64_t value = 0;
    };
    using AggregatedStat = StatItem;

    struct SubmitStatResult {
        explicit SubmitStatResult(const SerializableStatModels::SerializedSubmitStatResponse& response);
        StatsStatus status;
        // Empty when the answer gave it no name, which can happen with any status, Ok too.
        std::optional<StatItem> submittedStat;
        std::optional<AggregatedStat> aggregatedStat;
    };
    struct AggregatedStatResult {
        explicit AggregatedStatResult(const SerializableStatModels::SerializedAggregatedStatResult& result);
        StatsStatus status;
        std::optional<AggregatedStat> aggregatedStat;
    };

    static void SubmitStat(const StatItem& stat);  // nobody hears how it went
    // Where SdkProvider cannot make an SDK, the call itself throws and there is no Pending.
    static Pending<SubmitStatResult> SubmitStatNow(const StatItem& stat);
    static Pending<AggregatedStatResult> GetAggregatedStat(const std::string& name);
};
DESCRIBE_ENUM(Stats::StatsStatus, Ok, ErrorUnknown, ErrorStatValueNotFound, ErrorNetwork, ErrorPlatformNotInitialized,
              ErrorUserProfileNotSelected, ErrorInterruptedByProfileSwitch, ErrorInternal, ErrorTimedOut,
              ErrorUnavailable, ErrorUnknownStat, ErrorArchivedStat)

// The same as they travel: a stat without a name is none.
namespace SerializableStatModels {
// Left at its defaults this says Ok with an unnamed stat, and so becomes a result with status Ok
// and no aggregatedStat.
struct SerializedAggregatedStatResult {
    Stats::StatsStatus status = Stats::StatsStatus::Ok;
    Stats::AggregatedStat aggregatedStat;
};
// Takes status and aggregatedStat from its base, so a field added there belongs to both answers.
struct SerializedSubmitStatResponse : SerializedAggregatedStatResult {
    Stats::StatItem submittedStat;
};
}  // namespace SerializableStatModels

}  // namespace Vistrel
